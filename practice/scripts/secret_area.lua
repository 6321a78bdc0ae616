-- The way through the secret islands, for one or two players: rooms, roads, wounds, and the lord at the end.
--
-- A run has `level`, `map`, `room` (the row of the place where all stand, and `real`, the row that it turned out to be), `skills` and
-- `onceSkills` (what the way has taught, for all of it and for the next fight), `expedition` (whose favour the room is about), and
-- `members`, the leader first. Each has his `role`, his `team`, `items` (what he carries, by slot, 0 for an empty one), `blessings`
-- (skills by heroes' guids), `offer` (the blessing that he may give away now), `shop` (his goods), `event` (the question that he has to
-- answer), and is `done` when he has nothing more to do in the room.
--
-- A room loads, is played until everybody is done, and then its roads are open. Countdowns act here; the client only shows them.
local SERVER = 1
SECRET_BATTLE = 7
local PLAY, ROAD = 300, 300    -- seconds for a room, and to choose a road
local PATIENCE = 600           -- so long a run waits for players who are gone
local LOADING = 60             -- then a room begins without those who still load
local AWAY = 30                -- so long others wait for a leader who is gone to choose a road
local FAREWELL = 2             -- seconds in which players see what a room has brought
local LEVELS = 201             -- the levels' kind of team play; the race has another
local data = tables.SecretareaData
local START, PLAIN, HARD, LORD, EVENT, EXPEDITION, SHOP, RANDOM, REST, BOX, HIDDEN, SURPRISE = 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12
local FIGHTS = { [PLAIN] = 'normal', [HARD] = 'elite', [SURPRISE] = 'surprise', [LORD] = 'boss' }

local runs = {}  -- by guid

-- The run that a player is on, and himself in it. Who answers for a room says which kinds of rooms he means.
function secretRun(role, ...)
    local run = need(role.secretRun, codes.closed)
    local kinds, fits = { ... }, select('#', ...) == 0
    for _, kind in ipairs(kinds) do fits = fits or run.real.roomtype == kind end
    need(fits, codes.closed)
    for _, member in ipairs(run.members) do
        if member.role == role then return run, member end
    end
    refuse(codes.closed)
end

local function memberOf(role)
    for _, member in ipairs(role.secretRun and role.secretRun.members or {}) do
        if member.role == role then return member end
    end
end

-- Whoever loses the connection is gone until he says that he is back.
local function isHere(member)
    member.here = member.here and member.role.player ~= nil and member.role.player.open
    return member.here
end
local function tell(member, message, fields)
    fields.result = 0
    if isHere(member) then member.role.player:send('GameMessage_' .. message, fields) end
end
local function tellAll(run, message, fields)
    for _, member in ipairs(run.members) do tell(member, message, fields) end
end

-- ---------------------------------------------------------------------------------------------- who fights there

-- What halidoms, blessings and the way itself add to a hero, and curses to his enemies.
local function strengthen(run)
    local function teach(unit, skill)
        if skill > 0 then unit.passiveSkills:Add(skill) end
    end
    local function grow(detail, flat, percent) detail.equipVal = detail.equipVal + flat + (detail.baseVal + detail.equipVal) * percent // 100 end
    return function(unit, isFoe)
        if isFoe then
            for _, curse in ipairs(run.curses) do teach(unit, data.SecretareaHalidomAndCurseList[curse].effectid) end
            return
        end
        for _, member in ipairs(run.members) do
            if member.role.guid == unit.owner then
                for _, worn in ipairs(halidomBox(member.role)) do
                    local row = worn.id and data.SecretareaHalidomAndCurseList[worn.id]
                    local gives = row and find(data.SecretareaHalidomLevelList, { propertyid = row.propertyid, level = worn.level })
                    if gives then
                        local attr = unit.attrInit
                        grow(attr.MaxHp, gives.hpfabs, gives.hppercent)
                        grow(attr.Attack, gives.atkfabs, gives.atkpercent)
                        grow(attr.Defence, gives.deffabs, gives.defpercent)
                        grow(attr.Speed, gives.speedfabs, 0)
                        grow(attr.ExceptionResist, gives.exceptionresist, 0)
                    end
                    if row then teach(unit, row.effectid) end
                end
                teach(unit, member.blessings[unit.ownerHeroGuid] or 0)
            end
        end
        for _, skills in ipairs({ run.skills, run.onceSkills }) do
            for _, skill in ipairs(skills) do teach(unit, skill) end
        end
    end
end

local function allWounds(run)
    local hp = {}
    for _, member in ipairs(run.members) do
        for guid, left in pairs(woundsOf(member.role, 'secretHp')) do hp[guid] = left end
    end
    return hp
end

local function battleFields(run, more)
    local fields = { guid = run.guid, type = SECRET_BATTLE, players = {}, teams = {}, hp = allWounds(run), prepare = strengthen(run), init = { players = {} } }
    for i, member in ipairs(run.members) do
        fields.players[i], fields.teams[i] = member.role, member.team
        fields.init.players[i] = { playerguid = member.role.guid, itemList = member.items }
    end
    for key, value in pairs(more) do fields[key] = value end
    return fields
end

local function levelRow(run) return tables.LevelData.levelInfoList[50100 + 4 * (run.level - 1) + data.SecretareaRoomContentList[run.real.contentid].content_params_1] end

-- The heroes as they stand now, in a fight or without one.
local function stage(run)
    local fight = run.fight and not run.fight.over and run.fight
    local battle = fight or setUpBattle(battleFields(run, { quiet = true }))
    local init = NewRecord('GameBattle_Init', battle.init)
    init.heros = battle:Records()
    if FIGHTS[run.real.roomtype] then init.configId = levelRow(run).id end
    return init
end

-- ---------------------------------------------------------------------------------------------- a room

local function drawn(list) return #list > 0 and list[math.random(#list)] or 0 end

-- One of the numbers that a room's content has for its kind.
local function oneOf(room)
    local content, choices = data.SecretareaRoomContentList[room.contentid], {}
    for id = content.content_params_1, math.max(content.content_params_1, content.content_params_2) do choices[#choices + 1] = id end
    return drawn(choices)
end

-- Some places stand for a room that no map has.
local function realOf(run, place)
    if place.roomtype ~= RANDOM and place.roomtype ~= HIDDEN then return place end
    if not run.randoms[place.id] then
        local rooms = {}
        for _, row in ipairs(data.SecretareaMapInfoList.rows) do
            if not data.SecretareaMapResList[row.mapid] then rooms[#rooms + 1] = row.id end
        end
        run.randoms[place.id] = drawn(rooms)
    end
    return data.SecretareaMapInfoList[run.randoms[place.id]]
end

local function wounds(run)
    local list = {}
    for _, member in ipairs(run.members) do
        for guid, left in pairs(woundsOf(member.role, 'secretHp')) do
            if left ~= 0 then list[#list + 1] = { playerguid = member.role.guid, heroguid = guid, initHp = left } end
        end
        for _, guid in ipairs(member.team.heroes) do
            if guid ~= 0 and (woundsOf(member.role, 'secretHp')[guid] or 0) == 0 then list[#list + 1] = { playerguid = member.role.guid, heroguid = guid, initHp = 0 } end
        end
    end
    return list
end

-- The whole side as it stands, and what its heroes are blessed with, place by place.
local function side(run)
    local detail, blessings = { heroes = {} }, {}
    for slot = 1, 4 do detail.heroes[slot], blessings[slot] = { config_id = 0 }, 0 end
    for _, member in ipairs(run.members) do
        local own = teamDetail(member.role, member.team)
        detail.leader, detail.godbeast = detail.leader or own.leader, detail.godbeast or own.godbeast
        for slot = 1, 4 do
            local hero = member.role.heroes[member.team.heroes[slot + 2]]
            if hero then detail.heroes[slot], blessings[slot] = heroRecord(member.role, hero), member.blessings[hero.guid] or 0 end
        end
    end
    return detail, blessings
end

-- All about the room, for a player who enters it or comes back.
local function sendRoom(run, member)
    local shops, players, opened, randoms, curses = {}, {}, {}, {}, {}
    local team, blessings = side(run)
    member.companions = {}
    for i, one in ipairs(run.members) do
        member.companions[i] = one.role
        players[i] = { guid = one.role.guid, playername = one.role.charname, level = one.role.level }
        if run.real.roomtype == SHOP then shops[i] = secretShop(run, one) end
        if one.opened then opened[#opened + 1] = one.role.guid end
    end
    for _, place in ipairs(inOrder(run.randoms)) do randoms[#randoms + 1] = { originId = place, realId = run.randoms[place] } end
    for i, id in ipairs(run.curses) do curses[i] = { id = id } end
    member.loaded, member.leader = false, run.members[1].role
    local fighter = run.fight and run.fight.players[member.role.guid]
    if fighter and isHere(member) then fighter.away, fighter.loaded = false, false end
    tell(member, 'RCStartSecretAreaRoomRET', {
        mapid = run.map, originsecretroomid = run.room.id, secretroomid = run.real.id, secretroomsteps = run.steps, battleinit = stage(run),
        eventid = member.event, expeditionid = run.expedition, shopinfo = shops, roomguid = run.guid, room_server_id = SERVER, cursehalidomlist = curses,
        battlePlayers = players, playerhalidombox = halidomBoxes(run), leaderPlayerGuid = run.members[1].role.guid, passiveSkillList = run.skills,
        oncePassiveSkillList = run.onceSkills, allHeroHp = wounds(run), team_detail = team, heroBless = blessings,
        randomRooms = randoms, openBoxPlayer = opened,
    })
end

-- By the players whom the member knows from the room's beginning. Who has gone home since keeps nobody waiting.
local function readyList(run, member)
    local list = {}
    for i, role in ipairs(member.companions) do list[i] = role.secretRun ~= run or memberOf(role).done or false end
    return list
end

-- The player has nothing more to do here.
function readyInRoom(run, member)
    if member.done then return end
    member.done, member.finds = true, nil
    for _, one in ipairs(run.members) do tell(one, 'RCSecretAreaLogicReadyRET', { playerready = readyList(run, one) }) end
end

function on.GameMessage_CRSecretAreaLogicReady(player)
    local role = roleAt(player)
    local member = role and memberOf(role)
    if not member or role.secretRun.phase ~= 'play' then return end
    -- Fights aren't left by saying so, only what they have brought.
    if role.secretRun.fight and not role.secretRun.fight.over then return end
    readyInRoom(role.secretRun, member)
end

local fought

local function openRoom(run, place)
    if run.room then run.steps[#run.steps + 1] = run.room.id end
    run.room, run.real, run.phase, run.left, run.fight, run.expedition, run.farewell = place, realOf(run, place), 'load', PLAY, nil, 0, nil
    run.loading = 0
    local kind = run.real.roomtype
    local event = kind == EVENT and oneOf(run.real) or 0
    if kind == EXPEDITION then run.expedition = oneOf(run.real) end
    for _, member in ipairs(run.members) do
        member.done, member.event, member.offer, member.finds, member.shop, member.opened, member.found, member.fought = false, event, nil, nil, nil, nil, nil, false
    end
    if FIGHTS[kind] then
        startRoom(battleFields(run, { level = levelRow(run), finished = function(role, victory, _, battle) fought(run, role, victory, battle) end }))
        run.fight = run.members[1].role.room.battle
    end
    for _, member in ipairs(run.members) do sendRoom(run, member) end
end

local function roadsFrom(run)
    local roads = {}
    for _, row in ipairs(data.SecretareaMapInfoList.rows) do
        for _, before in each(row.lockroom) do
            if before == run.room.id then roads[#roads + 1] = row.id end
        end
    end
    return roads
end

-- Whoever knows another leader than there is now hears of the room again, and comes to its roads from there.
local function openRoads(run)
    run.phase, run.left = 'road', ROAD
    for _, member in ipairs(run.members) do
        if member.leader ~= run.members[1].role then sendRoom(run, member)
        else tell(member, 'RCStartSelectRoadRET', { countdown = ROAD, roads = roadsFrom(run) }) end
    end
end

-- What a player sees who has loaded the room: it begins, or it goes on where it stands.
local function showRoom(run, member)
    tell(member, 'RCStartSecretAreaLogicRET', { countdown = (FIGHTS[run.real.roomtype] or run.phase == 'road') and 0 or math.ceil(run.left) })
    if run.fight and not run.fight.over then run.fight:Message(member.role.guid, BattleMsgDefine.GameBattle_Start) end
    if run.phase == 'road' then tell(member, 'RCStartSelectRoadRET', { countdown = math.ceil(run.left), roads = roadsFrom(run) }) end
    -- Whose blessing is given already has nothing more to do, though he may not have heard of it.
    if member.finds and member.offer then tell(member, 'RCSecretAreaStartItemRET', member.finds) elseif member.finds then readyInRoom(run, member) end
end

function enterRun(role)
    local run, member = role.secretRun, memberOf(role)
    member.here = true
    sendRoom(run, member)
end

-- The room begins when all who are there have loaded it, or have had the time to.
local function begin(run)
    for _, member in ipairs(run.members) do
        if isHere(member) and not member.loaded and run.loading < LOADING then return end
    end
    run.phase, run.left = 'play', PLAY
    for _, member in ipairs(run.members) do
        if member.loaded or not isHere(member) then showRoom(run, member) end
    end
end

function runLoaded(role)
    local run, member = role.secretRun, memberOf(role)
    member.loaded, member.here = true, true  -- whoever has loaded the room is there, even over a new line
    if run.phase == 'load' then return begin(run) end
    showRoom(run, member)
    tell(member, 'RCSecretAreaLogicReadyRET', { playerready = readyList(run, member) })
end

-- ---------------------------------------------------------------------------------------------- ways end

local function dismiss(run, role)
    for i, member in ipairs(run.members) do
        if member.role == role then table.remove(run.members, i) break end
    end
    role.secretRun = nil
    healAll(role, 'secretHp')
    for _, hero in pairs(role.heroes) do hero.exploring = nil end
    run.over(role)
    if #run.members == 0 then runs[run.guid] = nil end
end

-- After a fight: its wounds stay, and so does what wasn't used up. Without a victory, or with the lord's end, the way is over.
function fought(run, role, victory, battle)
    local member = memberOf(role)
    if not member or role.secretRun ~= run or battle ~= run.fight or member.fought then return end
    member.fought = true
    keepWounds(role, 'secretHp', battle)
    member.items = {}
    for slot, item in ipairs(battle.players[role.guid].items) do member.items[slot] = math.max(0, item) end
    run.onceSkills = {}
    local kind, secret = run.real.roomtype, secretOf(role)
    local ends = not victory or kind == LORD
    push(role, function()
        local season = data.SecretareaInfoList.rows[1]
        local box = season['level_' .. run.level .. '_' .. (victory and FIGHTS[kind] or 'fail') .. '_reward']
        local rewards = gainAll(role, contents(box))
        if ends and victory and not run.racing then secret.difficulty = math.max(secret.difficulty, run.level) end
        local team, heroes = member.team, {}
        if ends then dismiss(run, role) end
        for _, guid in ipairs(inOrder(role.heroes)) do
            if ends or woundsOf(role, 'secretHp')[guid] then heroes[#heroes + 1] = heroRecord(role, role.heroes[guid]) end
        end
        tellAfter('GameMessage_GCSecretAreaFightResultRET', {
            result = 0, rewards = { normal = rewards }, secretarearoomtype = kind, succeed = victory and 0 or 1, racing = run.racing, difficulty = secret.difficulty,
            heroattrinfo = { heroes = heroes }, team_detail = teamDetail(role, team),
        })
    end)
    if ends then return end
    member.finds = secretFinds(run, member)
    if member.finds then tell(member, 'RCSecretAreaStartItemRET', member.finds) else readyInRoom(run, member) end
end

-- Who gives up is healed and goes home; the others go on.
function leaveRun(role, request)
    local run, member = role.secretRun, memberOf(role)
    if request.roomguid ~= 0 and request.roomguid ~= run.guid then return end
    if run.fight then run.fight:Leave(role.guid) end
    if not request.isActiveQuit then
        member.here = false
        return
    end
    local room = role.room
    if room then room.players[role.guid], role.room = nil, nil end
    dismiss(run, role)
    if run.phase == 'road' and not run.next and #run.members > 0 then openRoads(run) end
end

function advanceRuns(seconds)
    for _, run in ipairs(inOrder(runs, true)) do
        local present, done = false, true
        for _, member in ipairs(run.members) do
            present = present or isHere(member)
            done = done and (member.done or not isHere(member))
        end
        run.empty = present and 0 or run.empty + seconds
        if run.empty > PATIENCE then
            for _, member in ipairs({ table.unpack(run.members) }) do leaveRun(member.role, { roomguid = 0, isActiveQuit = true }) end
        elseif present and run.phase == 'load' then
            run.loading = run.loading + seconds
            begin(run)
        elseif present then
            -- Who wasn't there when it ended hears of it when he is back.
            for _, member in ipairs(run.fight and run.fight.over and { table.unpack(run.members) } or {}) do
                fought(run, member.role, run.fight.winner == 1, run.fight)
            end
            local fights = run.fight and not run.fight.over
            if not fights then run.left = run.left - seconds end
            if run.phase == 'road' and run.next then
                run.farewell = run.farewell - seconds
                if run.farewell <= 0 then
                    local place = run.next
                    run.next = nil
                    openRoom(run, data.SecretareaMapInfoList[place])
                end
            elseif run.phase == 'road' and (run.left <= 0 or run.left < ROAD - AWAY and not isHere(run.members[1])) then
                run.next, run.farewell = roadsFrom(run)[1], 0
            elseif run.phase == 'play' and not fights and (done or run.left <= 0) then
                run.farewell = (run.farewell or (run.real.roomtype == START and 0 or FAREWELL)) - seconds
                if run.farewell <= 0 and #run.members > 0 then openRoads(run) end
            end
        end
    end
end

answer('CRSelectRoad', function(role, request)
    local run = secretRun(role)
    need(run.phase == 'road' and run.members[1].role == role and not run.next, codes.closed)
    local leads = false
    for _, road in ipairs(roadsFrom(run)) do leads = leads or road == request.select end
    need(leads, codes.unknown)
    run.next, run.farewell = request.select, FAREWELL / 2
    for _, member in ipairs(run.members) do
        if member.role ~= role then tell(member, 'RCSelectRoadRET', { select = request.select }) end
    end
    return { select = request.select }
end)

-- ---------------------------------------------------------------------------------------------- fires and chests

-- Others go on from the player's own places. Who has fallen or is out for a favour can't stand in; who was there already may stay.
answer('CRSecretAreaChangeHero', function(role)
    local run, member = secretRun(role, REST)
    need(not member.done and role.nextTeam, codes.closed)
    local team, number = fightingTeam(role, true), run.members[1] == member and 1 or 2
    local before = {}
    for _, guid in ipairs(member.team.heroes) do before[guid] = true end
    for place, guid in ipairs(team.heroes) do
        local unit = role.leaders[guid] or role.beasts[guid] or role.heroes[guid]
        local mine = #run.members == 1 or place <= 2 and number == 1 or place > 2 and (place - 3) // 2 == number - 1
        need(not unit or before[guid] or canStand(unit, 'secretHp') and unit.exploring ~= 1, codes.inUse)
        team.heroes[place] = mine and guid or 0
    end
    member.team = team
    local reply = { heros = setUpBattle(battleFields(run, { quiet = true })):Records(), playerguid = role.guid }
    for _, other in ipairs(run.members) do
        if other ~= member then tell(other, 'RCSecretAreaChangeHeroRET', reply) end
    end
    readyInRoom(run, member)
    return reply
end)

answer('CRSecretAreaOpenBox', function(role)
    local run, member = secretRun(role, BOX)
    local box = data.SecretareaRoomContentList[run.real.contentid].content_params_1
    if member.opened then return { dropboxid = box, rewards = { normal = gain(role, 0, 0) } } end
    member.opened = true
    local rewards = gain(role, drawn(contents(box))[1], 1)
    member.found = rewards.items[1].equip.guid
    return { dropboxid = box, rewards = { normal = rewards } }
end)

answer('CRSecretAreaConfirmEquip', function(role, request)
    local run, member = secretRun(role, BOX)
    local piece = request.equipguid ~= 0 and request.equipguid == member.found and role.equips[member.found]
    if piece and request.sellitem and not member.done then
        local row = costRow(piece)
        if row then gain(role, row.sellid, row.sellnum) end
        role.equips[piece.guid] = nil
    end
    readyInRoom(run, member)
    return { sellitem = request.sellitem, equipguid = request.equipguid }
end)

-- ---------------------------------------------------------------------------------------------- ways begin

local function canGo(role, team)
    local heroes = 0
    for place = 3, 6 do heroes = heroes + (team.heroes[place] ~= 0 and 1 or 0) end
    need(heroes > 0, codes.unknown)
end

-- The higher the level, the more of the season's curses count.
local function cursesAt(level)
    local curses = secretCurses()
    for class = 3, 1, -1 do
        if level >= constant('secretarea_class_' .. class) then return curses end
        table.remove(curses)
    end
    return {}
end

local function sail(fields)
    local run = { guid = fields.guid, level = fields.row.difficulty, racing = fields.row.israce == 1, members = {}, steps = {}, skills = {}, onceSkills = {}, randoms = {}, empty = 0,
        over = fields.over or function() end }
    run.map = secretMaps()[run.level]
    run.curses = cursesAt(run.level)
    for i, role in ipairs(fields.players) do
        run.members[i] = { role = role, team = fields.teams[i], items = {}, blessings = {}, here = false }
        role.secretRun = run
        healAll(role, 'secretHp')
    end
    runs[run.guid] = run
    local rooms = {}
    for _, row in ipairs(data.SecretareaMapInfoList.rows) do
        if row.mapid == run.map then
            rooms[row.positionid] = row
            if row.roomtype == HIDDEN then realOf(run, row) end  -- what it is stands already
        end
    end
    openRoom(run, rooms[1])
    return run
end

-- A level follows the one before; the race asks for the same level.
function maySail(role, row)
    local won, opening = secretOf(role).difficulty, tables.InstanceUnlockData.InstanceUnlockList[row.limitid]
    return pcall(checkOpening, role, row.limitid) and (not opening or isScheduled(opening)) and (row.instanceid == LEVELS and won + 1 or won) >= row.difficulty
end

local function payFor(role, stamina)
    payAside(role, { { STAMINA, stamina } })
    role.secretareatimes = role.secretareatimes - 1
    changed.attr.secretareatimes = true
end

answer('CGEnterSecretArea', function(role, request)
    need(not role.secretRun, codes.fighting)  -- a way is too long to be given up by a tap
    local team = teamForFight(role)
    local row = need(find(tables.TeamData.TeamRoomList, { instanceid = LEVELS, difficulty = request.difficulty }), codes.unknown)
    need(maySail(role, row), codes.closed)
    need(role.secretareatimes > 0, codes.limit)
    canGo(role, team)
    payFor(role, constant('secretarea_physical'))
    local run = sail { guid = newGuid(), row = row, players = { role }, teams = { team } }
    return { mapid = run.map, difficulty = run.level, racing = run.racing, roomguid = run.guid, room_server_id = SERVER }
end)

-- A team that has gathered chooses its heroes first.
function sailTogether(leader, row, players, over)
    local guid, server, list = nil, nil, {}
    for i, one in ipairs(players) do list[i] = { guid = one.guid, playername = one.charname, level = one.level } end
    local function invite()
        tellAfter('GameMessage_GCEnterMultiSecretAreaRET', {
            result = 0, racing = row.israce == 1, mapid = secretMaps()[row.difficulty], difficulty = row.difficulty, battlePlayers = list, roomguid = guid, room_server_id = server })
    end
    guid, server = chooseHeroes { type = SECRET_BATTLE, players = players, seconds = 90, battle = { again = invite, begin = function(fields)
        fields.row, fields.over = row, over
        sail(fields)
    end } }
    for _, one in ipairs(players) do
        local function enter()
            payFor(one, row.physical)
            invite()
        end
        if one == leader then enter() else push(one, enter) end
    end
end
