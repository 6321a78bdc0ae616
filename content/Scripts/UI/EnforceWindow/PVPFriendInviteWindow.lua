-- Friends who are there, to challenge one of them.
local Matches = require 'UI/Matches'
local Friends = {}
local ONLINE = 1

function Friends.GetEnforceType() return EnforceWindowPage.PVPFriendInviteWindow end
function Friends.luaIsNeedOpenAnim() return true end

function Friends.OnInit(data)
    local pane = Matches.Build(data, 'Friends')
    pane:GetChild('closeButton'):OnClick(function() UIManager.CloseEnforceWindow(EnforceWindowPage.PVPFriendInviteWindow) end)
    data.cself:LuaRegisterEvent(MessageDefine.OnAskFriendInfoRet, Friends.Show)
end

function Friends.SetData(data)
    Friends.Show(data)
    GameEngine.Send(GameMessageDefine.GameMessage_CGAskFriendInfo, { type = 0 }, true)
end

function Friends.Show(data)
    local list, all = data.pane:GetChild('friends'), ServerPVPData.GetFriends()
    list:RemoveChildrenToPool()
    for i = 0, all.Count - 1 do
        local friend = all[i]
        if friend.status == ONLINE then
            local row = list:AddItemFromPool()
            row:GetChild('name').text = friend.friendname
            row:GetChild('head'):Init({ portrait = friend.portrait, portraitFrame = friend.portraitframe, level = friend.level })
            row:GetChild('challenge'):SetClick(function() ServerPVPData.SendFriendPVPInvite(friend.guid, 0) end)
        end
    end
    data.pane:GetChild('none').visible = list.numChildren == 0
end

return Friends
