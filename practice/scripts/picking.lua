-- Before some battles the players choose their heroes at the room server, and see what the others choose.
--     chooseHeroes { type = 3, players = { role, ... }, seconds = 60, battle = { level = row, finished = ... } }
-- gives the room's guid and its server's number. All fight in one team, whose leader is the first player; with `versus` each has a team of
-- his own, and both are shown before it begins. `battle` is what startRoom gets then; with `battle.begin` something else begins.
-- `settings.choosing` gives everybody other seconds.
local SERVER = 1
local SHOWN = 3  -- seconds in which two teams are shown to each other
local EMPTY = { config_id = 0 }

local choices = {}  -- by guid

-- The places of a team that a player fills: 1 the leader, 2 the god beast, then the heroes.
local function owns(choice, number, place)
    local count = #choice.players
    if choice.versus or count == 1 then return true end
    if place <= 2 then return number == 1 end
    if count == 2 then return (place - 3) // 2 == number - 1 end
    return place - 2 == number
end

local function numberOf(choice, role)
    for i, player in ipairs(choice.players) do
        if player == role then return i end
    end
end

local function unit(role, place, guid)
    if place == 1 then return role.leaders[guid] and leaderRecord(role, role.leaders[guid]) end
    if place == 2 then return role.beasts[guid] and beastRecord(role, role.beasts[guid]) end
    return role.heroes[guid] and heroRecord(role, role.heroes[guid])
end

-- The team as it stands, with all units whole. In one team everybody adds his own.
local function detail(choice, who)
    local team = { tag = 1, heroes = { EMPTY, EMPTY, EMPTY, EMPTY } }
    for _, role in ipairs(choice.versus and { who } or choice.players) do
        for place, guid in ipairs(choice.picks[role.guid]) do
            local record = guid ~= 0 and unit(role, place, guid)
            if record and place == 1 then team.leader = record
            elseif record and place == 2 then team.godbeast = record
            elseif record then team.heroes[place - 2] = record end
        end
    end
    return team
end

local function state(choice)
    local ready, guids = {}, {}
    for i, role in ipairs(choice.players) do ready[i], guids[i] = choice.ready[role.guid] or false, role.guid end
    return ready, guids, math.max(0, math.ceil(choice.left))
end

local function tell(choice)
    if choice.shown then return end
    local ready, guids, left = state(choice)
    local together = not choice.versus and detail(choice)
    for _, role in ipairs(choice.players) do
        if choice.here[role.guid] and role.player and role.player.open then
            role.player:send('GameMessage_RCUpdateSelectHeroInfoRET', {
                result = 0, team_detail = together or detail(choice, role), readyStatus = ready, playerguids = guids, remainSecs = left,
            })
        end
    end
end

local function put(choice, role, place, guid)
    local picks = choice.picks[role.guid]
    if place < 1 or place > 6 or not owns(choice, numberOf(choice, role), place) or guid ~= 0 and not unit(role, place, guid) then return end
    for i, other in ipairs(picks) do
        if other == guid then picks[i] = 0 end
    end
    picks[place] = guid
end

-- Who hasn't chosen anybody comes with those whom he usually takes.
local function complete(choice, role)
    local number, picks, usual = numberOf(choice, role), choice.picks[role.guid], fightingTeam(role).heroes
    if owns(choice, number, 1) and picks[1] == 0 then picks[1] = mainLeader(role).guid end
    for place = 3, 6 do
        if picks[place] ~= 0 then return end
    end
    local free = 3
    for place = 3, 6 do
        while free <= 6 and not owns(choice, number, free) do free = free + 1 end
        if usual[place] ~= 0 and free <= 6 then
            put(choice, role, free, usual[place])
            free = free + 1
        end
    end
end

-- Whoever only keeps the others company lends his heroes: the first player leads them.
local function bringCompany(fields)
    local players, teams = fields.players, fields.teams
    fields.players, fields.teams, fields.guests = {}, {}, {}
    for i, role in ipairs(players) do
        if role.companion then
            for place, guid in ipairs(teams[i].heroes) do
                if guid ~= 0 then table.insert(fields.guests, { friend = role, guid = guid, pos = place }) end
            end
        else
            table.insert(fields.players, role)
            table.insert(fields.teams, teams[i])
        end
    end
end

local function begin(choice)
    choices[choice.guid] = nil
    local fields, teams = choice.battle, {}
    for i, role in ipairs(choice.players) do
        complete(choice, role)
        teams[i] = { tag = 0, name = '', heroes = choice.picks[role.guid] }
        if role.choice == choice then role.choice = nil end
    end
    fields.guid, fields.type, fields.players, fields.teams = choice.guid, choice.type, choice.players, teams
    bringCompany(fields)
    if choice.players[2] and choice.players[2].standsIn then  -- the battle leads him
        fields.players, fields.teams, fields.rival = { choice.players[1] }, { teams[1] }, { choice.players[2], teams[2] }
    end
    local elsewhere = {}  -- who has given it up may fight another one by now
    for _, role in ipairs(choice.players) do elsewhere[role.guid] = choice.gone[role.guid] and role.room end
    if fields.begin then fields.begin(fields) else startRoom(fields) end
    for _, role in ipairs(choice.players) do
        if choice.here[role.guid] and role.player and role.player.open then enterBattle(role) end
        if choice.gone[role.guid] then
            leaveRoom(role, { roomguid = 0, isActiveQuit = true })
            role.room = elsewhere[role.guid] or role.room
        end
    end
end

-- Two teams that didn't know each other are shown first.
local function close(choice)
    if not choice.versus then return begin(choice) end
    choice.shown, choice.left = true, SHOWN
    local list = {}
    for i, role in ipairs(choice.players) do
        complete(choice, role)
        list[i] = fighter(role, detail(choice, role))
    end
    for _, role in ipairs(choice.players) do
        if role.player and role.player.open then role.player:send('GameMessage_RCPVPShowHeroRET', { result = 0, playerlist = list }) end
    end
end

-- A player as others see him before a battle.
function fighter(role, team)
    return {
        guid = role.guid, worldid = 1, level = role.level, portrait = role.portrait, portraitframe = role.portraitframe, playername = role.charname,
        team_detail = team, mainleaderheroid = mainLeader(role).config_id,
    }
end

function chooseHeroes(fields)
    local choice = { guid = newGuid(), type = fields.type, players = fields.players, versus = fields.versus, battle = fields.battle,
        left = settings.choosing or fields.seconds or 60, told = 0, picks = {}, ready = {}, here = {}, gone = {} }
    for _, role in ipairs(choice.players) do
        choice.picks[role.guid] = role.standsIn and { table.unpack(fightingTeam(role).heroes) } or { 0, 0, 0, 0, 0, 0 }
        choice.ready[role.guid] = role.standsIn or role.companion
        role.choice = choice
    end
    for _, role in ipairs(choice.players) do
        if role.companion then complete(choice, role) end
    end
    choices[choice.guid] = choice
    return choice.guid, SERVER
end

-- Time passes here as in the battles.
function advanceChoices(seconds)
    for _, choice in ipairs(inOrder(choices, true)) do
        choice.left, choice.told = choice.left - seconds, choice.told + seconds
        for _, role in ipairs(choice.players) do
            if not role.player or not role.player.open then choice.here[role.guid] = nil end
        end
        if choice.left <= 0 then
            if choice.shown then begin(choice) else close(choice) end
        elseif choice.told >= 1 then
            choice.told = 0
            tell(choice)
        end
    end
end

-- ---------------------------------------------------------------------------------------------- what players send

function enterChoice(role)
    role.choice.here[role.guid] = true
    tell(role.choice)
end

-- Somebody comes back, and his client knows nothing any more.
function returnToChoice(role)
    local choice = role.choice
    if choice.battle.again then return choice.battle.again() end
    local fields = { result = 0, roomGuid = choice.guid, roomServerId = SERVER, roomType = choice.type }
    if choice.versus then
        fields.pvpplayers = {}
        for i, one in ipairs(choice.players) do fields.pvpplayers[i] = { teamside = i - 1, battlePlayers = { fighter(one) } } end
    else
        local ready, guids, left = state(choice)
        fields.pVEInstanceMsg = { teamDetail = detail(choice), readyStatus = ready, playerguids = guids, remainSecs = left }
    end
    tellAfter('GameMessage_GCReEnterSelectHeroRET', fields)
end

-- The others fight all the same, and nobody waits where there are none, or none that is still connected. A duel is lost when it begins.
function giveUpChoice(role)
    local choice = role.choice
    choice.gone[role.guid], choice.ready[role.guid], choice.here[role.guid] = true, true, nil
    for _, other in ipairs(choice.players) do
        if not choice.gone[other.guid] and isOnline(other) and not other.companion and not other.standsIn then return end
    end
    choice.left = 0
end

function on.GameMessage_CRSelectBattleHero(player, request)
    local role = roleAt(player)
    local choice = role and role.choice
    if not choice or choice.shown or request.roomGuid ~= choice.guid or choice.ready[role.guid] then return end
    if request.isteamrefresh then
        for i = 0, math.min(#request.heroesguid, #request.poslist) - 1 do put(choice, role, request.poslist[i] + 1, request.heroesguid[i]) end
    elseif request.team_info then
        for i = 0, math.min(#request.team_info.heroes, 6) - 1 do put(choice, role, i + 1, request.team_info.heroes[i]) end
    else
        put(choice, role, request.heroPos + 1, request.heroGuid)
    end
    tell(choice)
end

local function chosen(picks)
    for _, guid in ipairs(picks) do
        if guid ~= 0 then return true end
    end
end

-- The leader is ready last: he begins the fight.
function on.GameMessage_CRSelectBattleHeroReady(player)
    local role = roleAt(player)
    local choice = role and role.choice
    local waits = not choice or choice.shown or not chosen(choice.picks[role.guid])
    local all = true
    for _, other in ipairs(choice and choice.players or {}) do all = all and (other == role or choice.ready[other.guid] or false) end
    if choice and not choice.versus and role == choice.players[1] and not all then waits = true end
    player:send('GameMessage_RCSelectBattleHeroReadyRET', { result = waits and codes.notReady or 0 })
    if waits then return end
    choice.ready[role.guid] = true
    tell(choice)
    if all then close(choice) end
end

function on.GameMessage_CRCancelSelectHeroReady(player)
    local role = roleAt(player)
    local choice = role and role.choice
    player:send('GameMessage_RCCancelSelectHeroReadyRET', { result = choice and not choice.shown and 0 or codes.closed })
    if not choice or choice.shown then return end
    choice.ready[role.guid] = false
    tell(choice)
end
