-- What the secret islands' rooms ask, sell and give: talks, favours, fires, shops, blessings, and the wheels of the lucky store. The way
-- itself is in secret_area.lua.
local data = tables.SecretareaData
local SHELL = constant('secretarea_battle_moneyid')
local SLOTS = constant('secretarea_item_bagspace')
local EVENT, EXPEDITION, SHOP, REST = 5, 6, 7, 9  -- kinds of rooms

local function draw(list, number)
    local left, drawn = { table.unpack(list) }, {}
    while #left > 0 and #drawn < number do drawn[#drawn + 1] = table.remove(left, math.random(#left)) end
    return drawn
end

-- Shells that the client counts itself when it reads the reply: their total comes after that.
local function earn(role, number)
    role.token_5 = math.max(role.token_5, math.min(role.token_5 + number, constant('secretarea_battle_money_limit')))
    tellAfter('GameMessage_GCAttrRefresh', { attr = { token_5 = role.token_5 } })
end

-- ---------------------------------------------------------------------------------------------- shops

local function stock(member, content)
    local shop = member.shop
    shop.goods = draw(content.content_shop_halidom, 4)
    shop.items = draw(content.content_shop_item, 3)
    return shop
end

-- A player's own goods, made when he first comes in.
function secretShop(run, member)
    local content = data.SecretareaRoomContentList[run.real.contentid]
    if not member.shop or member.shop.secretroomid ~= run.real.id then
        member.shop = { secretroomid = run.real.id, shoprefreshcost = content.content_params_2, refreshtime = 0, maxrefreshtime = content.content_params_1, playerguid = member.role.guid }
        stock(member, content)
    end
    return member.shop
end

local function take(list, id)
    for i, one in ipairs(list) do
        if one == id then return table.remove(list, i) end
    end
    refuse(codes.goodsChanged)
end

-- Where a new thing comes to lie: in place of another one, or in the first free slot.
local function freeSlot(items, instead)
    if instead > 0 then return need(instead <= SLOTS and instead, codes.unknown) end
    for slot = 1, SLOTS do
        if not data.SecretareaItemList[items[slot] or 0] then return slot end
    end
    refuse(codes.bagFull)
end

local function carry(member, id, instead)
    local slot = freeSlot(member.items, instead)
    for before = 1, slot - 1 do member.items[before] = member.items[before] or 0 end
    member.items[slot] = id
    return slot
end

answer('CRSecretAreaBuyHalidom', function(role, request)
    local _, member = secretRun(role, SHOP)
    local shop = need(member.shop, codes.closed)
    if request.itemid > 0 then
        local row = need(data.SecretareaItemList[request.itemid], codes.unknown)
        freeSlot(member.items, request.delindex)
        need(count(role, SHELL) >= row.price, codes.money)
        take(shop.items, row.id)
        payAside(role, { { SHELL, row.price } })
        return { itemid = row.id, newindex = carry(member, row.id, request.delindex) }
    end
    local row = need(data.SecretareaHalidomAndCurseList[request.halidomid], codes.unknown)
    need(count(role, SHELL) >= row.price, codes.money)
    take(shop.goods, row.id)
    payAside(role, { { SHELL, row.price } })
    return { halidom = gainHalidom(role, row.id), halidombox = halidomBox(role) }
end)

answer('CRSecretAreaRefreshShop', function(role, request)
    local run, member = secretRun(role, SHOP)
    local shop = need(member.shop, codes.closed)
    need(shop.refreshtime < shop.maxrefreshtime, codes.limit)
    need(request.shoprefreshcost == shop.shoprefreshcost, codes.goodsChanged)
    payAside(role, { { SHELL, shop.shoprefreshcost } })
    shop.refreshtime = shop.refreshtime + 1
    stock(member, data.SecretareaRoomContentList[run.real.contentid])
    return { shoprefreshcost = shop.shoprefreshcost, shopinfo = shop }
end)

-- ---------------------------------------------------------------------------------------------- talks and favours

local SKILL, NEXT_FIGHT, GOES_ON = 1, 2, 3  -- what an answer does

local function answers(row)
    local shown = {}
    for number = 1, 3 do
        if row['option_' .. number .. '_text'] > 0 then shown[#shown + 1] = number end
    end
    return shown
end

answer('CRSecretEvent', function(role, request)
    local run, member = secretRun(role, EVENT)
    local reply = { passiveSkillList = run.skills, oncePassiveSkillList = run.onceSkills, newEventId = 0, gaintoken = 0 }
    if member.done then return reply end
    local row = need(data.SecretareaEventList[member.event], codes.unknown)
    if request.eventId ~= row.id then  -- he hasn't heard that this one is answered
        reply.newEventId = row.id
        return reply
    end
    local number = need(answers(row)[request.select], codes.unknown)
    local price = number < 3 and row['price_' .. number] or 0
    local kind, value = row['option_' .. number .. '_type_1'], row['option_' .. number .. '_params_1']
    if price < 0 then payAside(role, { { SHELL, -price } }) end
    if price > 0 then
        reply.gaintoken = price
        earn(role, price)
    end
    if kind == SKILL then table.insert(run.skills, value) end
    if kind == NEXT_FIGHT then table.insert(run.onceSkills, value) end
    if kind == GOES_ON then
        member.event, reply.newEventId = value, value
    else
        readyInRoom(run, member)
    end
    return reply
end)

answer('CRSecretAreaExpedition', function(role, request)
    local run, member = secretRun(role, EXPEDITION)
    local row, number = need(data.SecretareaExpeditionList[run.expedition], codes.unknown), request.selectparam
    need(request.expedition == row.id and number >= 1 and number <= 3 and row['option_' .. number .. '_text'] > 0, codes.unknown)
    if member.done then return { expedition = row.id, selectparam = number } end
    if request.heroguid == 0 then
        readyInRoom(run, member)
        return { expedition = row.id, selectparam = number }
    end
    local hero = need(role.heroes[request.heroguid], codes.unknown)
    need(hero.exploring ~= 1, codes.inUse)
    for _, guid in ipairs(member.team.heroes) do need(guid ~= hero.guid, codes.inUse) end
    hero.exploring = 1  -- until the way ends
    earn(role, row['option_' .. number .. '_params_3'])
    readyInRoom(run, member)
    return { expedition = row.id, heroguid = hero.guid, selectparam = number, opthero = heroRecord(role, hero) }
end)

-- ---------------------------------------------------------------------------------------------- fires

answer('CRSecretAreaHeal', function(role)
    local run, member = secretRun(role, REST)
    local reply = { healheroguid = {}, healherohp = {}, healheromaxhp = {} }
    if member.done then return reply end
    healAll(role, 'secretHp')
    for _, unit in ipairs(unitsOf(role, member.team, 1)) do
        table.insert(reply.healheroguid, unit.ownerHeroGuid)
        table.insert(reply.healherohp, 0)
        table.insert(reply.healheromaxhp, math.floor(unit.attrInit.MaxHp.baseVal + unit.attrInit.MaxHp.equipVal))
    end
    readyInRoom(run, member)
    return reply
end)

-- ---------------------------------------------------------------------------------------------- what fights leave

-- A thing for the next fights, where there is room for it, and a blessing. The fields of the message that shows them; nothing when the room
-- has neither.
function secretFinds(run, member)
    local thing, blessing = draw(run.real.itemlist, 1)[1], draw(run.real.blesslist, 1)[1]
    if not thing and not blessing then return end
    local fields = { result = 0, countdown = 60, rewardItemList = {}, rewardItemIndex = 0, rewardBelss = blessing }
    for slot = 1, SLOTS do
        if thing and not data.SecretareaItemList[member.items[slot] or 0] then
            fields.rewardItemIndex, fields.rewardItemList = carry(member, thing, slot), { thing }
            break
        end
    end
    member.offer, fields.curItemList = blessing, member.items
    return fields
end

answer('CRSecretAreaSelectItem', function(role, request)
    local _, member = secretRun(role)
    local offer, hero, has = need(member.offer, codes.taken), request.selectHero, false
    for place, guid in ipairs(member.team.heroes) do has = has or place > 2 and guid == hero and guid ~= 0 end
    need(has, codes.unknown)
    local now = member.blessings[hero] or 0
    if request.isLevelUp then
        local row = need(now > 0 and tables.SkillData.skillCatalogList[now // 100], codes.unknown)
        need(now % 100 < row.maxLevel, codes.limit)
        offer = now + 1
    end
    member.blessings[hero], member.offer = offer, nil
    return { selectHero = hero, isLevelUp = request.isLevelUp, rewardBelss = offer }
end)

-- ---------------------------------------------------------------------------------------------- the lucky store

local HALIDOM = 2  -- a kind of prize

-- Tests choose the sector: settings.sector = 4.
answer('CGRandomHalidom', function(role, request)
    local wheel = need(data.SecretareaHalidomShopList[request.randomid], codes.unknown)
    pay(role, { { wheel.keyid, wheel.keyqty } })
    local disc, group = data.SecretareaHalidomShopDiscList[wheel.id], nil
    if settings.sector then
        group = { type = disc['sector_goods_' .. settings.sector], raffleqty = disc['sector_qty_' .. settings.sector] }
    else
        group = data.SecretareaHalidomShopDropGroupList[wheel.rafflegroupid[math.random(#wheel.rafflegroupid)]]
    end
    local reply, goods = { type = group.type, qty = group.raffleqty, rewards = { normal = gain(role, 0, 0) }, halidomlist = {} }, {}
    for _, row in ipairs(data.SecretareaHalidomShopDropList.rows) do
        if row.type == group.type and (group.type == HALIDOM or row.id // 100 == wheel.id) then goods[#goods + 1] = row.goodsid end
    end
    if group.type == HALIDOM then
        for copy = 1, group.raffleqty do reply.halidomlist[copy] = gainHalidom(role, goods[math.random(#goods)]) end
    else
        gain(role, goods[1], group.raffleqty, reply.rewards.normal)
    end
    reply.items = totals(role, { [wheel.keyid] = true })[1]
    return reply
end)
