-- The room server: battles against each other, or too important for one client to judge. The rules are the client's own; here they get
-- players, time and an end.
--     startRoom { type = 1, level = row, players = { role, ... }, teams = { team, ... }, finished = function(role, victory, stat) ... end }
-- gives the room's guid and its server's number. Players stand on one side against the level's enemies; without a level, on two sides
-- against each other, or against `rival = { role, team }`, who isn't there. `type` is the battle's kind, as its start message names it.
-- `teamForFight(role)` is the team of a player who asks for a fight.
-- `finished` is called for each player; a fourth argument, the battle, has all `units` with their `hp`. Heroes that aren't unhurt
-- come with `hp = { [guid] = left }`, below 0 for the fallen, enemies of the last wave with `foes = { [pos] = left }` (wounds.lua). Hired
-- heroes come as `guests = { { hero = id, property = row, pos = 4 } }`, friends' as `{ friend = role, guid = hero, pos = 4 }`.
-- More of the start message may stand in `init = { sceneType = 7 }`, and `prepare(unit, isFoe)` may make units stronger. Where players choose
-- their heroes first, `guid` is the room's: picking.lua. In the secret area a room is a part of a longer way: secret_area.lua.
local Battle = require 'BattleLib/Battle'
local Tables = require 'BattleLib/Tables'

local SERVER = 1
local STEP = 0.05       -- seconds between two looks at the clock
local PATIENCE = 60     -- so long a room waits for players who are gone, also to tell them how it ended
local PVP, ARENA, TRAINING = 2, 5, 6
local DUELS = 900001    -- the level that has their scene and music

local rooms = {}  -- by guid

local rules
local function battleRules()
    if not rules then
        local skills, summoned = battleTables()
        rules = Tables.New(skills, summoned, setmetatable({}, { __index = function(_, name) return constant(name) end }))
    end
    return rules
end

-- A team as the battle takes it. Heroes stand where the team has them, the second side ten places further.
function unitsOf(role, team, side, hp)
    local units = {}
    for place, guid in ipairs(team.heroes) do
        local record = role.leaders[guid] and NewRecord('LeaderInfo', leaderRecord(role, role.leaders[guid]))
            or role.beasts[guid] and NewRecord('GodBeastInfo', beastRecord(role, role.beasts[guid]))
            or role.heroes[guid] and NewRecord('HeroInfo', heroRecord(role, role.heroes[guid]))
        if record then
            local unit = battleUnit(record)
            unit.pos, unit.owner, unit.aiType = place + (side == 2 and 10 or 0), role.guid, 0
            unit.attrInit.initHp = hp and hp[guid] or 0
            units[#units + 1] = unit
        end
    end
    return units
end

-- Tells players once how it ended for them: those who have seen it, or all. `loser` gave up before the battle was over.
local function finish(room, all, loser)
    local battle = room.battle
    for _, guid in ipairs(battle.order) do
        local role = room.players[guid]
        if role and (all or battle.players[guid].loaded) then
            local victory = role ~= loser and (loser ~= nil or battle.winner == battle.players[guid].team)
            room.players[guid] = nil
            if role.room == room then role.room = nil end
            room.finished(role, victory, battle:Statistics(), battle)
        end
    end
    if not next(room.players) then rooms[room.guid] = nil end
end

-- Lets time pass in all rooms. Tests that play faster than real time do it themselves, after settings.roomsWait = true.
function advanceRooms(seconds)
    advanceChoices(seconds)
    advanceRuns(seconds)
    advancePreRooms(seconds)
    for _, room in pairs({ table.unpack(inOrder(rooms, true)) }) do
        local present = false
        for guid, role in pairs(room.players) do
            local here = role.player and role.player.open
            if not here then room.battle:Leave(guid) end
            present = present or here and not room.battle.players[guid].away
        end
        room.empty = present and not room.battle.over and 0 or room.empty + seconds
        room.battle:Advance(seconds)
        if room.battle.over or room.empty > PATIENCE then finish(room, room.empty > PATIENCE) end  -- where nobody comes back, all have lost
    end
end

local last = seconds()
local function tick()
    local now = seconds()
    if not settings.roomsWait then advanceRooms(now - last) end
    last = now
    after(STEP, tick)
end
after(STEP, tick)

local function guestUnit(guest)
    if not guest.friend then return battleUnit(guest.hero, guest.property) end
    local unit = battleUnit(NewRecord('HeroInfo', heroRecord(guest.friend, guest.friend.heroes[guest.guid])))
    unit.isAssist = true
    return unit
end

-- Those of the last wave go on as they were left; who fell stays away.
local function woundFoes(init, foes)
    local waves = {}
    for i = 0, init.enemyGroups.Count - 1 do
        local wave = {}
        for k = 0, init.enemyGroups[i].heros.Count - 1 do
            local unit = init.enemyGroups[i].heros[k]
            local left = i == init.enemyGroups.Count - 1 and foes[unit.pos] or 0
            if left > 0 then unit.attrInit.initHp = left end
            if left >= 0 then wave[#wave + 1] = unit end
        end
        waves[i + 1] = { heros = wave }
    end
    init.enemyGroups = waves
end

-- Foes in a message are changed all together.
local function prepareFoes(init, prepare)
    local waves = {}
    for i = 0, init.enemyGroups.Count - 1 do
        waves[i + 1] = { heros = {} }
        for k = 0, init.enemyGroups[i].heros.Count - 1 do
            waves[i + 1].heros[k + 1] = init.enemyGroups[i].heros[k]
            prepare(waves[i + 1].heros[k + 1], true)
        end
    end
    init.enemyGroups = waves
end

-- Sets a battle up that nobody has entered yet. With `quiet` there is nobody to fight: the heroes only stand there.
function setUpBattle(fields, send)
    local heroes, versus = {}, not fields.level and not fields.quiet
    for i, role in ipairs(fields.players) do
        for _, unit in ipairs(unitsOf(role, fields.teams[i], versus and i or 1, fields.hp)) do heroes[#heroes + 1] = unit end
    end
    for _, guest in ipairs(fields.guests or {}) do
        local unit = guestUnit(guest)
        unit.pos, unit.owner, unit.aiType = guest.pos, fields.players[1].guid, 0
        for i = #heroes, 1, -1 do  -- whose place it was stays outside
            if heroes[i].pos == guest.pos then table.remove(heroes, i) end
        end
        heroes[#heroes + 1] = unit
    end
    if fields.rival then
        for _, unit in ipairs(unitsOf(fields.rival[1], fields.rival[2], 2)) do
            unit.aiType = 1
            heroes[#heroes + 1] = unit
        end
    end
    local init = NewRecord('GameBattle_Init', { guid = fields.guid, libType = 2, roomServerId = SERVER })
    if fields.level then battleLevel(init, fields.level.id) elseif versus then init.configId = DUELS end
    if fields.foes then woundFoes(init, fields.foes) end
    if fields.prepare then
        for _, unit in ipairs(heroes) do fields.prepare(unit, false) end
        prepareFoes(init, fields.prepare)
    end
    init.heros, init.battleType = heroes, fields.type or versus and PVP or 0
    init.isMultiPlayer = not versus and #fields.players > 1
    for field, value in pairs(fields.init or {}) do init[field] = value end
    return Battle.New(battleRules(), init, send or function() end)
end

function startRoom(fields)
    fields.guid = fields.guid or newGuid()
    local players = {}
    for _, role in ipairs(fields.players) do players[role.guid] = role end
    local room = { guid = fields.guid, players = players, finished = fields.finished, empty = 0 }
    room.battle = setUpBattle(fields, function(player, name, record)
        local role = players[player]
        if role and role.player and role.player.open then role.player:send(name, record) end
    end)
    rooms[room.guid] = room
    for _, role in ipairs(fields.players) do role.room = room end
    return room.guid, SERVER
end

-- ---------------------------------------------------------------------------------------------- what players send

-- Into the battle that a room runs by now: it tells the player how all stands.
function enterBattle(role)
    if role.secretRun then return enterRun(role) end
    role.player:send('GameMessage_RCEnterRoomRET', { playerguid = role.guid, roomguid = role.room.guid })
    role.room.battle:Return(role.guid)
end

function on.GameMessage_CREnterRoom(player, request)
    local role, room = roleAt(player), rooms[request.roomguid]
    if role and role.choice and role.choice.guid == request.roomguid then return enterChoice(role) end
    if role and role.secretRun and role.secretRun.guid == request.roomguid then return enterRun(role) end
    if not role or not room or not room.players[role.guid] then return end
    role.room = room
    enterBattle(role)
end

function on.GameMessage_CRLoadComplete(player)
    local role = roleAt(player)
    if role and role.secretRun then return runLoaded(role) end
    if role and role.room then role.room.battle:Message(role.guid, BattleMsgDefine.GameBattle_Start) end
end

function on.GameMessage_CRReEnterRoom(player, request)
    local role, room = roleAt(player), rooms[request.roomguid]
    local run = role and role.secretRun
    if run and run.guid == request.roomguid then
        player:send('GameMessage_RCReEnterRoomRET', { result = 0 })
        return enterRun(role)
    end
    local welcome = role and room and room.players[role.guid]
    player:send('GameMessage_RCReEnterRoomRET', { result = welcome and 0 or codes.closed })
    if not welcome then return end
    role.room = room
    room.battle:Return(role.guid)
end

-- Who gives up has lost; in battles between players the others, and he, still see the end.
function leaveRoom(role, request)
    if role.secretRun then return leaveRun(role, request) end
    local room = role.room
    if not room or request.roomguid ~= 0 and request.roomguid ~= room.guid then return end
    if not request.isActiveQuit then return room.battle:Leave(role.guid) end
    local kind = room.battle.init.battleType
    if kind == PVP or kind == ARENA or kind == TRAINING then
        room.battle:GiveUp(role.guid)
        return finish(room, true)
    end
    local alone = true
    for guid in pairs(room.players) do alone = alone and guid == role.guid end
    if alone then return finish(room, true, role) end
    room.battle:Leave(role.guid)
    room.finished(role, false)
    room.players[role.guid], role.room = nil, nil
end

-- Who fights now. Whoever asks for a fight has given up the one that he was in, also if his client has never heard of it.
function teamForFight(role)
    if role.choice then giveUpChoice(role) end
    if role.room or role.secretRun then leaveRoom(role, { roomguid = 0, isActiveQuit = true }) end
    return fightingTeam(role, true)
end

-- Orders to the battle. Only developers may end it as they like, or change who is how strong.
local reserved = { GameBattle_ForceEndBattle = true, GameBattle_GMBattle = true }
for name, id in pairs(BattleMsgDefine) do
    if name:find('^GameBattle_') then
        on[name] = function(player, record)
            local role = roleAt(player)
            if not role or not role.room then return end
            if reserved[name] and player.account.level == 0 then return end
            role.room.battle:Message(role.guid, id, record)
        end
    end
end

-- Where somebody belongs who has just come: into a fight, to those who choose their heroes for one, or to a team that gathers.
answer('CGReqRoomInfo', function(role)
    local room, choice, run = role.room, role.choice, role.secretRun
    if run then return { roomguid = run.guid, roomserverid = SERVER, roomtype = SECRET_BATTLE } end
    if room then return { roomguid = room.guid, roomserverid = SERVER, roomtype = room.battle.init.battleType } end
    if choice and not choice.gone[role.guid] then return { roomguid = choice.guid, roomserverid = SERVER, roomtype = choice.type } end
    return { preroomid = role.preRoom and role.preRoom.guid }
end)

answer('CGReplayReEnterRoom', function(role, request)
    local room, run, back = role.room, role.secretRun, request.reply == 1
    if run then
        if back then return { reply = 1, roomguid = run.guid, roomserverid = SERVER, roomtype = SECRET_BATTLE } end
        leaveRun(role, { roomguid = 0, isActiveQuit = true })
        return {}
    end
    if not room and role.choice then
        if back then returnToChoice(role) else giveUpChoice(role) end
        return { reply = request.reply }
    end
    if room and not back then leaveRoom(role, { roomguid = 0, isActiveQuit = true }) end
    return back and { reply = 1, roomguid = need(room, codes.closed).guid, roomserverid = SERVER, roomtype = room.battle.init.battleType } or {}
end)
