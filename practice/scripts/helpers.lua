-- For tests and for whoever plays server: server.Run("give('mira', 15000000, 500)"). Players are named by account or role.
function roleOf(name)
    if type(name) == 'table' then return name end
    for account, one in pairs(accounts) do
        if one.role and (account == name or one.role.charname == name) then return complete(one.role) end
    end
    error('nobody is called ' .. tostring(name))
end

-- An account with a role, for a test that begins after all that: newcomer('mira', { level = 8 }). The password is "lantern".
function newcomer(name, role)
    role = role or {}
    role.guid, role.charname = newGuid(), name:sub(1, 1):upper() .. name:sub(2)
    accounts[name] = { name = name, password = 'lantern', guid = newGuid(), roles = {}, recent = { 1 }, level = 0, role = role }
    return complete(role).guid
end

-- Everything again, for a client that is already in the city.
function resend(name)
    local role = roleOf(name)
    if role.player and role.player.open then role.player:send('GameMessage_GCPlayerInfoRET', everything(role)) end
end

-- Items of any kind, equipment, heroes by their cards.
function give(name, id, number)
    local role = roleOf(name)
    push(role, function()
        gain(role, id, number or 1)
        if not currencies[id] then changed.items[id] = true end
    end)
    local kind = kindOf(id)
    if kind >= 40 and kind <= 63 then resend(role) end
end

function hero(name, id, star, level)
    local role = roleOf(name)
    local made = push(role, function() return newHero(role, id, star, level) end)
    resend(role)
    return made.guid
end

function setLevel(name, level)
    local role = roleOf(name)
    push(role, function()
        role.level, role.exp = level, 0
        changed.attr.level, changed.attr.exp, changed.leaders = true, true, true
        unlockLeaders(role)
        levelReached(role)
    end)
end

function mail(name, fields)
    local role = roleOf(name)
    return push(role, function() return addMail(role, fields) end).guid
end

-- Every level won with all stars, the whole story read.
function unlockAll(name)
    local role = roleOf(name)
    for _, row in ipairs(tables.LevelData.levelInfoList.rows) do
        role.levels[row.id] = { config_id = row.id, scene_state = 2, finish_mod = 3, star = 3, box_state = row.passbox ~= 0 and 1 or 0 }
    end
    for _, row in ipairs(tables.LevelData.storyList.rows) do role.checkpoint = math.max(role.checkpoint, row.id) end
    role.newbiecomplete = allLessons()
    setLevel(role, math.max(role.level, #tables.LeaderMainData.LeaderExpList.rows))
    push(role, function() changed.attr.checkpoint = true end)
end

-- A role that sees everything and can pay for it, with an account if there is none.
function veteran(name)
    if type(name) == 'string' and not accounts[name] then newcomer(name) end
    local role = roleOf(name)
    unlockAll(role)
    role.mainteam = 1  -- whoever has come so far has fought
    push(role, function()
        for id in pairs(currencies) do
            if id ~= 11000000 then gain(role, id, id == STAMINA and 200 or 1000000) end
        end
        for _, row in ipairs(tables.MaterialData.materiallist.rows) do gain(role, row.id, 200) end
        role.herobag_extendtimes, role.equipbag_extendtimes = 3, 3
        for _, row in ipairs(tables.EquipData.equipCardList.rows) do
            if row.star == 3 and row.quality == 3 or row.star == 5 and row.quality == 4 then gain(role, row.id, 1) end
        end
        local beasts = {}
        for _, beast in pairs(role.beasts) do beasts[beast.config_id] = true end
        for _, row in ipairs(tables.HeroData.heroMainlist.rows) do
            if row.heroType == 2 then newHero(role, row.id, 3, 10) end
            if row.heroType == 3 and not beasts[row.id] then newBeast(role, row.id, 5) end
        end
        forgetChanges()
    end)
    resend(role)
    return role.guid
end

-- Everybody learns of it.
function everybody(message, fields)
    for _, player in ipairs(connections()) do player:send(message, fields) end
end

-- Somebody has beaten the player's defence in the arena.
function attack(name)
    local role = roleOf(name)
    local attacker = standIn(math.max(1, role.level - 2), arenaOf(role).score)
    return attacked(role, attacker, attacker.teams[5], true)
end
