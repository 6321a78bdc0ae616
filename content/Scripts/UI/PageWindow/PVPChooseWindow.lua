-- Two ways to meet other players: the arena, whose fights wait for nobody, and matches against whoever is there.
local Matches = require 'UI/Matches'
local Choice = {}

function Choice.GetPageType() return WindowPage.PVPChooseWindow end

function Choice.OnInit(data)
    local window = data.cself
    window:LuaAddPackage('UIRes/PVPWindow')
    local pane = UIPackage.CreateObject('PVPWindow', 'Choice')
    window.contentPane = pane
    window.curOpContentPane = pane
    data.pane = pane
    pane:GetChild('closeButton'):OnClick(function() UIManager.OpenBackWindowPage() end)
    local function leadsTo(button, page)
        pane:GetChild(button):OnClick(function()
            if not ServerDataManager.WindowIsLock(page, true) then UIManager.GoToPage(WindowPage[page]) end
        end)
    end
    leadsTo('arenaButton', 'ArenaWindow')
    leadsTo('matchButton', 'PVPMainWindow')
end

function Choice.InitData(data)
    Choice.Refresh(data)
    if ServerPVPData.IsShowChooseAnim() then data.pane:GetTransition('open'):Play() end
    ServerPVPData.SetShowChooseAnim(false)
end

-- Open, resting for a while, closed today, or locked.
local words = { [0] = 'PVP_OPEN', 'PVP_CLOSED', 'PVP_LOCKED', 'PVP_COUNTING' }

function Choice.Refresh(data)
    local matches = ServerPVPData.GetPVPFunctionState()
    for button, state in pairs({ arenaButton = ServerPVPData.GetPVCFunctionState(), matchButton = matches }) do
        local door = data.pane:GetChild(button)
        door:GetChild('state').text = LocalizedDataTool.GetString(words[state])
        door.grayed = state == 2
    end
    data.pane:GetChild('matchButton'):GetChild('times').text = words[matches] == 'PVP_LOCKED' and '' or Matches.Hours()
end

return Choice
