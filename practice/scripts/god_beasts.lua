-- God beasts: their own level, their parts, their cores, the materials for them.
local data, BEAST_EXP = tables.GodbeastData, 23000000

local function rowOf(beast) return data.godbeastList[beast.config_id] or need(nil, codes.unknown) end

-- Cores open with the beast's level. Gives the first that did (its number), or 0.
local function openCores(beast)
    local row, opened = data.godbeastList[beast.config_id], 0
    for i, id in each(row and row.godbeastCore) do
        local core = tables.GodbeastCoreData.GodbeastCoreList[id]
        local open = core and beast.level >= core.unLockLv
        if open and beast.core_levels[i] == 0 and opened == 0 then opened = i end
        beast.core_levels[i] = math.max(beast.core_levels[i] or 0, open and 1 or 0)
    end
    if beast.select_core == 0 and (beast.core_levels[1] or 0) > 0 then beast.select_core = 1 end
    return opened
end

-- One of each kind. `card` may bring parts and cores that have grown already.
function newBeast(role, id, level, card)
    for _, beast in pairs(role.beasts) do
        if beast.config_id == id then return beast end
    end
    local row = tables.HeroData.heroMainlist[id]
    local beast = {
        guid = newGuid(), config_id = id, level = math.max(1, level or 1), exp = 0, core_levels = {}, equip_levels = {}, select_core = 0,
        fashion_id = row and row.fashionId or 0,
    }
    for i = 1, 3 do
        beast.core_levels[i] = card and card['bornLvCore_' .. i] or 0
        beast.equip_levels[i] = math.max(1, card and card['bornLvEquip_' .. i] or 1)
    end
    openCores(beast)
    role.beasts[beast.guid] = beast
    if beast.fashion_id ~= 0 then role.fashions[beast.fashion_id] = true end
    bringPortrait(role, id // 10)
    return beast
end

function beastRecord(role, beast)
    local row = tables.HeroData.heroMainlist[beast.config_id]
    return {
        playerguid = role.guid, config_id = beast.config_id, guid = beast.guid, level = beast.level, exp = beast.exp, faction = row and row.faction,
        core_levels = beast.core_levels, equip_levels = beast.equip_levels, select_core = beast.select_core, fashion_id = beast.fashion_id,
        attr = beastAttr(beast),
    }
end

-- What the next level of a part costs, or of the beast itself (0), which may grow by materials too. None beyond the last.
local function nextLevel(beast, slot)
    local level, last = beast.equip_levels[slot], beast.level
    if slot == 0 then level, last = beast.level, rowOf(beast).levelMax end
    local row = data.GodbeastExpList[(rowOf(beast).godbeastEquip[slot + 1] or 0) * 1000 + level + 1]
    if not row or level >= last then return end
    local costs = { { GOLD, row.goldNum } }
    for i = 1, 4 do costs[#costs + 1] = { row['upMaterial_' .. i], row['upMaterialNum_' .. i] } end
    return costs
end

local function owned(role, request) return need(role.beasts[request.godbeastguid], codes.unknown) end

answer('CGGodBeastLevelUp', function(role, request)
    local beast, slot = owned(role, request), request.equipslot
    need(slot >= 0 and slot <= 3, codes.unknown)
    local items, opened = pay(role, need(nextLevel(beast, slot), codes.limit)), 0
    if slot == 0 then
        beast.level = beast.level + 1
        opened = select(2, feedBeast(beast, 0))
    else
        beast.equip_levels[slot] = beast.equip_levels[slot] + 1
        happened(role, 'beastParts', 1)
    end
    return { info = beastRecord(role, beast), items = items, curgold = role.gold, corelvlupslot = 0, unlockcoreslot = opened }
end)

-- The lowest part first, so that all rise together, until nothing more can be paid.
answer('CGOneKeyGodBeastEquipLevelUp', function(role, request)
    local beast, items, raised = owned(role, request), {}, 0
    local function affordable(costs)
        local sums = {}
        for _, cost in ipairs(costs) do sums[cost[1]] = (sums[cost[1]] or 0) + cost[2] end
        for id, sum in pairs(sums) do
            if id ~= 0 and count(role, id) < sum then return false end
        end
        return true
    end
    while true do
        local best, price
        for slot = 1, 3 do
            local costs = nextLevel(beast, slot)
            if costs and affordable(costs) and (not best or beast.equip_levels[slot] < beast.equip_levels[best]) then best, price = slot, costs end
        end
        if not best then break end
        for _, item in ipairs(pay(role, price)) do items[item.id] = true end
        beast.equip_levels[best] = beast.equip_levels[best] + 1
        raised = raised + 1
    end
    need(raised > 0, codes.material)
    happened(role, 'beastParts', raised)
    return { info = beastRecord(role, beast), items = totals(role, items) }
end)

-- One point for one of experience; the next level at a time, or what there is.
answer('CGAddGodBeastExp', function(role, request)
    local beast = owned(role, request)
    local row = data.GodbeastExpConfigList[beast.level]
    need(row and beast.level < rowOf(beast).levelMax, codes.limit)
    local points = math.min(role.token_7, row.expNum - beast.exp)
    need(points > 0, codes.material)
    pay(role, { { BEAST_EXP, points } })
    local _, opened = feedBeast(beast, points)
    return { heroattrinfo = { godbeasts = { beastRecord(role, beast) } }, unlockcoreslot = opened }
end)

-- Experience from feeding or from a battle. Also gives the core that it opened, or 0.
function feedBeast(beast, exp)
    local change = { heroguid = beast.guid, expold = beast.exp, lvold = beast.level }
    local row = data.godbeastList[beast.config_id]
    beast.exp = beast.exp + exp
    while row and beast.level < row.levelMax do
        local step = data.GodbeastExpConfigList[beast.level]
        if not step or step.expNum <= 0 or beast.exp < step.expNum then break end
        beast.exp = beast.exp - step.expNum
        beast.level = beast.level + 1
    end
    if not row or beast.level >= row.levelMax then beast.exp = 0 end
    change.expnew, change.lvnew = beast.exp, beast.level
    return change, openCores(beast)
end

answer('CGSelectCore', function(role, request)
    local beast = owned(role, request)
    need((beast.core_levels[request.coreid] or 0) > 0, codes.tooLow)
    beast.select_core = request.coreid
    return { godbeastguid = beast.guid, info = beastRecord(role, beast) }
end)

answer('CGGodBeastMaterialCombine', function(role, request)
    local row = need(data.GodbeastMaterialList[request.combinetype], codes.unknown)
    local number = times(request.combinenum)
    local items = pay(role, { { row.compMaterial, row.compMaterialNum * number }, { GOLD, row.payNum * number } })
    gain(role, row.targetMaterial, row.targetMaterialNum * number)
    items[#items + 1] = totals(role, { [row.targetMaterial] = true })[1]
    return { items = items }
end)
