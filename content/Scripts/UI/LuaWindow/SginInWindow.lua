-- A present for every day of the week.
local SignIn = {}

function SignIn.luaIsNeedOpenAnim() return true end

function SignIn.OnInit(data)
    local window = data.cself
    window:LuaAddPackage('UIRes/Sample')
    local pane = UIPackage.CreateObject('Sample', 'SignIn')
    window.contentPane = pane
    window.curOpContentPane = pane
    pane:GetChild('title').text = 'A present every day'
    data.days = pane:GetChild('days')
    data.days:SetRenderer(function(index, day)
        day.title = 'Day ' .. index + 1
        day:GetController('taken').selectedIndex = index < data.taken and 1 or 0
    end)
    pane:GetChild('take'):OnClick(function() UIManager.CloseLuaWindow(window) end)
end

function SignIn.SetData(data, values)
    data.taken = values.Count > 0 and values[0] or 0
    data.days.numItems = 7
end

return SignIn
