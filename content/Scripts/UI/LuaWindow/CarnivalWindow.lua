-- The carnival: something to do for each of its days, and presents for all that was done.
local Activity = require 'UI/ActivityLua'
local Carnival = {}
local CLAIMED, DONE = 1, 3

function Carnival.luaIsNeedOpenAnim() return true end

local function fill(data)
    local carnival = ServerActivityData.GetCarnivalData()
    if not carnival then return UIManager.CloseLuaWindow(data.cself) end
    data.carnival, data.groups = carnival, carnival.activityMissionGroups
    local day = math.max(0, math.min(data.days.selectedIndex, data.groups.Count - 1))
    data.days.numItems = data.groups.Count
    data.days.selectedIndex = day
    data.missions = data.groups.Count > 0 and data.groups[day]:GetSortMissions()
    data.list.numItems = data.missions and data.missions.Count or 0
    data.prizes.numItems = #carnival.activitySetData.activityRewards
    data.pane:GetChild('score').text = tostring(carnival.activityMainData.var1)
end

-- Another day begins with its first mission, wherever the list stood.
local function open(data)
    fill(data)
    if data.list.numItems > 0 then data.list:ScrollToView(0) end
end

function Carnival.OnInit(data)
    local window = data.cself
    for _, package in ipairs({ 'UIRes/ActivityWindow', 'UIRes/CommonTools', 'UIRes/MaterialIcon', 'UIRes/FashionPicture' }) do window:LuaAddPackage(package) end
    local pane = UIPackage.CreateObject('ActivityWindow', 'Carnival')
    window.contentPane, window.curOpContentPane = pane, pane
    data.pane, data.days, data.list, data.prizes = pane, pane:GetChild('days'), pane:GetChild('missions'), pane:GetChild('prizes')
    data.days:SetRenderer(function(index, tab)
        tab.title = LocalizedDataTool.GetString('ACTIVITY_DAY'):format(index + 1)
        tab:GetChild('redDot').visible = ServerActivityData.IsHaveCarnivalRed(index)
    end)
    data.days:OnClickItem(function() open(data) end)
    data.list:SetRenderer(function(index, row)
        local mission = data.missions[index]
        local about = Tables.Get('MissionData').MissionList[mission.missionData]
        local progress = mission.missionInfo.parameters
        row.title = about.name .. '\n' .. about.des .. '  ' .. (#progress > 0 and progress[0] or 0) .. '/' .. about.targetval
        IconBase.Fill(row:GetChild('itemList'), { about.rewarditem1 }, { about.itemnum1 })
        local state = mission:GetMissionState()
        row:GetController('state').selectedIndex = state == CLAIMED and 2 or state == DONE and 1 or 0
        row:GetChild('take'):SetClick(function() Missions.Claim(mission:GetId()) end)
    end)
    data.prizes:SetRenderer(function(index, prize)
        local reward = data.carnival.activitySetData.activityRewards[index]
        prize.title = tostring(reward.needscore)
        IconBase.Fill(prize:GetChild('itemList'), { reward.rewardid }, { reward.rewardnum })
        local open = Activity.CanTake(data.carnival, reward.confid)
        prize:GetController('state').selectedIndex = Activity.IsTaken(data.carnival, reward.confid) and 2 or open and 1 or 0
        prize:GetChild('take'):SetClick(function() ServerDataManager.SendRequireActivity(data.carnival:GetId(), reward.confid) end)
    end)
    pane:GetChild('close'):OnClick(function() UIManager.CloseLuaWindow(window) end)
    for _, event in ipairs({ MessageDefine.OnRefreshActivity, MessageDefine.OnCommitMissionRET, MessageDefine.OnPushMissionRET }) do
        window:LuaRegisterEvent(event, function() fill(data) end)
    end
end

function Carnival.SetData(data)
    data.days.selectedIndex = 0
    open(data)
end

return Carnival
