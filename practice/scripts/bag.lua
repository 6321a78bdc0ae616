-- What a player owns besides units: money, stamina, items. And the two ways in and out: `pay` and `gain`.
currencies = {
    [11000000] = 'exp', [12000000] = 'stamina', [13000000] = 'currency_1', [14000000] = 'currency_2', [15000000] = 'gold',
    [16000000] = 'token_1', [17000000] = 'token_2', [18000000] = 'token_3', [19000000] = 'token_4', [21000000] = 'token_5',
    [22000000] = 'token_6', [23000000] = 'token_7', [24000000] = 'token_8', [25000000] = 'token_9', [26000000] = 'token_10',
}
GOLD, STAMINA = 15000000, 12000000

function kindOf(id) return id // 1000000 end

function count(role, id)
    local field = currencies[id]
    return field and role[field] or not field and role.items[id] or 0
end

-- The records of some items as they are now.
function totals(role, ids)
    local list = {}
    for _, id in ipairs(inOrder(ids)) do list[#list + 1] = { id = id, nums = count(role, id), type = kindOf(id) } end
    return list
end

local function change(role, id, by)
    local field = currencies[id]
    if not field then
        role.items[id] = (role.items[id] or 0) + by
        return
    end
    if id == STAMINA and by < 0 and role.stamina >= maxStamina(role) then
        role.laststaminarecover = now()  -- it begins to grow again
        changed.attr.laststaminarecover = true
    end
    role[field] = role[field] + by
    changed.attr[field] = true
end

-- Takes all of it or refuses: pay(role, { { 15000000, 300 }, { 42000011, 2 } }). Gives the items' new totals, for the reply.
function pay(role, costs)
    local sums = {}
    for _, cost in ipairs(costs) do
        if cost[1] ~= 0 and cost[2] > 0 then sums[cost[1]] = (sums[cost[1]] or 0) + cost[2] end
    end
    for id, sum in pairs(sums) do
        need(count(role, id) >= sum, id == STAMINA and codes.stamina or id == GOLD and codes.money or codes.material)
    end
    local items = {}
    for id, sum in pairs(sums) do
        change(role, id, -sum)
        if not currencies[id] then items[id] = true end
        happened(role, 'spent', sum, id)
    end
    return totals(role, items)
end

-- The same where the reply has no place for the items.
function payAside(role, costs)
    for _, item in ipairs(pay(role, costs)) do changed.items[item.id] = true end
end

local give = {}  -- by kind of item: what becomes of it

-- Gives items of any kind: units, equipment and boxes too. The result is what a reply calls rewards.normal; `into` collects several.
function gain(role, id, num, into)
    into = into or { items = {}, heroes = {}, godbeasts = {}, leaders = {}, exp = {} }
    if id == 0 or num <= 0 then return into end
    local special = give[kindOf(id)]
    if special then special(role, id, num, into) else
        change(role, id, num)
        for _, item in ipairs(into.items) do  -- one entry a thing, with the sum
            if item.id == id then
                item.nums = item.nums + num
                return into
            end
        end
        into.items[#into.items + 1] = { id = id, nums = num, type = kindOf(id) }
    end
    return into
end

function gainAll(role, pairsOfItems, into)
    into = into or gain(role, 0, 0)
    for _, item in ipairs(pairsOfItems) do gain(role, item[1], item[2], into) end
    return into
end

-- What a drop box holds: all that it shows.
function contents(box)
    local row, list = tables.DropData.dropBoxlist[box], {}
    for i = 1, 10 do
        if not row or row['showItem' .. i] == 0 then break end
        list[i] = { row['showItem' .. i], row['showNum' .. i] }
    end
    return list
end

local function box(role, id, num, into)
    for _, item in ipairs(contents(id)) do gain(role, item[1], item[2] * num, into) end
end
give[60], give[61], give[62] = box, box, box

give[11] = function(role, id, num, into)
    addExp(role, num)
    into.items[#into.items + 1] = { id = id, nums = num, type = 11 }
end
give[10] = function(role, id, num, into) give[11](role, 11000000, num, into) end

give[40] = function(role, id, num, into)
    for _ = 1, num do into.heroes[#into.heroes + 1] = heroRecord(role, heroFromCard(role, id)) end
end

give[45] = function(role, id, num, into)
    local card = tables.GodbeastData.GodbeastCardList[id]
    if card then into.godbeasts[#into.godbeasts + 1] = beastRecord(role, newBeast(role, card.godbeastID, card.bornLv, card)) end
end

give[43] = function(role, id, num, into)
    local owned = role.fashions[id]
    into.items[#into.items + 1] = { id = id, nums = 1, type = 43, existType = owned and 1 or 0 }
    role.fashions[id] = true
    local card = tables.HeroFashionData.HeroFashionCardList[id]
    if owned and card then gain(role, card.returnid, card.returnnum, into) end
end

give[50] = function(role, id, num, into)
    for _ = 1, num do
        into.items[#into.items + 1] = { id = id, nums = 1, type = 50, equip = newPiece(role, id) }
    end
end

give[63] = function(role, id, num, into)
    local cards = tables.EquipData.equipCardList.rows
    for _ = 1, num do
        if #cards > 0 then gain(role, cards[math.random(#cards)].id, 1, into) end
    end
end

-- Whoever joins for the first time brings his portrait.
function bringPortrait(role, group)
    local id = 64000000 + group * 10
    if role.items[id] or not tables.PlayerHeadData.playerHeadList[id] then return end
    role.items[id], changed.items[id] = 1, true
end

local function picture(list)
    return function(role, id, _, into)
        local owned = (role.items[id] or 0) > 0
        into.items[#into.items + 1] = { id = id, nums = 1, type = kindOf(id), existType = owned and 1 or 0 }
        role.items[id] = 1
        local row = tables.PlayerHeadData[list][id]
        if owned and row then gain(role, row.convert, row.number, into) end
    end
end
give[64], give[65] = picture('playerHeadList'), picture('playerFrameList')

give[70] = function(role, id, num, into)
    local row = find(tables.DropBuffData.DropBuffConfigList, { id = id }) or {}
    local buff = { id = id, guid = newGuid(), dislodgetype = row.dislodgetype }
    if buff.dislodgetype == 3 then buff.remain_times = row.dislodgeparameter
    else buff.invalid_time = now() + (row.dislodgeparameter or 3600) end
    role.buffs[buff.guid] = buff
    into.items[#into.items + 1] = { id = id, nums = 1, type = 70, buff = buff }
end

-- Stamina grows while the player waits, and the client counts along.
function maxStamina(role)
    local rows = tables.StaminaData.StaminaDataList.rows
    local row = rows[math.min(role.level, #rows)]
    return row and row.maxstamina or 0
end

function recover(role)
    local step, points = constant('manual_overtime'), constant('manual_overtime_num')
    while step > 0 and role.stamina < maxStamina(role) and role.laststaminarecover + step < now() do
        role.stamina = role.stamina + points
        role.laststaminarecover = role.laststaminarecover + step
    end
end

-- How many heroes or pieces there is room for.
local function room(role, bagType, times, atFirst)
    if times == 0 then return constant(atFirst) end
    local last = 0
    for _, row in ipairs(tables.BagExtendData.BagExtendList.rows) do
        if row.bag_type == bagType then
            last = row.bag_extend
            if row.min <= times - 1 and times - 1 <= row.max then return last end
        end
    end
    return last
end
local function size(map)
    local number = 0
    for _ in pairs(map) do number = number + 1 end
    return number
end
function heroRoom(role) return room(role, 1, role.herobag_extendtimes, 'initial_heros_limit') - size(role.heroes) end
function equipRoom(role) return room(role, 0, role.equipbag_extendtimes, 'equip_num_max') - size(role.equips) end

local function extension(bagType, field)
    return function(role)
        local times = role[field]
        for _, row in ipairs(tables.BagExtendData.BagExtendList.rows) do
            if row.bag_type == bagType and row.min <= times and times <= row.max then
                need(times < row.max_level, codes.limit)
                payAside(role, { { row.cost_type, row.bag_cost } })
                role[field] = times + 1
                changed.attr[field] = true
                return { bagnum = times + 1 }
            end
        end
        refuse(codes.limit)
    end
end
answer('CGExtendHeroBag', extension(1, 'herobag_extendtimes'))
answer('CGExtendEquipBag', extension(0, 'equipbag_extendtimes'))

local function bought(role, id)
    for _, entry in ipairs(role.buytimeslist.list) do
        if entry.id == id then return entry end
    end
end

answer('CGBuyStamina', function(role, request)
    local id = request.itemid
    local entry = bought(role, id)
    local times = entry and entry.times or 0
    for _, row in ipairs(tables.StaminaData.StaminaBuyList.rows) do
        if row.materialid == id and row.min <= times and times <= row.max then
            need(row.buylimit == 0 or times < row.buylimit, codes.limit)
            payAside(role, { { row.currency, row.price } })
            if entry then entry.times = times + 1 else table.insert(role.buytimeslist.list, { id = id, times = 1 }) end
            changed.attr.buytimeslist = true
            local rows = tables.StaminaData.StaminaDataList.rows
            local plenty = id == STAMINA and rows[math.min(role.level, #rows)].buystamina or row.manual_add
            gain(role, id, plenty)
            if not currencies[id] then changed.items[id] = true end
            local items = totals(role, changed.items)
            changed.items = {}
            return { items = items }
        end
    end
    refuse(codes.limit)
end)

function bagList(role)
    local items = {}
    for _, item in ipairs(totals(role, role.items)) do
        if item.nums > 0 then items[#items + 1] = item end
    end
    for _, piece in ipairs(inOrder(role.equips, true)) do
        items[#items + 1] = { id = piece.id, nums = 1, type = 50, equip = piece }
    end
    return items
end
answer('CGFetchBag', function(role) return { itemList = bagList(role) } end)
