-- What the city wants everybody to know, one after the other, before anything else.
local Face = {}

function Face.luaIsNeedOpenAnim() return true end

local function show(data)
    local announcement = data.list[data.place].annData
    data.pane:GetChild('title').text = announcement.name
    data.pane:GetChild('words').text = announcement.desc
end

function Face.OnInit(data)
    local window = data.cself
    window:LuaAddPackage('UIRes/ActivityWindow')
    local pane = UIPackage.CreateObject('ActivityWindow', 'Face')
    window.contentPane, window.curOpContentPane = pane, pane
    data.pane = pane
    pane:GetChild('closeNews'):OnClick(function()
        data.place = data.place + 1
        if data.place < data.list.Count then return show(data) end
        UIManager.CloseLuaWindow(window)
    end)
end

function Face.SetData(data, values)
    data.list, data.place = values[0], 0
    if data.list then show(data) end
end

function Face.OnHide() EventSystem.PostEvent(MessageDefine.AnnocementFaceClosed) end

return Face
