-- Heroes: feeding, stars, awakening, pieces, combining, locks, costumes.
local main = function(hero) return tables.HeroData.heroMainlist[hero.config_id] or need(nil, codes.unknown) end

-- A hero is kept as little more than its numbers; what follows from them is added for each record.
function heroRecord(role, hero)
    local suits = suitsOf(role, hero)
    local row = tables.HeroData.heroMainlist[hero.config_id]
    local record = {
        playerguid = role.guid, config_id = hero.config_id, guid = hero.guid, level = hero.level, exp = hero.exp, star_level = hero.star_level,
        skill_levels = hero.skill_levels, faction = row and row.faction, fashion_id = hero.fashion_id, awakeList = hero.awakeList,
        awakeTimes = hero.awakeTimes, islock = hero.islock, SecretAreaExpedition = hero.exploring, attr = heroAttr(role, hero, suits),
        suit_info = suits, equip_armor = {}, equip_accessory = {}, equipList = {}, accessory_talentid = {}, accessory_talentid_awake = {},
    }
    for _, slot in ipairs(inOrder(hero.worn)) do
        local piece = role.equips[hero.worn[slot]]
        local kind = mainRow(piece)
        table.insert(record.equipList, piece)
        table.insert(slot < 20 and record.equip_armor or record.equip_accessory, piece.guid)
        if kind.accessory_talentid ~= 0 and row and (kind.accessory_unlockheroid == 0 or kind.accessory_unlockheroid == row.idgroup) then
            table.insert(record.accessory_talentid, kind.accessory_talentid)
            if row.beforechange ~= 0 then table.insert(record.accessory_talentid_awake, kind.accessory_talentid_awake) end
        end
    end
    return record
end

local function records(role, heroes)
    local list = {}
    for i, hero in ipairs(heroes) do list[i] = heroRecord(role, hero) end
    return list
end

-- What a step of awakening leaves in the hero.
local function addStep(hero, step)
    hero.awakeTimes = hero.awakeTimes + 1
    table.insert(hero.awakeList, { propertytype = step.propertytype, addtype = step.addtype, value = step.value })
end

function newHero(role, id, star, level)
    local row = tables.HeroData.heroMainlist[id]
    local hero = {
        guid = newGuid(), config_id = id, level = level or 1, exp = 0, star_level = star or 1, skill_levels = {}, worn = {},
        fashion_id = row and row.fashionId or 0, awakeList = {}, awakeTimes = 0, islock = 0,
    }
    for i = 1, 4 do hero.skill_levels[i] = row and row['Skill_' .. i] ~= 0 and 1 or 0 end
    local awakened = row and row.beforechange ~= 0 and tables.HeroAwakeDatas.heroAwakeList[id]
    for _, step in each(awakened and awakened.partList) do addStep(hero, tables.HeroAwakeDatas.heroAwakeContentList[step]) end
    role.heroes[hero.guid] = hero
    if hero.fashion_id ~= 0 then role.fashions[hero.fashion_id] = true end
    local group = row and row.idgroup or id // 10
    if not role.groups[group] then
        role.groups[group] = true
        changed.groups = true
        bringPortrait(role, group)
    end
    return hero
end

function heroFromCard(role, card)
    local row = tables.HeroData.heroCardlist[card]
    if not row then return newHero(role, card % 1000000, 1, 1) end
    local hero = newHero(role, row.heroID, math.max(1, row.bornStar), math.max(1, row.bornLv))
    for i = 1, 4 do hero.skill_levels[i] = math.max(hero.skill_levels[i], row['bornLvSkill_' .. i]) end
    return hero
end

local function starRow(star) return tables.HeroData.heroStarlist[star] or need(nil, codes.limit) end

-- A lent hero, a locked one, or one that defends the player in the arena can't be given away.
local function isFree(role, hero)
    if hero.islock == 1 or hero.guid == role.assist_hero or hero.exploring == 1 then return false end
    for _, guid in ipairs(role.teams[5] and role.teams[5].heroes or {}) do
        if guid == hero.guid then return false end
    end
    return true
end

-- The heroes to be consumed: each owned, free, and named once.
local function fodder(role, guids, except)
    local heroes, seen = {}, { [except or 0] = true }
    for i = 0, #guids - 1 do
        local hero = need(role.heroes[guids[i]], codes.unknown)
        need(not seen[hero.guid], codes.wrongMaterial)
        need(isFree(role, hero), codes.inUse)
        seen[hero.guid] = true
        heroes[#heroes + 1] = hero
    end
    need(#heroes > 0, codes.wrongMaterial)
    return heroes
end

-- What taking off their equipment costs; nothing if it is lost with them.
local function strip(role, heroes, option)
    local costs = {}
    if option == OptEquipType.OET_EQUIP_DESTORY then return costs end
    for _, hero in ipairs(heroes) do
        for _, guid in pairs(hero.worn) do
            local row = costRow(role.equips[guid])
            if row then costs[#costs + 1] = { row.dischargecostid, row.dischargecostnum } end
        end
    end
    return costs
end

-- They leave, also from the teams. Gives their last records and the pieces that they wore.
local function consume(role, heroes, option)
    local gone, pieces = records(role, heroes), {}
    for _, hero in ipairs(heroes) do
        for _, guid in ipairs(inOrder(hero.worn, true)) do
            local piece = role.equips[guid]
            piece.equip_hero_guid = 0
            pieces[#pieces + 1] = piece
            if option == OptEquipType.OET_EQUIP_DESTORY then role.equips[guid] = nil end
        end
        role.heroes[hero.guid] = nil
        leaveTeams(role, hero.guid)
    end
    return gone, pieces
end

local function raiseSkill(hero, times)
    local row = main(hero)
    for _ = 1, times do
        local lowest
        for i = 1, 4 do
            local group = row['Skill_' .. i]
            local catalog = tables.SkillData.skillCatalogList[group]
            if group ~= 0 and hero.skill_levels[i] < (catalog and catalog.maxLevel or 1)
                and (not lowest or hero.skill_levels[i] < hero.skill_levels[lowest]) then lowest = i end
        end
        if lowest then hero.skill_levels[lowest] = hero.skill_levels[lowest] + 1 end
    end
end

-- Experience up to the limit of the star. Gives what a battle's result shows.
function feed(hero, exp)
    local change = { heroguid = hero.guid, expold = hero.exp, lvold = hero.level }
    local limit = starRow(hero.star_level).lvLimit
    hero.exp = hero.exp + exp
    while hero.level < limit do
        local row = tables.HeroData.heroExplist[hero.star_level * 1000 + hero.level]
        if not row or row.exp <= 0 or hero.exp < row.exp then break end
        hero.exp = hero.exp - row.exp
        hero.level = hero.level + 1
    end
    if hero.level >= limit then hero.exp = 0 end
    change.expnew, change.lvnew = hero.exp, hero.level
    return change
end

answer('CGHeroLevelUp', function(role, request)
    local hero = need(role.heroes[request.levelupheroid], codes.unknown)
    local eaten = fodder(role, request.feedheroes, hero.guid)
    local option = request.optequiptype
    local exp, skills, costs = 0, 0, strip(role, eaten, option)
    need(main(hero).specialHerotype ~= 2, codes.wrongMaterial)
    for _, other in ipairs(eaten) do
        local row = main(other)
        local column = ({ [3] = 'specialMaterialExp', [4] = 'specialMaterialExpplus' })[row.specialHerotype] or 'MaterialExp'
        local gives = tables.HeroData.heroExplist[other.star_level * 1000 + other.level]
        exp = exp + (gives and gives[column] or 0)
        costs[#costs + 1] = { GOLD, starRow(other.star_level).strengthenSpend }
        if row.specialHerotype == 2 or row.idgroup == main(hero).idgroup then skills = skills + 1 end
    end
    pay(role, costs)
    local gone, pieces = consume(role, eaten, option)
    feed(hero, exp)
    raiseSkill(hero, skills)
    happened(role, 'heroFed', 1)
    return { opthero = heroRecord(role, hero), feedheroes = gone, impactequip = pieces, optequiptype = option }
end)

answer('CGHeroStarUp', function(role, request)
    local hero = need(role.heroes[request.starupheroid], codes.unknown)
    local row = starRow(hero.star_level)
    need(main(hero).specialHerotype < 2, codes.wrongMaterial)
    need(tables.HeroData.heroStarlist[hero.star_level + 1], codes.limit)
    need(hero.level >= row.lvLimit, codes.tooLow)
    local eaten = fodder(role, request.feedheroes, hero.guid)
    need(#eaten == hero.star_level, codes.wrongMaterial)
    for _, other in ipairs(eaten) do need(other.star_level == hero.star_level, codes.wrongMaterial) end
    local costs = strip(role, eaten, request.optequiptype)
    costs[#costs + 1] = { GOLD, row.volvedSpend }
    pay(role, costs)
    local gone, pieces = consume(role, eaten, request.optequiptype)
    hero.star_level = hero.star_level + 1
    happened(role, 'heroStars', 1)
    return { opthero = heroRecord(role, hero), feedheroes = gone, impactequip = pieces, optequiptype = request.optequiptype }
end)

answer('CGHeroPieceCombine', function(role, request)
    local row = need(tables.HeroData.heroPiecelist[request.combineId], codes.unknown)
    need(heroRoom(role) > 0, codes.bagFull)
    local items = pay(role, { { row.id, row.needNum } })
    return { items = items, hero = heroRecord(role, heroFromCard(role, row.heroCardID)) }
end)

answer('CGHeroAwake', function(role, request)
    local hero = need(role.heroes[request.heroguid], codes.unknown)
    local form = main(hero).awakechange
    local plan = need(tables.HeroAwakeDatas.heroAwakeList[form], codes.limit)
    local steps = need(type(plan.partList) == 'table' and plan.partList, codes.limit)
    local step = need(tables.HeroAwakeDatas.heroAwakeContentList[steps[hero.awakeTimes + 1]], codes.limit)
    local costs = { { GOLD, step.gold } }
    for i = 1, 4 do costs[#costs + 1] = { math.max(0, step['awakematerial_' .. i]), step['awakematerialnum_' .. i] } end
    local items = pay(role, costs)
    addStep(hero, step)
    if hero.awakeTimes == #steps then
        hero.config_id = form
        for i = 1, 4 do  -- a new skill begins, a better one goes on at its level
            if main(hero)['Skill_' .. i] ~= 0 then hero.skill_levels[i] = math.max(1, hero.skill_levels[i]) end
        end
        if plan.addskin ~= 0 then  -- it is what the new form looks like
            role.fashions[plan.addskin], hero.fashion_id = true, plan.addskin
        end
        happened(role, 'awakened', 1)
    end
    return { hero = heroRecord(role, hero), items = items }
end)

answer('CGHeroAwakeMaterialSynthesis', function(role, request)
    local row = need(tables.HeroAwakeDatas.heroAwakeMaterialList[request.synthesisid], codes.unknown)
    need(row.compmaterial ~= 0, codes.wrongMaterial)
    local items = pay(role, { { GOLD, row.paynum * times(request.num) }, { row.compmaterial, row.compmaterialNum * request.num } })
    gain(role, row.targetmaterial, row.targetmaterialnum * request.num)
    items[#items + 1] = totals(role, { [row.targetmaterial] = true })[1]
    return { items = items }
end)

answer('CGReqCombineHero', function(role, request)
    local row = need(tables.HeroCombineData.HeroCombineList[request.combineid], codes.unknown)
    local eaten = fodder(role, request.feedheroes)
    local slots = 0
    for i = 1, 4 do
        local id = row['materialhero' .. i .. '_id']
        if id ~= 0 then
            slots = slots + 1
            local hero = need(eaten[slots], codes.wrongMaterial)
            need(hero.config_id == id and hero.star_level >= row['materialhero' .. i .. '_star']
                and hero.level >= row['materialhero' .. i .. '_level'], codes.wrongMaterial)
        end
    end
    need(slots == #eaten, codes.wrongMaterial)
    local costs = strip(role, eaten, request.optequiptype)
    costs[#costs + 1] = { row.currencyid, row.currencynum }
    payAside(role, costs)
    local gone, pieces = consume(role, eaten, request.optequiptype)
    local rewards = gain(role, 0, 0)
    rewards.heroes[1] = heroRecord(role, newHero(role, row.targethero_id, math.max(1, row.targethero_star), math.max(1, row.targethero_level)))
    happened(role, 'combined', 1)
    return { feedheroes = gone, impactequip = pieces, optequiptype = request.optequiptype, rewards = { normal = rewards } }
end)

answer('CGLockHero', function(role, request)
    local hero = need(role.heroes[request.heroguid], codes.unknown)
    hero.islock = request.opttype == 1 and 1 or 0
    return { opttype = hero.islock, opthero = heroRecord(role, hero) }
end)

answer('CGChangeAssistHero', function(role, request)
    need(role.heroes[request.heroGuid], codes.unknown)
    local first = role.assist_hero == 0
    role.assist_hero = request.heroGuid
    changed.attr.assist_hero = true
    return { heroGuid = request.heroGuid, bfirst = first }
end)

answer('CGEquipFashion', function(role, request)
    local row = need(tables.HeroFashionData.HeroFashionMainList[request.fashionid], codes.unknown)
    local unit = need(role.heroes[request.heroguid] or role.leaders[request.heroguid] or role.beasts[request.heroguid], codes.unknown)
    need(role.fashions[row.id], codes.unknown)
    need(row.herogroupid == main(unit).idgroup and (row.isAwake ~= 1 or main(unit).beforechange ~= 0), codes.wrongMaterial)
    unit.fashion_id = row.id
    return { fashion = { id = row.id, nums = 1, type = 43 } }
end)

answer('CGGetFashionList', function(role, request)
    local lists = {}
    for id in pairs(role.fashions) do
        local row = tables.HeroFashionData.HeroFashionMainList[id]
        local group = row and row.herogroupid or id % 1000000 // 10
        if request.heroid == 0 or request.heroid == group then
            lists[group] = lists[group] or { heroid = group, fashions = {} }
            table.insert(lists[group].fashions, { id = id, nums = 1, type = 43 })
        end
    end
    return { herofashion = inOrder(lists, true) }
end)

answer('CGFetchHeroInventory', function(role)
    local beasts = {}
    for i, beast in ipairs(inOrder(role.beasts, true)) do beasts[i] = beastRecord(role, beast) end
    return { playerguid = role.guid, heroes = records(role, inOrder(role.heroes, true)), godbeasts = beasts, leaders = leaderRecords(role) }
end)

answer('CGFectchHeroCollection', function(role) return { heroGroupId = inOrder(role.groups) } end)
