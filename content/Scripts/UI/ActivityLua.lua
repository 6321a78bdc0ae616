-- What the city's activities mean. An activity's data names in `parameters` the rewards that can be taken just now.
local Activity = { SIGN = 1, CARNIVAL = 2, FUND = 3 }

local DONE = 3  -- of a mission: its reward waits

function Activity.Waits(activity) return #activity.activityMainData.parameters > 0 end

function Activity.CanTake(activity, reward)
    local open = activity.activityMainData.parameters
    for i = 0, #open - 1 do if open[i] == reward then return true end end
    return false
end

function Activity.IsTaken(activity, reward)
    local taken = activity.activityMainData.gotrewards
    for i = 0, #taken - 1 do if taken[i] == reward then return true end end
    return false
end

function Activity:GetCarnivalType() return Activity.CARNIVAL end
function Activity:GetActivityType() return Activity.SIGN end

function Activity:IsActivityOnIndexHaveRed(list, index) return Activity.Waits(list[index]) end

function Activity:IsCarnivalOnDayHaveRed(carnival, day)
    local missions = carnival.activityMissionGroups[day].missions
    for i = 0, missions.Count - 1 do if missions[i]:GetMissionState() == DONE then return true end end
    return false
end

function Activity:IsCarnivalScoreHaveRed(carnival) return Activity.Waits(carnival) end

function Activity:IsAnnocementHaveRed(list, index) return not list[index]:GetIsRead() end

-- The present of the day is offered as soon as the player comes.
function Activity:HaveActivityFace(list)
    for i = 0, list.Count - 1 do
        if list[i].activitySetData.type == Activity.SIGN then return Activity.Waits(list[i]) end
    end
    return false
end

return Activity
