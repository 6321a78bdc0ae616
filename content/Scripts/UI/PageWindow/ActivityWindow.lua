-- The news page: activities with what they give, and what the city has to tell.
local Activity = require 'UI/ActivityLua'
local News = {}

function News.GetPageType() return WindowPage.ActivityWindow end

local function chosen(data) return data.entries[data.list.selectedIndex + 1] end

local function drawReward(data, index, row)
    local activity = chosen(data).activity
    local reward = activity.activitySetData.activityRewards[index]
    row.title = (data.words[activity.activitySetData.type] or '%d'):format(reward.needscore)
    IconBase.Fill(row:GetChild('itemList'), { reward.rewardid }, { reward.rewardnum })
    row:GetController('state').selectedIndex = Activity.IsTaken(activity, reward.confid) and 2 or Activity.CanTake(activity, reward.confid) and 1 or 0
    row:GetChild('take'):SetClick(function() ServerDataManager.SendRequireActivity(activity:GetId(), reward.confid) end)
end

local function show(data)
    local entry = chosen(data)
    if not entry then return end
    local activity, announcement = entry.activity, entry.announcement
    data.pane:GetChild('name').text = activity and activity.activitySetData.name or announcement.annData.name
    data.pane:GetChild('words').text = activity and activity.activitySetData.desc .. '\n' .. activity.activitySetData.explain or announcement.annData.desc
    data.rewards.visible = activity ~= nil
    data.rewards.numItems = activity and #activity.activitySetData.activityRewards or 0
    data.pane:GetChild('buy').visible = activity ~= nil and activity.activitySetData.type == Activity.FUND and activity.activityMainData.var1 == 0
    if announcement and announcement:SaveRead() then
        entry.red = false
        data.list:GetChildAt(data.list.selectedIndex):GetChild('redDot').visible = false
    end
end

local function fill(data)
    local activities, announcements = ServerActivityData.GetCommonActivitys(), ServerActivityData.GetCommonAnnocements()
    local open, place = chosen(data), math.max(0, data.list.selectedIndex)
    data.entries = {}
    for i = 0, activities.Count - 1 do
        table.insert(data.entries, { key = 'activity' .. activities[i]:GetId(), activity = activities[i], red = ServerActivityData.IsHaveActivityRed(i) })
    end
    for i = 0, announcements.Count - 1 do
        table.insert(data.entries, { key = 'news' .. announcements[i].annData.id, announcement = announcements[i], red = ServerActivityData.IsHaveAnnocementRed(i) })
    end
    -- What the player reads stays open, though others above it come and go.
    for i, entry in ipairs(data.entries) do if open and entry.key == open.key then place = i - 1 end end
    data.list.numItems = #data.entries
    data.list.selectedIndex = math.min(place, #data.entries - 1)
    show(data)
end

function News.OnInit(data)
    local window = data.cself
    for _, package in ipairs({ 'UIRes/ActivityWindow', 'UIRes/CommonTools', 'UIRes/MaterialIcon' }) do window:LuaAddPackage(package) end
    local pane = UIPackage.CreateObject('ActivityWindow', 'ActivityWindow')
    window.contentPane, window.curOpContentPane = pane, pane
    data.pane, data.list, data.rewards, data.entries = pane, pane:GetChild('pages'), pane:GetChild('rewards'), {}
    data.words = { LocalizedDataTool.GetString('ACTIVITY_DAY'), '%d', LocalizedDataTool.GetString('ACTIVITY_LEVEL') }
    data.list:SetRenderer(function(index, row)
        local entry = data.entries[index + 1]
        row.title = entry.activity and entry.activity.activitySetData.name or entry.announcement.annData.name
        row.icon = 'ui://Common/icon_' .. (entry.activity and 'gift' or 'scroll')
        row:GetChild('redDot').visible = entry.red
    end)
    data.list:OnClickItem(function()
        show(data)
        if data.rewards.numItems > 0 then data.rewards:ScrollToView(0) end
    end)
    data.rewards:SetRenderer(function(index, row) drawReward(data, index, row) end)
    pane:GetChild('buy'):OnClick(function() ServerDataManager.SendBuyGrowthFund() end)
    pane:GetChild('back'):OnClick(function() UIManager.OpenBackWindowPage() end)
    window:LuaRegisterEvent(MessageDefine.OnRefreshActivity, function() fill(data) end)
    window:LuaRegisterEvent(MessageDefine.OnRefreshAnnouncement, function() fill(data) end)
end

function News.InitData(data)
    data.list.selectedIndex, data.entries = 0, {}
    fill(data)
    if ServerActivityData.IsHaveUnknowAnnocementRed() then ServerActivityData.GetAnnocement() end
end

function News.Refresh(data) fill(data) end

return News
