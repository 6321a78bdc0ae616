-- Equipment: what a new piece is like, wearing, strengthening, selling.
local data = tables.EquipData
local blank = setmetatable({}, { __index = function() return 0 end })

function cardRow(piece) return data.equipCardList[piece.id] or blank end
function mainRow(piece) return data.equipMainList[cardRow(piece).equipmainid] or blank end
local function slotOf(piece) return mainRow(piece).equiptype * 10 + mainRow(piece).equippart end

-- What feeding, selling and taking off cost, by kind, star and level; materials stand under their own ids.
local costs
local function costIndex()
    if not costs then
        costs = {}
        for _, row in ipairs(data.equipLevelUpCostList.rows) do
            costs[row.equiptype * 100000 + row.equippart * 10000 + row.star * 100 + row.level] = row
        end
    end
    return costs
end
function costRow(piece)
    return costIndex()[slotOf(piece) * 10000 + piece.star * 100 + piece.level]
end

local function mainValue(kind, star, level)
    local key = kind.propertytype * 1000 + kind.addtype * 100 + level
    for _, row in ipairs(data.equipMainAttrList.rows) do
        if row.propertytype * 1000 + row.addtype * 100 + row.level == key then return row['star' .. star] end
    end
    return 0
end

-- The main attribute of each slot: helmet and coat give health, and so on.
local mainAttrs = {
    [11] = { 1, FLAT }, [12] = { 4, FLAT }, [13] = { 1, PERCENT }, [14] = { 4, PERCENT }, [15] = { 2, FLAT }, [16] = { 3, FLAT },
    [21] = { 2, PERCENT },
}

-- Affixes and side attributes are drawn from the same rows. `nth` makes the pieces of one kind differ.
local function affix(nth, taken)
    local rows = data.equipAffixAttrList.rows
    for i = 0, #rows - 1 do
        local row = rows[(nth + i) % #rows + 1]
        if not taken[row.id] then
            taken[row.id] = true
            return { id = row.id, propertytype = row.propertytype, addtype = row.addtype, value = row.value }
        end
    end
end

function newPiece(role, cardId)
    local card = need(data.equipCardList[cardId], codes.unknown)
    local piece = { id = cardId, guid = newGuid(), star = card.star, level = card.level, quality = card.quality, exp = 0, equip_hero_guid = 0, sub_attr = {} }
    local kind = mainAttrs[slotOf(piece)] or mainAttrs[11]
    piece.main_attr = { propertytype = kind[1], addtype = kind[2] }
    piece.main_attr.value = mainValue(piece.main_attr, piece.star, piece.level)
    local taken = {}
    if piece.quality >= 3 then piece.affix_attr = affix(piece.guid, taken) end
    for i = 1, piece.quality - 1 do piece.sub_attr[i] = affix(piece.guid * 7 + i, taken) end
    role.equips[piece.guid] = piece
    return piece
end

local function strengthen(piece)
    piece.level = piece.level + 1
    piece.main_attr.value = mainValue(piece.main_attr, piece.star, piece.level)
    if piece.level % 3 ~= 0 or piece.level >= constant('equip_max_level') then return end
    local taken = {}
    for _, sub in ipairs(piece.sub_attr) do taken[sub.id] = true end
    local new = #piece.sub_attr < constant('equip_levelup_maxsubattr_' .. piece.level) and affix(piece.guid + piece.level, taken)
    if new then piece.sub_attr[#piece.sub_attr + 1] = new
    elseif #piece.sub_attr > 0 then
        local sub = piece.sub_attr[(piece.guid + piece.level) % #piece.sub_attr + 1]
        local row = data.equipAffixAttrList[sub.id]
        sub.value = sub.value + (row and row.value or 1)
    end
end

local function wearer(role, piece)
    local hero = role.heroes[piece.equip_hero_guid]
    return hero and heroRecord(role, hero)
end

answer('CGEquipEquip', function(role, request)
    local piece = need(role.equips[request.equip_guid], codes.unknown)
    local hero = need(role.heroes[request.hero_guid], codes.unknown)
    need(piece.equip_hero_guid == 0, codes.inUse)
    local slot = slotOf(piece)
    local old = role.equips[hero.worn[slot]]
    need(not old or request.optequiptype ~= OptEquipType.OET_EQUIP, codes.inUse)
    if old then old.equip_hero_guid = 0 end
    if old and request.optequiptype == OptEquipType.OET_EQUIP_DESTORY then role.equips[old.guid] = nil end
    hero.worn[slot] = piece.guid
    piece.equip_hero_guid = hero.guid
    happened(role, 'equipped', 1)
    return { optequip = piece, impactequip = old, hero = heroRecord(role, hero), optequiptype = request.optequiptype }
end)

answer('CGUnEquipEquip', function(role, request)
    local piece = need(role.equips[request.equip_guid], codes.unknown)
    local hero = need(role.heroes[piece.equip_hero_guid], codes.unknown)
    need(request.hero_guid == 0 or request.hero_guid == hero.guid, codes.unknown)
    hero.worn[slotOf(piece)] = nil
    piece.equip_hero_guid = 0
    return { optequip = piece, hero = heroRecord(role, hero) }
end)

-- Pieces that leave for good: owned, not worn, named once.
function loosePieces(role, guids, except)
    local pieces, seen = {}, { [except or 0] = true }
    for i = 0, #guids - 1 do
        local piece = need(role.equips[guids[i]], codes.unknown)
        need(piece.equip_hero_guid == 0 and not seen[piece.guid], codes.inUse)
        seen[piece.guid] = true
        pieces[#pieces + 1] = piece
    end
    return pieces
end

answer('CGLevelUpEquip', function(role, request)
    local piece = need(role.equips[request.equip_guid], codes.unknown)
    local most = constant('equip_max_level')
    need(piece.level < most, codes.limit)
    local fed = loosePieces(role, request.feedequips, piece.guid)
    local exp, price = 0, {}
    local function take(row, number)
        need(row, codes.wrongMaterial)
        exp = exp + row.exp * number
        price[#price + 1] = { row.costid, row.costnum * number }
    end
    for _, other in ipairs(fed) do take(costRow(other), 1) end
    for i = 0, #request.feeditems - 1 do
        local item = request.feeditems[i]
        take(find(data.equipLevelUpCostList, { id = item.id }), times(item.num))
        price[#price + 1] = { item.id, item.num }
    end
    if #price == 0 then  -- by luck alone
        local row = need(costRow(piece), codes.limit)
        pay(role, { { row.costid, row.costnum } })
        if settings.luck == false or not settings.luck and math.random(100) > row.rate then return {} end
        strengthen(piece)
    else
        local items = pay(role, price)
        for _, other in ipairs(fed) do role.equips[other.guid] = nil end
        piece.exp = piece.exp + exp
        while piece.level < most do
            local row = data.equipLevelUpConfigList[piece.level]
            local needed = row and row['star' .. piece.star] or 0
            if needed <= 0 or piece.exp < needed then break end
            piece.exp = piece.exp - needed
            strengthen(piece)
        end
        if piece.level >= most then piece.exp = 0 end
        happened(role, 'strengthened', 1)
        return { optequip = piece, impactequip = fed, items = items, hero = wearer(role, piece) }
    end
    happened(role, 'strengthened', 1)
    return { optequip = piece, hero = wearer(role, piece) }
end)

answer('CGSellEquip', function(role, request)
    local sold = loosePieces(role, request.equip_guid)
    need(#sold > 0, codes.unknown)
    local rewards = gain(role, 0, 0)
    for _, piece in ipairs(sold) do
        local row = costRow(piece)
        if row then gain(role, row.sellid, row.sellnum, rewards) end
        role.equips[piece.guid] = nil
    end
    return { optequip = sold, rewards = { normal = rewards } }
end)
