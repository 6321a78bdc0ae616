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

local function stopWaiting(role)
    for i = #waiting, 1, -1 do
        if waiting[i] == role or not online(waiting[i].guid) then table.remove(waiting, i) end
    end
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

answer('CGFightMatching', function(role, request)
    need(not role.room and not role.choice and not role.preRoom, codes.inUse)
    stopWaiting(role)
    local other = table.remove(waiting, 1)
    if other then after(0.2, function() meet(other, role) end) else waiting[#waiting + 1] = role end
    return { waitsec = 20, mode = request.mode, matchtype = request.matchtype }
end)
answer('CGFightMatchingCancel', function(role)
    stopWaiting(role)
    return {}
end)

-- --- Duels: one asks, the other answers, both meet at once with the teams that they have.
answer('CGFriendPVPInvite', function(role, request)
    local guest = need(online(request.targetguid), codes.unknown)
    need(guest ~= role and not role.room, codes.unknown)
    local invitation = { guest = guest }
    role.invited = invitation
    guest.player:send('GameMessage_GCFriendPVPInviteRET', {
        result = 0, invite = false, sourceguid = role.guid, flisttype = request.flisttype, sourcelevel = role.level, sourcename = role.charname,
        sourceduan = season(role).grade, sourcescore = season(role).stars,
    })
    after(constant('compare_wait_time'), function()
        if role.invited ~= invitation then return end
        role.invited = nil
        for _, who in ipairs({ role, guest }) do send(who, 'GCFriendPVPCancelRET', { opt = false }) end
    end)
    return { invite = true }
end)

answer('CGFriendPVPCancel', function(role)
    local invitation = role.invited
    role.invited = nil
    if invitation then send(invitation.guest, 'GCFriendPVPCancelRET', { opt = true }) end
    return { opt = invitation ~= nil }
end)

answer('CGFriendPVPAgree', function(role, request)
    local host = need(online(request.sourceguid), INVITER_LEFT)
    need(host.invited and host.invited.guest == role, codes.closed)
    host.invited = nil
    local reply = { result = 0, reply = request.reply, playerguid = role.guid, sourcename = role.charname }
    host.player:send('GameMessage_GCFriendPVPAgreeRET', reply)
    if request.reply ~= 0 then return reply end
    stopWaiting(host)
    stopWaiting(role)
    local players, teams = { host, role }, { fightingTeam(host), fightingTeam(role) }
    local guid, server
    guid, server = startRoom { type = PVP, players = players, teams = teams, finished = function(who, victory)
        who.player:send('GameMessage_GCFriendPVPResultRET', { result = 0, succeed = victory and 0 or 1, roomGuid = guid, roomServerId = server })
    end }
    for _, who in ipairs(players) do
        local fields = { result = 0, playerGuid = who.guid, roomGuid = guid, roomServerId = server, pvpplayers = sides(players, teams) }
        if who == role then tellAfter('GameMessage_GCFriendPVPRoomRET', fields) else who.player:send('GameMessage_GCFriendPVPRoomRET', fields) end
    end
    return reply
end)
