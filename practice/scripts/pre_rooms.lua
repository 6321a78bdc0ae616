-- Rooms in which a team gathers before it fights together. The leader is always the first in the list: places in the team depend on it.
local LASTS, CHOOSING = 1800, 90  -- seconds until an idle room closes, and to choose the heroes
local BATTLE = 3                  -- the kind of a battle, as its start message names it
local SECRET_AREA = 101           -- a kind of rooms: those whose team goes on a way together

local preRooms = {}  -- by guid

local function send(role, message, fields)
    fields.result = 0
    if role.player and role.player.open then role.player:send('GameMessage_' .. message, fields) end
end

local function status(role)
    return not isOnline(role) and 0 or (role.room or role.secretRun) and 2 or 4
end

-- Company is always ready.
local function isReady(room, role) return role.companion or room.ready[role.guid] or false end

local function member(room, role)
    return {
        guid = role.guid, portrait = role.portrait, portraitframe = role.portraitframe, name = role.charname, level = role.level, guildid = role.guildid,
        ismaster = room.players[1] == role, ready = isReady(room, role), onlinestatus = status(role),
    }
end

local function state(room)
    local infos = {}
    for i, role in ipairs(room.players) do infos[i] = member(room, role) end
    return {
        preroomid = room.guid, preroomdataid = room.row.id, infos = infos,
        limitinfo = { lvllimitdown = room.down, lvllimitup = room.up, openness = room.openness, remainingsecs = math.ceil(room.left) },
    }
end

-- All but the one who knows it from his reply.
local function tellOthers(room, except, message, fields)
    for _, role in ipairs(room.players) do
        if role ~= except then send(role, message or 'GCPreRoomUpdateRET', fields or state(room)) end
    end
end

-- Who has gone, or lost his connection, keeps nobody from the next fight.
local function fights(room)
    for role in pairs(room.fighters) do
        if role.preRoom == room and isOnline(role) then return true end
    end
    return false
end

local function places(row) return row.grouptype == 0 and 2 or row.grouptype == 1 and 4 or 0 end

local function open(role, row)
    if row.preroomtype == SECRET_AREA then return maySail(role, row) end
    local level = tables.LevelData.levelInfoList[row.levelid]
    if role.companion then return level ~= nil and role.level >= level.lvLimit end
    return level ~= nil and pcall(checkLevel, role, level)
end

local function myRoom(role, asLeader)
    local room = need(role.preRoom, codes.roomGone)
    if asLeader then need(room.players[1] == role, codes.closed) end
    return room
end

local function join(role, room)
    need(not role.preRoom, codes.inTeam)
    need(not fights(room) and #room.players < places(room.row), codes.limit)
    need(role.level >= room.down and role.level <= room.up and open(role, room.row), codes.tooLow)
    for _, other in ipairs(room.players) do  -- `met`: with whom one played lately
        role.met, other.met = role.met or {}, other.met or {}
        role.met[other.guid], other.met[role.guid] = true, true
    end
    table.insert(room.players, role)
    role.preRoom, room.invited[role.guid] = room, nil
    tellOthers(room, role)
    return state(room)
end

local function leave(role)
    local room = role.preRoom
    if not room then return end
    role.preRoom, room.ready[role.guid] = nil, nil
    for i, one in ipairs(room.players) do
        if one == role then table.remove(room.players, i) break end
    end
    local leader
    for i, one in ipairs(room.players) do
        if not one.companion then leader = i break end
    end
    if not leader then  -- company doesn't stay alone
        for _, one in ipairs(room.players) do one.preRoom = nil end
        preRooms[room.guid] = nil
        return
    end
    table.insert(room.players, 1, table.remove(room.players, leader))
    room.ready[room.players[1].guid] = nil
    tellOthers(room)
end

local function limits(request)
    local down, up = request.lvllimitdown, request.lvllimitup
    need(down >= 1 and down <= up and up <= constant('max_player_level'), codes.unknown)
    need(request.openness >= 1, codes.unknown)
    return down, up, request.openness
end

answer('CGPreRoomCreate', function(role, request)
    need(not role.preRoom, codes.inTeam)
    local row = need(tables.TeamData.TeamRoomList[request.preroomdataid], codes.unknown)
    local room = { guid = newGuid(), row = row, players = { role }, ready = {}, fighters = {}, invited = {}, left = LASTS }
    room.down, room.up, room.openness = limits(request)
    if row.preroomtype ~= SECRET_AREA then checkLevel(role, tables.LevelData.levelInfoList[row.levelid]) end  -- says why not
    need(open(role, row), codes.closed)
    preRooms[room.guid], role.preRoom = room, room
    local fields = state(room)
    fields.playerinfo, fields.infos = fields.infos[1], nil
    return fields
end)

local function fits(room, request)
    return (request.preroomdataid == 0 or room.row.id == request.preroomdataid) and (request.instanceid == 0 or room.row.instanceid == request.instanceid)
        and (request.preroomtype <= 0 or room.row.preroomtype == request.preroomtype)
end

answer('CGPreRoomInfo', function(_, request)
    local list = {}
    for _, room in ipairs(inOrder(preRooms, true)) do
        if room.openness == 1 and fits(room, request) then
            local team, master = {}, room.players[1]
            for i, role in ipairs(room.players) do
                team[i] = { guid = role.guid, friendname = role.charname, level = role.level, portrait = role.portrait, portraitframe = role.portraitframe, status = status(role) }
            end
            list[#list + 1] = {
                preroomid = room.guid, teaminfo = team, preroomdataid = room.row.id, masterguid = master.guid, mastername = master.charname,
                lvllimitdown = room.down, lvllimitup = room.up, openness = room.openness,
                preroomstate = fights(room) and PreRoomState.PRS_FIGHTING or #team == places(room.row) and PreRoomState.PRS_FULL or PreRoomState.PRS_WATING,
            }
        end
    end
    return { PreRoomInfo = list }
end)

answer('CGPreRoomEnter', function(role, request)
    local room = need(preRooms[request.preroomid], codes.roomGone)
    need(room.openness == 1 or room.invited[role.guid], codes.closed)
    return join(role, room)
end)

answer('CGPreRoomOneKeyEnter', function(role, request)
    for _, room in ipairs(inOrder(preRooms, true)) do
        if room.openness == 1 and fits(room, request) then
            local joined, fields = pcall(join, role, room)
            if joined then return fields end
        end
    end
    refuse(codes.closed)
end)

answer('CGPreRoomUpdate', function(role, request)
    local room = myRoom(role)
    room.ready[role.guid] = request.ready
    tellOthers(room, role)
    return state(room)
end)

answer('CGPreRoomOneMoreTime', function(role) return state(myRoom(role)) end)

answer('CGPreRoomLeave', function(role)
    myRoom(role)
    leave(role)
    return {}
end)
answer('CGPreRoomEnterGameCancel', function(role)
    leave(role)
    return {}
end)

local function decline(room, guest, inviter)
    room.invited[guest.guid] = nil
    send(inviter, 'GCPreRoomRejectRET', { preroomid = room.guid, playerguid = guest.guid, playername = guest.charname })
end

-- Company comes along, if it can.
local function answerInvitation(room, guest)
    local inviter = room.invited[guest.guid]
    if not inviter then return end
    local sails = room.row.preroomtype == SECRET_AREA  -- a way is longer than anybody's company
    if not sails and preRooms[room.guid] and pcall(join, guest, room) then return end
    decline(room, guest, inviter)
end

-- Somebody calls for players, and is the only one.
function callCompany(room)
    if #connections() > 1 or room.row.preroomtype == SECRET_AREA then return end
    after(3, function()
        for _, name in ipairs(companions) do
            if preRooms[room.guid] and not fights(room) and pcall(join, companion(name), room) then return end
        end
    end)
end

answer('CGPreRoomInvitePlayer', function(role, request)
    local room, guest = myRoom(role), inviteable(request.playerguid)
    need(not guest.preRoom and not guest.room, codes.inUse)
    room.invited[guest.guid] = role
    if guest.companion then
        after(1, function() answerInvitation(room, guest) end)
        return {}
    end
    send(guest, 'GCPreRoomBeInvitedRET', {
        preroomid = room.guid, playerguid = role.guid, playername = role.charname, preroomdataid = room.row.id, playerlevel = role.level,
        portrait = role.portrait, portraitframe = role.portraitframe,
    })
    return {}
end)

answer('CGPreRoomReplyInvite', function(role, request)
    local room = need(preRooms[request.preroomid], codes.roomGone)
    local inviter = need(room.invited[role.guid], codes.closed)
    local fields = {}
    if request.reply == 0 then fields = join(role, room) else
        decline(room, role, inviter)
    end
    fields.reply = request.reply
    return fields
end)

answer('CGPreRoomKickPlayer', function(role, request)
    local room = myRoom(role, true)
    for _, one in ipairs(room.players) do
        if one.guid == request.kickguid and one ~= role then
            one.preRoom = nil
            for i, other in ipairs(room.players) do
                if other == one then table.remove(room.players, i) end
            end
            room.ready[one.guid] = nil
            send(one, 'GCPreRoomBeKickPlayerRET', {})
            local fields = { preroomid = room.guid, playerguid = role.guid, kickguid = one.guid }
            tellOthers(room, role, 'GCPreRoomKickPlayerRET', fields)
            return fields
        end
    end
    refuse(codes.unknown)
end)

answer('CGPreRoomReady', function(role, request)
    local room = myRoom(role)
    room.ready[role.guid] = request.ready
    local fields = { ready = request.ready, playerguid = role.guid }
    tellOthers(room, role, 'GCPreRoomReadyRET', fields)
    return fields
end)

answer('CGPreRoomChangeMaster', function(role, request)
    local room = myRoom(role, true)
    for i, one in ipairs(room.players) do
        if one.guid == request.targetguid and i > 1 and not one.companion then
            table.insert(room.players, 1, table.remove(room.players, i))
            room.ready[one.guid] = nil
            local fields = { preroomid = room.guid, infos = state(room).infos }
            tellOthers(room, role, 'GCPreRoomChangeMasterRET', fields)
            return fields
        end
    end
    refuse(codes.unknown)
end)

answer('CGPreRoomChangePreRoomType', function(role, request)
    local room, row = myRoom(role, true), need(tables.TeamData.TeamRoomList[request.preroomdataid], codes.unknown)
    local down, up, openness = limits(request)
    need(#room.players <= places(row) and not fights(room), codes.limit)
    local out = {}
    for _, one in ipairs(room.players) do
        if one.level < down or one.level > up or not open(one, row) then out[#out + 1] = one.guid end
    end
    if #out > 0 then return { result = codes.memberTooLow, nopassplayers = out } end
    room.row, room.down, room.up, room.openness, room.ready = row, down, up, openness, {}
    tellOthers(room, role)
    return state(room)
end)

local function canPay(role, costs)
    if role.companion then return true end
    for _, cost in ipairs(costs) do
        if cost[1] ~= 0 and count(role, cost[1]) < cost[2] then return false end
    end
    return true
end

answer('CGPreRoomStart', function(role)
    local room = myRoom(role, true)
    need(not fights(room), codes.inUse)
    local level = need(tables.LevelData.levelInfoList[room.row.levelid], codes.unknown)
    local sails = room.row.preroomtype == SECRET_AREA
    local costs, out, poor = sails and { { STAMINA, room.row.physical } } or entry(level), {}, {}
    for i, one in ipairs(room.players) do
        if i > 1 and not isReady(room, one) or status(one) ~= 4 then out[#out + 1] = one.guid end
        if not canPay(one, costs) or sails and one.secretareatimes < 1 then poor[#poor + 1] = one.guid end
    end
    if #out > 0 then return { result = codes.memberNotReady, nopassplayers = out } end
    if #poor > 0 then return { result = codes.memberPoor, nopassplayers = poor } end

    local fighters, battle = { table.unpack(room.players) }, { level = level }
    local fighting = {}
    for _, one in ipairs(fighters) do fighting[one] = not one.companion or nil end
    room.fighters, room.ready = fighting, {}
    if sails then
        sailTogether(role, room.row, fighters, function(one) fighting[one], room.left = nil, LASTS end)
        return {}
    end
    battle.finished = function(who, victory, stat)
        for i, one in ipairs(battle.players) do
            if one == who then
                push(who, function()
                    local booked = { level = level.id, costs = costs, team = battle.teams[i] }
                    local scene, result = bookBattle(who, booked, victory, stat, #fighters > 1 and InstanceFinishMod.INSTANCE_FINISH_MULTI or nil)
                    tellAfter('GameMessage_GCInstanceFightResultRET', { result = 0, sceneinfo = scene, scenerewardinfo = result })
                end)
            end
        end
        fighting[who], room.left = nil, LASTS
    end
    local guid, server = chooseHeroes { type = BATTLE, players = fighters, seconds = CHOOSING, battle = battle }
    local players = {}
    for i, one in ipairs(fighters) do players[i] = { guid = one.guid, playername = one.charname, level = one.level } end
    for _, one in ipairs(fighters) do
        local enter = function()
            payAside(one, costs)
            tellAfter('GameMessage_GCEnterMultiInstanceRET', {
                result = 0, stamina = one.stamina, instanceId = room.row.instanceid, levelInfoId = level.id, battlePlayers = players, roomguid = guid, room_server_id = server,
            })
        end
        if one == role then enter() elseif not one.companion then push(one, enter) end
    end
    return {}
end)

-- Nobody keeps a room for ever.
function advancePreRooms(seconds)
    for _, room in ipairs(inOrder(preRooms, true)) do
        if not fights(room) then room.left = room.left - seconds end
        if room.left <= 0 then
            preRooms[room.guid] = nil
            for _, role in ipairs(room.players) do
                role.preRoom = nil
                send(role, 'GCPreRoomTimeOutRET', {})
            end
        end
    end
end
