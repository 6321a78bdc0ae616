-- A friend asks for a duel, and waits a moment for the answer.
local Matches = require 'UI/Matches'
local Invitation = {}
local PATIENCE = 5  -- seconds until it goes by itself, if nobody says that the challenge is over

function Invitation.GetEnforceType() return EnforceWindowPage.PVPInviteAgreeWindow end
function Invitation.luaIsNeedOpenAnim() return true end

function Invitation.OnInit(data)
    local pane = Matches.Build(data, 'Invitation')
    data.cself.isProtectWindow = true
    for button, agrees in pairs({ agree = true, refuse = false }) do
        pane:GetChild(button):OnClick(function()
            if data.invitation then ServerPVPData.SendFriendPVPAgree(data.invitation.sourceguid, agrees) end
        end)
    end
end

function Invitation.SetData(data, values)
    data.invitation = values and values[0]
    if not data.invitation then return end
    data.pane:GetChild('words').text = Matches.Words('PVP_CHALLENGE', data.invitation.sourcename)
    data.pane:GetChild('level').text = Matches.Words('PVP_RIVAL_LEVEL', data.invitation.sourcelevel)
    Matches.ShowGrade(data.pane:GetChild('grade'), data.invitation.sourceduan, data.invitation.sourcescore)
end

function Invitation.Update(data)
    local left = ServerPVPData.GetFriendEndTime() - TimeDataTool.GetCurrentTimeAsLong()
    if left < -PATIENCE then
        UIManager.CloseEnforceWindow(EnforceWindowPage.PVPInviteAgreeWindow)
        return ServerPVPData.TryShowNextPKInvite()
    end
    left = math.max(0, left)
    local text = data.pane:GetChild('time')
    if text.text ~= tostring(left) then text.text = tostring(left) end
end

return Invitation
