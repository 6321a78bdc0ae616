-- Battles that a room server runs (rooms.lua).
local DUEL = 2  -- a kind of battle, as its start message names it

-- A quitting player of a story battle says so here, and nowhere else.
function on.GameMessage_CRLeaveRoom(player, request)
    local role = player.account and player.account.role
    if not role then return end
    if not request.isClientBattle then return leaveRoom(role, request) end
    if request.isActiveQuit and role.battle then
        push(role, function()
            refund(role, role.battle.costs)
            role.battle = nil
        end)
    end
end

-- The units of a team as whole records, for other players.
function teamDetail(role, team)
    local detail = { tag = team.tag, name = team.name, heroes = {} }
    for _, guid in ipairs(team.heroes) do
        if role.leaders[guid] then detail.leader = leaderRecord(role, role.leaders[guid])
        elseif role.beasts[guid] then detail.godbeast = beastRecord(role, role.beasts[guid])
        elseif role.heroes[guid] then detail.heroes[#detail.heroes + 1] = heroRecord(role, role.heroes[guid]) end
    end
    return detail
end

-- --- Friendly matches: one asks, the other answers, both meet in a room.
local function online(guid)
    for _, player in ipairs(connections()) do
        local role = player.account and player.account.role
        if role and role.guid == guid and role.player == player then return role end
    end
end

local function side(role, team, which)
    return { teamside = which, battlePlayers = { {
        guid = role.guid, worldid = 1, level = role.level, portrait = role.portrait, portraitframe = role.portraitframe, playername = role.charname,
        team_detail = teamDetail(role, team), mainleaderheroid = mainLeader(role).config_id,
    } } }
end

answer('CGFriendPVPInvite', function(role, request)
    local guest = need(online(request.targetguid), codes.unknown)
    need(guest ~= role, codes.unknown)
    role.invited = guest.guid
    guest.player:send('GameMessage_GCFriendPVPInviteRET', {
        result = 0, invite = false, sourceguid = role.guid, flisttype = request.flisttype, sourcelevel = role.level, sourcename = role.charname,
    })
    return { invite = true }
end)

answer('CGFriendPVPCancel', function(role, request)
    local guest, open = online(request.targetguid), role.invited == request.targetguid
    role.invited = nil
    if guest and open then guest.player:send('GameMessage_GCFriendPVPCancelRET', { result = 0, opt = true }) end
    return { opt = open }
end)

answer('CGFriendPVPAgree', function(role, request)
    local host = need(online(request.sourceguid), codes.unknown)
    need(host.invited == role.guid, codes.closed)
    host.invited = nil
    local reply = { result = 0, reply = request.reply, playerguid = role.guid, sourcename = role.charname }
    host.player:send('GameMessage_GCFriendPVPAgreeRET', reply)
    if request.reply ~= 0 then return reply end
    local teams = { fightingTeam(host), fightingTeam(role) }
    local guid, server
    guid, server = startRoom { type = DUEL, players = { host, role }, teams = teams, finished = function(who, victory)
        who.player:send('GameMessage_GCFriendPVPResultRET', { result = 0, succeed = victory and 0 or 1, roomGuid = guid, roomServerId = server })
    end }
    local sides = { side(host, teams[1], 0), side(role, teams[2], 1) }
    for _, who in ipairs({ host, role }) do
        local fields = { result = 0, playerGuid = who.guid, roomGuid = guid, roomServerId = server, pvpplayers = sides }
        if who == role then tellAfter('GameMessage_GCFriendPVPRoomRET', fields) else who.player:send('GameMessage_GCFriendPVPRoomRET', fields) end
    end
    return reply
end)
