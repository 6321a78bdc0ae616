-- The season: the player's grade, his coins of the week, and the ways into a match.
local Matches = require 'UI/Matches'
local Main = {}

function Main.GetPageType() return WindowPage.PVPMainWindow end

local function opens(page, values) return function() UIManager.OpenEnforceWindow(page, values, true) end end

function Main.OnInit(data)
    local pane = Matches.Build(data, 'Main')
    pane:GetChild('closeButton'):OnClick(function() UIManager.OpenBackWindowPage() end)
    pane:GetChild('matchButton'):OnClick(function()
        local state = ServerPVPData.GetPVPFunctionState()
        if state == 0 then ServerPVPData.SendFightMatching()
        else UIManager.ShowPopWarning(LocalizedDataTool.GetString(state == 3 and 'PVP_COUNTING' or 'PVP_CLOSED')) end
    end)
    pane:GetChild('recordButton'):OnClick(opens(EnforceWindowPage.PVPRecordWindow, {}))
    pane:GetChild('rankButton'):OnClick(function() UIManager.OpenEnforceWindow(EnforceWindowPage.RankingListWindow, RankWindArgs(1), true) end)
    pane:GetChild('friendButton'):OnClick(opens(EnforceWindowPage.PVPFriendInviteWindow, {}))
    data.cself:LuaRegisterEvent(MessageDefine.OnRecvPVPMainData, Main.Show)
    data.cself:LuaRegisterEvent(MessageDefine.OnPVPRecvNewSeason, function(own)
        UIManager.ShowPopWarning(LocalizedDataTool.GetString('PVP_NEW_SEASON'))
        ServerPVPData.SendConfirmNewSeason()
        Main.Show(own)
    end)
end

function Main.InitData(data) Main.Refresh(data) end
function Main.RecoverBackup(data) Main.Refresh(data) end

function Main.Refresh(data)
    Main.Show(data)
    ServerPVPData.SendGetPVPMainData()
end

function Main.Show(data)
    local pane, info, all = data.pane, ServerPVPData.GetMatchingInfo(), ServerPVPData.GetMainData()
    pane:GetChild('times').text = Matches.Hours()
    pane:GetChild('info').visible = info ~= nil
    if not info then return end
    Matches.ShowGrade(pane:GetChild('grade'), info.duanlevel, info.duanscore)
    pane:GetChild('wins').text = Matches.Words('PVP_WINS', info.win, info.lose)
    local grade, bar, coins = Matches.Grade(info.duanlevel), pane:GetChild('coins'), all and all.week_gold or 0
    local most = grade and grade.pvpcoin_upper_limit or coins
    bar.max, bar.value = most, math.min(most, coins)
    local list = pane:GetChild('grades')
    local rows = Tables.Get('PVPData').PVPIntegralRuleList.rows
    list:SetRenderer(function(index, item)
        local row = rows[index + 1]
        item:GetChild('icon').icon = UITool.GetDuanIcon(row.level_icon)
        item:GetChild('title').text = LocalizedDataTool.GetString(row.level_name)
        item:GetController('own').selectedIndex = row.id == info.duanlevel and 1 or 0
    end)
    list.numItems = #rows
end

return Main
