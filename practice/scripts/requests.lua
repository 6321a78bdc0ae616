-- How requests are answered. Each family of requests has its own file and writes
--     answer('CGHeroAwake', function(role, request) ... return { hero = record(role, hero) } end)
-- `need(condition, codes.X)` and `refuse(codes.X)` end it with an error text; they come before anything changes.
-- What else changed is only marked (`changed.attr.gold = true`), and goes out around the reply, in the order the client counts on.

codes = {
    failed = 1, busy = 7, money = 1001, nameTaken = 1002, material = 1003, stamina = 1004, unknown = 1005, inUse = 1006, limit = 1007,
    bagFull = 1008, tooLow = 1009, taken = 1010, closed = 1011, wrongMaterial = 1012, memberNotReady = 1013, memberPoor = 1014, memberTooLow = 1015, notReady = 1016, before = 1017,
    fighting = 1018, inTeam = 1019,
    roomGone = 3545, goodsChanged = 4602, noGuild = 2114,
}

-- Who speaks on this connection; none before the entry.
function roleAt(player)
    local role = player.account and player.account.role
    if role then role.player = player end
    return role
end

-- Another player, if he is there.
function online(guid)
    for _, player in ipairs(connections()) do
        local role = player.account and player.account.role
        if role and role.guid == guid and role.player == player then return role end
    end
end

local refusal = {}
function refuse(code) error(setmetatable({ code = code }, refusal)) end
function need(met, code)
    if not met then refuse(code) end
    return met
end

-- Refuses with the level that is missing. Battles of the story also say how one gets there.
function needLevel(role, level, ofStory) need(role.level >= level, (ofStory and 1200 or 1100) + level) end

-- How often something shall be done: a sensible number, whatever the client says.
function times(number) return need(number >= 1 and number <= 9999 and number, codes.wrongMaterial) end

local function nothing()
    return { attr = {}, items = {}, missions = {}, boxes = {} }
end
changed = nothing()
-- For whoever gets everything anew.
function forgetChanges() changed = nothing() end

local names = {}  -- of messages, by their numbers
for name, id in pairs(GameMessageDefine) do
    if name:find('^GameMessage_') then names[id] = name end
end

local function send(role, message, fields)
    if role.player and role.player.open then role.player:send(message, fields) end
end

-- First what screens read when the reply comes, then the reply, then what it brought along.
local function tell(role, reply, fields)
    weighMissions(role)
    local after = changed
    changed = nothing()
    if next(after.attr) then
        local attr = {}
        for field in pairs(after.attr) do attr[field] = role[field] end
        send(role, 'GameMessage_GCAttrRefresh', { attr = attr })
    end
    if next(after.items) then send(role, 'GameMessage_GCBuyStaminaRET', { result = 0, items = totals(role, after.items) }) end
    if after.groups then send(role, 'GameMessage_GCFectchHeroCollectionRET', { result = 0, heroGroupId = inOrder(role.groups) }) end
    if after.portrait then send(role, 'GameMessage_GCSyncSummonerFrameRET', { result = 0, portrait = after.portrait }) end
    if after.starBoxes then send(role, 'GameMessage_GCChapterBoxInfoPushRET', { boxes = after.starBoxes }) end
    if reply then send(role, reply, fields) end
    for _, one in ipairs(after.told or {}) do send(role, one[1], one[2]) end
    for _, mail in ipairs(after.mails or {}) do send(role, 'GameMessage_GCRecvMail', { result = 0, mailinfo = mail }) end
    for _, mail in ipairs(after.gone or {}) do send(role, 'GameMessage_GCDelMailRET', { result = 0, mailguid = mail }) end
    if after.leaders then send(role, 'GameMessage_GCUnlockLeaderRET', { result = 0, leaders = leaderRecords(role) }) end
    if next(after.missions) then send(role, 'GameMessage_GCPushMissionDataRET', { missionInfo = inOrder(after.missions, true) }) end
    if next(after.boxes) then
        send(role, 'GameMessage_GCActiveBoxInfoPush', { token_3 = role.token_3, boxes = inOrder(after.boxes, true) })
    end
end

-- A message that follows the reply, or stands in its place in a push.
function tellAfter(message, fields)
    changed.told = changed.told or {}
    table.insert(changed.told, { message, fields })
end

-- For changes that no request asked for: push(role, function() gain(role, 15000000, 500) end)
function push(role, work)
    local outer = changed  -- of a request that is being answered meanwhile
    changed = nothing()
    local result = work()
    tell(role)
    changed = outer
    return result
end

function answer(name, work)
    local question = 'GameMessage_' .. name
    local reply = names[GameMessageDefine[question] + 1]
    on[question] = function(player, request)
        local role = roleAt(player)
        if not role then return end
        if settings.failing == reply or settings.failing == 'all' then return player:send(reply, { result = codes.busy }) end
        -- What time has brought is told in any case, also when the request is refused.
        push(role, function() passDay(role) recover(role) end)
        changed = nothing()
        local fine, fields = pcall(work, role, request)
        if fine then
            if fields then fields.result = fields.result or 0 end
            return tell(role, fields and reply, fields)
        end
        changed = nothing()
        local refused = getmetatable(fields) == refusal
        player:send(reply, { result = refused and fields.code or codes.failed })
        if not refused then error(question .. ': ' .. tostring(fields), 0) end
    end
end

-- The keys of a set, or its values, in the order of the keys.
function inOrder(map, values)
    local keys = {}
    for key in pairs(map) do keys[#keys + 1] = key end
    table.sort(keys)
    if values then
        for i, key in ipairs(keys) do keys[i] = map[key] end
    end
    return keys
end

-- Time, with what a test let pass. The game's days change at five in the morning of UTC+8, as the client counts down to it;
-- those of the calendar at midnight.
local passed = 0
function now() return os.time() + passed end
function calendarDay() return (now() + 8 * 3600) // 86400 end
function today() return (now() + 3 * 3600) // 86400 end
function tomorrow() return (today() + 1) * 86400 - 3 * 3600 end
function pass(seconds)
    passed = passed + seconds
    for _, player in ipairs(connections()) do
        local role = player.account and player.account.role
        if role then push(role, function() role.timestamp = now() changed.attr.timestamp = true end) end
    end
    beginCardDay()
end

function newGuid()
    lastGuid = lastGuid + 1
    return lastGuid
end
