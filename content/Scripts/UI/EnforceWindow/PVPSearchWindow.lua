-- Waiting for a rival: for anybody (1), for a friend's answer (2), or for the duel itself (3).
local Matches = require 'UI/Matches'
local Search = {}
local ANYBODY, FRIEND, BEGINS = 1, 2, 3
local PATIENCE = 12  -- seconds for a duel to begin

function Search.GetEnforceType() return EnforceWindowPage.PVPSearchWindow end
function Search.luaIsNeedOpenAnim() return true end

function Search.OnInit(data)
    local pane = Matches.Build(data, 'Search')
    data.cself.isProtectWindow = true
    pane:GetChild('cancel'):OnClick(function()
        if data.kind == FRIEND then ServerPVPData.SendFriendPVPCancel() else ServerPVPData.SendLeaveMatching() end
    end)
end

function Search.SetData(data, values)
    data.kind, data.since = values and values[1] or ANYBODY, TimeDataTool.GetCurrentTimeAsLong()
    data.pane:GetChild('title').text = LocalizedDataTool.GetString(({ 'PVP_SEARCHING', 'PVP_ASKING', 'PVP_BEGINS' })[data.kind])
    data.pane:GetChild('cancel').visible = data.kind ~= BEGINS
end

function Search.Update(data)
    local now = TimeDataTool.GetCurrentTimeAsLong()
    if data.kind == BEGINS and now - data.since > PATIENCE then return UIManager.CloseEnforceWindow(EnforceWindowPage.PVPSearchWindow) end
    local seconds = data.kind == FRIEND and math.max(0, ServerPVPData.GetFriendEndTime() - now) or now - (data.since or now)
    local words = data.kind == BEGINS and '' or tostring(math.tointeger(seconds) or 0)
    if data.pane:GetChild('time').text ~= words then data.pane:GetChild('time').text = words end
end

return Search
