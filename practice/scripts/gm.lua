-- Orders of game masters: a word and numbers, as "additem:15000000:500". Only accounts with a level give them; orders that the sample game has no
-- use for are refused.
local lists = {
    'MaterialData.materiallist', 'HeroData.heroCardlist', 'HeroData.heroPiecelist', 'GodbeastData.GodbeastCardList', 'EquipData.equipCardList',
    'HeroFashionData.HeroFashionMainList', 'DropData.dropBoxlist',
}
local function exists(id)
    for _, path in ipairs(lists) do
        local file, list = path:match('(%w+)%.(%w+)')
        if tables[file][list][id] then return true end
    end
    return currencies[id] ~= nil
end

local MANY = 100  -- units and pieces are made one by one
local function item(role, id, number)
    need(exists(id) and number > 0, codes.unknown)
    local kind = kindOf(id)
    local single = kind >= 40 and kind <= 62 and kind ~= 41 and kind ~= 42
    need(not single or number <= MANY, codes.limit)
    gain(role, id, number)
    if not currencies[id] then changed.items[id] = true end
    if single then resend(role) end
end
local function always(id)
    return function(role, number) item(role, id, number) end
end

-- Skill -1 is all of them, level -1 the highest.
local function custom(role, hero, level, exp, star, skill, skillLevel)
    local row = tables.HeroData.heroMainlist[hero.config_id]
    hero.star_level = math.max(1, math.min(star, #tables.HeroData.heroStarlist.rows))
    hero.level, hero.exp = math.max(1, math.min(level, tables.HeroData.heroStarlist[hero.star_level].lvLimit)), math.max(0, exp)
    for i = 1, 4 do
        local catalog = tables.SkillData.skillCatalogList[row['Skill_' .. i]]
        local most = catalog and catalog.maxLevel or 1
        if row['Skill_' .. i] ~= 0 and (skill == -1 or skill == i) then hero.skill_levels[i] = skillLevel == -1 and most or math.max(1, math.min(skillLevel, most)) end
    end
end
local function isHero(id)
    local row = tables.HeroData.heroMainlist[id]
    return row and row.heroType == 2
end

-- Stories read the levels that they know, so those go out anew.
local function pass(role, rows)
    for _, row in ipairs(rows) do
        role.levels[row.id] = role.levels[row.id] or { config_id = row.id, star = 0, box_state = row.passbox ~= 0 and 1 or 0 }
        local record = role.levels[row.id]
        record.scene_state, record.finish_mod, record.star = SceneStateEnum.SCENE_STATE_FINISH, 3, 3
    end
    unlockLeaders(role)
    tellAfter('GameMessage_GCFetchSceneRET', { result = 0, scene_info = inOrder(role.levels, true) })
end
local function allBefore(id)
    local rows, row = {}, need(tables.LevelData.levelInfoList[id], codes.unknown)
    while row do
        table.insert(rows, 1, row)
        row = tables.LevelData.levelInfoList[row.Unlock]
    end
    return rows
end

local function letter(role, id) addMail(role, { mailid = need(tables.MailData.mailList[id], codes.unknown).id }) end

local orders = {
    addmaterial = item, additem = item, addequip = item, addgold = always(GOLD), addstamina = always(STAMINA), addexp = always(11000000),
    refresh = resend, robotinit = veteran, test = function() end, addmail = letter,
}

function orders.addhero(role, id, number)
    need(isHero(id) and number > 0 and number <= MANY, codes.unknown)
    for _ = 1, number do newHero(role, id) end
    resend(role)
end
function orders.myhero(role, id, ...)
    need(isHero(id), codes.unknown)
    local mine
    for _, guid in ipairs(inOrder(role.heroes)) do
        if role.heroes[guid].config_id == id then mine = mine or role.heroes[guid] end
    end
    custom(role, mine or newHero(role, id), ...)
    resend(role)
end
function orders.modifyallhero(role, ...)
    for _, hero in pairs(role.heroes) do custom(role, hero, ...) end
    resend(role)
end
function orders.myallhero(role, awake, skill, skillLevel)
    for _, row in ipairs(tables.HeroData.heroMainlist.rows) do
        if row.heroType == 2 and (row.beforechange ~= 0) == (awake == 1) then custom(role, newHero(role, row.id), 1000, 0, 1000, skill, skillLevel) end
    end
    resend(role)
end
function orders.clearallhero(role)
    for _, guid in ipairs(inOrder(role.heroes)) do
        for _, piece in pairs(role.heroes[guid].worn) do role.equips[piece].equip_hero_guid = 0 end
        role.heroes[guid] = nil
        leaveTeams(role, guid)
    end
    resend(role)
end
function orders.clearequip(role)
    for _, guid in ipairs(inOrder(role.equips)) do
        if role.equips[guid].equip_hero_guid == 0 then role.equips[guid] = nil end
    end
    resend(role)
end
function orders.modifityleadermoney1(role, number)
    role.token_1 = math.max(0, role.token_1 + number)
    changed.attr.token_1 = true
end

function orders.passlevel(role, id) pass(role, { need(tables.LevelData.levelInfoList[id], codes.unknown) }) end
function orders.superpasslevel(role, id) pass(role, allBefore(id)) end
function orders.superallpasslevel(role) pass(role, tables.LevelData.levelInfoList.rows) end
function orders.setcheckpoint(role, point)
    role.checkpoint = 0
    for _, row in ipairs(tables.LevelData.storyList.rows) do
        if row.id <= point then role.checkpoint = math.max(role.checkpoint, row.id) end
    end
    changed.attr.checkpoint = true
end

function orders.sysmail(_, id)
    for _, role in pairs(everyRole()) do push(role, function() letter(role, id) end) end
end
function orders.setpvcscore(role, score) arenaOf(role).score = math.max(0, score) end

answer('CGgmCmd', function(role, request)
    need(role.player.account.level > 0, codes.closed)
    local word, rest = request.cmd:match('^(%w+)(.*)$')
    local numbers = { 0, 0, 0, 0, 0, 0 }
    local i = 0
    for number in (rest or ''):gmatch(':(-?%d+)') do
        i = i + 1
        numbers[i] = math.tointeger(number) or 0
    end
    need(orders[word], codes.unknown)(role, table.unpack(numbers))
    return {}
end)
