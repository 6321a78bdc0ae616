-- Players against each other: matches for grades and coins, and duels between friends.
local PVP, RANKING, COINS = 2, 1, 24000000
local CHOOSING = 60  -- seconds for the heroes
local INVITER_LEFT = 6003

local function send(role, message, fields)
    fields.result = 0
    if role.player and role.player.open then role.player:send('GameMessage_' .. message, fields) end
end

-- Who meets whom, as both clients are told.
local function sides(players, teams)
    local list = {}
    for i, role in ipairs(players) do list[i] = { teamside = i - 1, battlePlayers = { fighter(role, teams and teamDetail(role, teams[i])) } } end
    return list
end

-- --- Matches. A grade has three stars; a week brings only so many coins.
local waiting = {}  -- roles, in the order in which they came

local function season(role)
    role.match = role.match or { grade = 1, stars = 0, best = 1, win = 0, lose = 0, row = 0, coins = 0, week = today() // 7, records = {} }
    if role.match.week ~= today() // 7 then role.match.week, role.match.coins = today() // 7, 0 end
    return role.match
end

local function info(role)
    local match = season(role)
    return {
        playerguid = role.guid, playerlevel = role.level, duanlevel = match.grade, duanscore = match.stars, continuewin = match.row, portrait = role.portrait,
        portraitframe = role.portraitframe, charname = role.charname, win = match.win, lose = match.lose, worldname = servers[1].name,
    }
end

answer('CGRequestMatchingInfo', function(role)
    local match = season(role)
    return { matchinginfo = info(role), max_duan = match.best, week_gold = match.coins, server_starttime = now() - 40 * 86400 }
end)
answer('CGConfirmNewSeason', function() return {} end)
answer('CGPVPGetRecord', function(role) return { recordlist = { { records = season(role).records } } } end)

local function rise(match, row, victory)
    if victory then match.stars = match.stars + row.win_add_star else match.stars = match.stars - row.lose_reduce_star end
    local grades = tables.PVPData.PVPIntegralRuleList
    if match.stars >= row.upgrade_star and grades[match.grade + 1] then match.grade, match.stars = match.grade + 1, 0 end
    if match.stars < 0 then
        if match.grade > 1 then match.grade, match.stars = match.grade - 1, grades[match.grade - 1].upgrade_star - 1 else match.stars = 0 end
    end
    match.best = math.max(match.best, match.grade)
end

local function record(role, other, victory)
    local heroes = {}
    for _, guid in ipairs(fightingTeam(other).heroes) do
        local hero = other.heroes[guid]
        if hero then heroes[#heroes + 1] = { level = hero.level, star = hero.star_level, configid = hero.config_id } end
    end
    local match = season(other)
    table.insert(season(role).records, 1, { playerguid = role.guid, guid = newGuid(), time = now(), victory = victory, fightinfo = {
        playerguid = other.guid, name = other.charname, level = other.level, portrait = other.portrait, portraitframe = other.portraitframe, heroes = heroes,
        duan = match.grade, score = match.stars, worldname = servers[1].name } })
    season(role).records[11] = nil
end

local function reward(role, victory, guid, server)
    local match = season(role)
    local row, old = tables.PVPData.PVPIntegralRuleList[match.grade], { match.grade, match.stars }
    local coins = math.max(0, math.min(victory and row.pvpcoin_drop or row.losepvpcoindrop, row.pvpcoin_upper_limit - match.coins))
    push(role, function()
        local rewards = gain(role, COINS, coins)
        match.coins = match.coins + coins
        match[victory and 'win' or 'lose'] = match[victory and 'win' or 'lose'] + 1
        match.row = victory and match.row + 1 or 0
        rise(match, row, victory)
        role.scores, role.grades = role.scores or {}, role.grades or {}
        role.scores[RANKING], role.grades[RANKING] = (match.grade - 1) * 300 + match.stars * 100, match.grade
        tellAfter('GameMessage_GCPVPFightResultRET', {
            result = 0, rewards = { normal = rewards }, succeed = victory and 0 or 1, oldduan = old[1], oldscore = old[2], duanlevel = match.grade, duanscore = match.stars,
            continuewin = match.row, max_duan = match.best, weekgold = match.coins, oldtoken = role.token_8 - coins, roomGuid = guid, roomServerId = server,
        })
    end)
end

-- There is one fight at a time for everybody.
local function busy(role) return role.room or role.secretRun or role.choice and not role.choice.gone[role.guid] end

local function stopWaiting(role)
    for i = #waiting, 1, -1 do
        if waiting[i] == role or not online(waiting[i].guid) then table.remove(waiting, i) end
    end
end

-- Takes his open challenge back. False when there is none.
local function withdraw(role)
    local invitation = role.invited
    role.invited = nil
    if invitation then send(invitation.guest, 'GCFriendPVPCancelRET', { opt = true }) end
    return invitation ~= nil
end

local function meet(a, b)
    local players, guid, server = { a, b }, nil, nil
    guid, server = chooseHeroes { type = PVP, players = players, versus = true, seconds = CHOOSING, battle = { finished = function(who, victory)
        record(who, who == a and b or a, victory)
        reward(who, victory, guid, server)
    end } }
    for _, role in ipairs(players) do
        send(role, 'GCMatchingRET', { playerGuid = role.guid, roomGuid = guid, roomServerId = server, pvpplayers = sides(players) })
    end
end

-- Until then each may still change his mind, or accept a friend's challenge.
local function pair()
    stopWaiting()
    while #waiting > 1 do meet(table.remove(waiting, 1), table.remove(waiting, 1)) end
end

-- Where nobody else looks for a rival, somebody stands in, as in the arena.
local function meetStandIn(role)
    stopWaiting()
    for i, one in ipairs(waiting) do
        if one == role then
            table.remove(waiting, i)
            return meet(role, standIn(role.level, 0))
        end
    end
end

answer('CGFightMatching', function(role, request)
    need(not busy(role), codes.fighting)
    need(not role.preRoom, codes.inTeam)
    stopWaiting(role)
    withdraw(role)
    waiting[#waiting + 1] = role
    after(0.2, pair)
    local search, seconds = {}, settings.matching or 20
    role.looking = search
    after(seconds, function()
        if role.looking == search then meetStandIn(role) end
    end)
    return { waitsec = seconds, mode = request.mode, matchtype = request.matchtype }
end)
answer('CGFightMatchingCancel', function(role)
    stopWaiting(role)
    return {}
end)

-- --- Duels: one asks, the other answers, both meet at once with the teams that they have.
-- `finished(who, victory, battle, guid, server)` tells each how it ended.
local function duel(host, guest, finished)
    for _, role in ipairs({ host, guest }) do
        stopWaiting(role)
        withdraw(role)
        role.called = nil
    end
    local players, teams = { host, guest }, { fightingTeam(host), fightingTeam(guest) }
    local guid, server
    local alone = guest.companion
    guid, server = startRoom { type = PVP, players = alone and { host } or players, teams = teams, rival = alone and { guest, teams[2] }, finished = function(who, victory, _, battle)
        finished(who, victory, battle, guid, server)
    end }
    return guid, server, sides(players, teams)
end

-- To both, to whoever has just answered after his reply.
local function tellBoth(host, guest, message, fields)
    send(host, message, fields)
    tellAfter('GameMessage_' .. message, fields)
end

-- The guest has said yes.
local function accept(host, guest, reply)
    host.invited = nil
    send(host, 'GCFriendPVPAgreeRET', reply)
    local guid, server, players = duel(host, guest, function(who, victory, _, room, roomServer)
        send(who, 'GCFriendPVPResultRET', { succeed = victory and 0 or 1, roomGuid = room, roomServerId = roomServer })
    end)
    tellBoth(host, guest, 'GCFriendPVPRoomRET', { roomGuid = guid, roomServerId = server, pvpplayers = players })
end

local function agreement(guest, answer) return { reply = answer, playerguid = guest.guid, sourcename = guest.charname } end

answer('CGFriendPVPInvite', function(role, request)
    local guest = inviteable(request.targetguid)
    need(guest ~= role and not busy(role), codes.unknown)
    stopWaiting(role)
    withdraw(role)
    local invitation = { guest = guest }
    role.invited = invitation
    if guest.companion then
        after(1, function()
            if role.invited == invitation and not busy(role) then push(guest, function() accept(role, guest, agreement(guest, 0)) end) end
        end)
        return { invite = true }
    end
    send(guest, 'GCFriendPVPInviteRET', {
        invite = false, sourceguid = role.guid, flisttype = request.flisttype, sourcelevel = role.level, sourcename = role.charname,
        sourceduan = season(role).grade, sourcescore = season(role).stars,
    })
    after(constant('compare_wait_time'), function()
        if role.invited ~= invitation then return end
        role.invited = nil
        for _, who in ipairs({ role, guest }) do send(who, 'GCFriendPVPCancelRET', { opt = false }) end
    end)
    return { invite = true }
end)

answer('CGFriendPVPCancel', function(role) return { opt = withdraw(role) } end)

answer('CGFriendPVPAgree', function(role, request)
    local reply = agreement(role, request.reply)
    local host = online(request.sourceguid)
    local waits = host and host.invited and host.invited.guest == role
    if request.reply ~= 0 then  -- also if nobody waits for it any more
        if waits then
            host.invited = nil
            send(host, 'GCFriendPVPAgreeRET', reply)
        end
        return reply
    end
    need(host, INVITER_LEFT)
    need(waits, codes.closed)
    need(not busy(role) and not busy(host), codes.fighting)
    accept(host, role, reply)
    return reply
end)

-- The same in short, for scripts: the guest is asked only in the city, and nobody hears that he declines.
answer('CGInvitePVP', function(role, request)
    local guest = need(online(request.targetguid), codes.unknown)
    need(guest ~= role and not busy(role), codes.unknown)
    role.called = guest
    guest.player:send('GameMessage_GCBeInvitePVPRET', { sourceguid = role.guid, playerinfo = friendRecord(guest, role) })
    return {}
end)

answer('CGReplyInvitePVP', function(role, request)
    local host = online(request.sourceguid)
    local waits = host and host.called == role
    if waits then host.called = nil end
    if request.reply ~= 0 then return {} end
    need(waits, codes.closed)
    need(not busy(role) and not busy(host), codes.fighting)
    local guid, server, players = duel(host, role, function(who, victory, battle)
        local own = battle.players[who.guid].team
        send(who, 'GCInvitePVPFightResultRET', { winteam = victory and own or 3 - own })
    end)
    tellBoth(host, role, 'GCInvitePVPStartFightRET', {
        battlePlayers = { players[1].battlePlayers[1], players[2].battlePlayers[1] }, roomguid = guid, room_server_id = server,
    })
    return {}
end)
