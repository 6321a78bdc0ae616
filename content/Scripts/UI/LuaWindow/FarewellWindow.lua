-- The last word of the lessons: from now on players find their way themselves.
local Farewell = {}

function Farewell.luaIsNeedOpenAnim() return true end

function Farewell.OnInit(data)
    local window = data.cself
    for _, package in ipairs({ 'UIRes/GuideWindow', 'UIRes/HeroIcon' }) do window:LuaAddPackage(package) end
    local pane = UIPackage.CreateObject('GuideWindow', 'FarewellWindow')
    window.contentPane, window.curOpContentPane = pane, pane
    pane:GetChild('closeNews'):OnClick(function() UIManager.CloseLuaWindow(window) end)
end

function Farewell.SetData() end

return Farewell
