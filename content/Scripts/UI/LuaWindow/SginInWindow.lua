-- A present for every day of the week.
local Activity = require 'UI/ActivityLua'
local SignIn = {}

function SignIn.luaIsNeedOpenAnim() return true end

local function fill(data)
    data.activity = ServerActivityData.GetSignInData()
    local activity = data.activity
    data.days.numItems = activity and #activity.activitySetData.activityRewards or 0
    data.pane:GetChild('take').visible = activity ~= nil and Activity.Waits(activity)
end

function SignIn.OnInit(data)
    local window = data.cself
    for _, package in ipairs({ 'UIRes/ActivityWindow', 'UIRes/CommonTools', 'UIRes/MaterialIcon' }) do window:LuaAddPackage(package) end
    local pane = UIPackage.CreateObject('ActivityWindow', 'SignIn')
    window.contentPane, window.curOpContentPane = pane, pane
    data.pane, data.days = pane, pane:GetChild('days')
    data.days:SetRenderer(function(index, day)
        local reward = data.activity.activitySetData.activityRewards[index]
        day.title = LocalizedDataTool.GetString('ACTIVITY_DAY'):format(reward.needscore)
        IconBase.Fill(day:GetChild('itemList'), { reward.rewardid }, { reward.rewardnum })
        day:GetController('state').selectedIndex = Activity.IsTaken(data.activity, reward.confid) and 2 or Activity.CanTake(data.activity, reward.confid) and 1 or 0
    end)
    pane:GetChild('take'):OnClick(function()
        local sets, reward = data.activity.activitySetData, data.activity.activityMainData.parameters[0]
        for i = 0, #sets.activityRewards - 1 do
            local prize = sets.activityRewards[i]
            if prize.confid == reward then
                return ServerActivityData.ReceiveCheckBag(data, prize.rewardid, function() ServerDataManager.SendRequireActivity(sets.id, reward) end)
            end
        end
    end)
    pane:GetChild('closeNews'):OnClick(function() UIManager.CloseLuaWindow(window) end)
    window:LuaRegisterEvent(MessageDefine.OnRefreshActivity, function() fill(data) end)
end

function SignIn.SetData(data) fill(data) end

return SignIn
