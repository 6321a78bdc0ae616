-- Shops and summoning.
local data = tables.ShopData

-- "2026-01-31 18:00:00" on the clock of the game's country; nothing when the text is empty.
local function moment(text)
    local year, month, day, hour, minute, second = tostring(text):match('(%d+)%D(%d+)%D(%d+) (%d+):(%d+):?(%d*)')
    if not year then return end
    local here = os.time()  -- this machine's clock may stand anywhere
    local ahead = here - os.time(os.date('!*t', here))
    return os.time({ year = year, month = month, day = day, hour = hour, min = minute, sec = tonumber(second) or 0 }) + ahead - 8 * 3600
end
local function within(from, to)
    return (not moment(from) or moment(from) <= now()) and (not moment(to) or now() < moment(to))
end

-- The one rule for discounts: within their time, for costumes also without one.
local function price(good, second)
    local normal, cheap = second and good.price2 or good.price, second and good.discount2 or good.discount
    local runs = within(good.startdiscounttime, good.enddiscounttime) and (good.goodstype == 4 or moment(good.startdiscounttime) and moment(good.enddiscounttime))
    return cheap ~= 0 and runs and cheap or normal
end

-- What was bought counts for the day, the week, the month, or for ever: in a shop that changes its goods, until it does.
local function period(good, shop)
    local date = os.date('!*t', today() * 86400)
    local kinds = { shop.changes and shop.refreshes or 0, today(), (today() + 3) // 7, date.year * 12 + date.month }
    return kinds[good.limitbuytype] or 0
end
local function bought(role, good, shop)
    local entry = role.bought[good.id]
    return entry and entry.period == period(good, shop) and entry.count or 0
end

-- A good belongs to the shop whose number its id begins with; costumes to the shop for costumes.
local function belongs(good, row)
    if good.goodstype == 4 then return row.shopclienttype == 1 end
    return row.shopclienttype ~= 1 and good.id // 100 == row.id
end

local function openShop(role, id)
    local row = need(data.shopList[id], codes.unknown)
    need(row.shopclienttype ~= 2, codes.closed)
    needLevel(role, row.playerlvlimit)
    need(row.battlelvlimit == 0 or won(role, row.battlelvlimit), codes.before)
    local shop = role.shops[id]
    if not shop then
        shop = { refreshes = 0, day = today(), paid = 0, changes = row.shoptype == ShopType.SHOP_TYPE_RANDOM }
        role.shops[id] = shop
    end
    if shop.day ~= today() then shop.day, shop.paid, shop.refreshes = today(), 0, shop.refreshes + 1 end
    return row, shop
end

-- A random shop shows six of its goods, others with each refresh.
local function goodsOf(row, shop)
    local all, list = {}, {}
    for _, good in ipairs(data.goodsList.rows) do
        if belongs(good, row) and within(good.startselltime, good.endselltime) then all[#all + 1] = good end
    end
    if row.shoptype ~= ShopType.SHOP_TYPE_RANDOM or #all <= 6 then return all end
    for i = 1, 6 do list[i] = all[(shop.refreshes * 5 + i - 1) % #all + 1] end
    return list
end

local function item(role, good, shop)
    return { id = good.id, buycount = bought(role, good, shop), goods_version = settings.goodsVersion or 1 }
end

answer('CGShopInfo', function(role, request)
    local row, shop = openShop(role, request.id)
    local reply = { id = row.id, shopItems = {}, refreshtime = tomorrow() }
    if request.refresh == ShopRefreshType.SHOPREFRESH_TYPE_YES then
        need(row.shoptype == ShopType.SHOP_TYPE_RANDOM, codes.closed)
        local band
        for _, one in ipairs(data.randomShopRefreshList.rows) do
            if one.min <= shop.paid then band = one end
        end
        need(band, codes.limit)
        pay(role, { { band.currency, band.price } })
        shop.paid, shop.refreshes = shop.paid + 1, shop.refreshes + 1
        reply.refreshMaterial, reply.refreshNum = band.currency, band.price
    end
    reply.manual_refresh = shop.paid
    for i, good in ipairs(goodsOf(row, shop)) do reply.shopItems[i] = item(role, good, shop) end
    return reply
end)

answer('CGShopBuy', function(role, request)
    local row, shop = openShop(role, request.id)
    local good = need(data.goodsList[request.shopitemid], codes.unknown)
    local offered = false
    for _, one in ipairs(goodsOf(row, shop)) do offered = offered or one == good end
    need(offered and request.goods_version == (settings.goodsVersion or 1), codes.goodsChanged)
    local number, before = times(request.num), bought(role, good, shop)
    need(good.goodstype ~= 4 or number == 1 and not role.fashions[good.materialid], codes.taken)
    need(good.limitbuytype == 0 or before + number <= good.limitbuynum, codes.limit)
    local second = request.money_index == 1
    need(not second or good.moneyid2 ~= 0, codes.unknown)
    need(hasRoom(role, { { good.materialid, number } }), codes.bagFull)
    local money, sum = second and good.moneyid2 or good.moneyid, price(good, second) * number
    pay(role, { { money, sum } })
    role.bought[good.id] = { period = period(good, shop), count = before + number }
    if good.mailid ~= 0 then addMail(role, { mailid = good.mailid }) end
    happened(role, 'bought', number)
    return {
        id = row.id, shopitemid = item(role, good, shop), num = number, moneytype = money, moneynum = sum,
        rewards = { normal = gain(role, good.materialid, number) },
    }
end)

-- Parcels. `settings.packs` changes what the table says: one is always for tomorrow evening.
settings.packs = { [40503] = { onselltime = os.date('!%Y-%m-%d 18:00:00', now() + 32 * 3600) } }
local function packRow(id)
    local row = need(tables.GiftPackData.GiftPackList[id], codes.unknown)
    return setmetatable(settings.packs and settings.packs[id] or {}, { __index = row })
end
local function packsBought(role, row)
    local entry = role.packs and role.packs[row.id]
    return entry and entry.period == period(row, {}) and entry.count or 0
end
local function words(text) return type(text) == 'string' and text or '' end  -- a column that is left out reads 0
local function onSale(row)
    return row.onsell == 1 and within(words(row.onselltime), words(row.offselltime))
end

answer('CGGiftShopInfo', function(role)
    local packs = {}
    for i, one in ipairs(tables.GiftPackData.GiftPackList.rows) do
        local row = packRow(one.id)
        packs[i] = {
            id = row.id, GiftPackID = row.id, OnSellTime = words(row.onselltime), OffSellTime = words(row.offselltime), displayTime = words(row.displaytime), Priority = row.priority,
            limitBuyType = row.limitbuytype, limitBuyNum = row.limitbuynum, Price = row.currencyprice, CurrencyType = row.currencytype, content = row.content, FinishHide = row.finishhide,
            OnSell = row.onsell, buyNum = packsBought(role, row),
        }
    end
    return { giftInfo = packs }
end)

answer('CGGiftPackShopBuy', function(role, request)
    local row = packRow(request.goodsid)
    local number, before, items = times(request.goodsnum), packsBought(role, row), {}
    need(onSale(row), codes.closed)
    need(row.limitbuytype == 0 or before + number <= row.limitbuynum, codes.limit)
    for i = 1, 6 do
        if row['itemid' .. i] ~= 0 then items[#items + 1] = { row['itemid' .. i], row['itemnum' .. i] * number } end
    end
    need(hasRoom(role, items), codes.bagFull)
    payAside(role, { { row.currencytype, row.currencyprice * number } })
    role.packs = role.packs or {}
    role.packs[row.id] = { period = period(row, {}), count = before + number }
    happened(role, 'bought', number)
    return { rewards = { normal = gainAll(role, items) } }
end)

-- Summoning. settings.draw = { 40005010, ... } says what comes next.
local function openPool(role, pool)
    if pool.gachatype == GachaType.GACHATYPE_ITEM then
        return pool.openitem1 == 0 and pool.openitem2 == 0 or pool.openitem1 ~= 0 and count(role, pool.openitem1) > 0
            or pool.openitem2 ~= 0 and count(role, pool.openitem2) > 0
    end
    if pool.gachatype ~= GachaType.GACHATYPE_TIMELIMIT then return true end
    local weekday, open = (calendarDay() + 3) % 7 + 1, type(pool.weekopen) ~= 'table' or #pool.weekopen == 0
    for _, day in each(pool.weekopen) do open = open or day == weekday end
    return open and within(pool.starttime, pool.endtime)
end

local byQuality = { [3] = 50, [4] = 30, [5] = 15, [6] = 5 }
local function cardsOf(pool)
    local cards, sum = {}, 0
    local function add(card, weight)
        if weight > 0 then cards[#cards + 1], sum = { card, weight }, sum + weight end
    end
    for _, row in ipairs(tables.GachaData.GachaHeroPoolList.rows) do
        if row.gachapoolid == pool.id and within(row.starttime, row.endtime) then add(row.herocardid, row.weight) end
    end
    if #cards > 0 then return cards, sum end
    for _, card in ipairs(tables.HeroData.heroCardlist.rows) do
        local hero = tables.HeroData.heroMainlist[card.heroID]
        if hero and hero.heroType == 2 and hero.beforechange == 0 and hero.specialHerotype < 2 then add(card.id, byQuality[hero.colorQuality] or 0) end
    end
    return cards, sum
end

local function drawCard(cards, sum)
    if settings.draw and #settings.draw > 0 then return table.remove(settings.draw, 1) end
    local point = math.random(sum)
    for _, card in ipairs(cards) do
        point = point - card[2]
        if point <= 0 then return card[1] end
    end
end

-- Newcomers get one draw for nothing, in the lesson about it. It counts as had from then on, whatever becomes of the answer.
local function isPresent(role, request)
    if request.opt ~= GachaOpt.GACHAOPT_SINGLE or request.gachaid ~= constant('guide_gacha_pool') then return false end
    return not knowsLesson(role, constant('guide_gacha'))
end

answer('CGRequestGacha', function(role, request)
    local pool = need(tables.GachaData.GachaPoolManagerList[request.gachaid], codes.unknown)
    local many = request.opt == GachaOpt.GACHAOPT_MULTI
    local number = many and pool.repeatedlytime or 1
    need(number > 0 and openPool(role, pool), codes.closed)
    need(heroRoom(role) > 0, codes.bagFull)
    local cost = many and { pool.repeatedlycostid, pool.Repeatedlycostnum } or { pool.oncecostid, pool.oncecostnum }
    local cards, sum = cardsOf(pool)
    need(#cards > 0, codes.closed)
    if isPresent(role, request) then
        cost[2] = 0
        table.insert(role.newbiecomplete, constant('guide_gacha'))
    end
    pay(role, { cost })
    local heroes, ids = {}, {}
    for i = 1, number do
        ids[i] = drawCard(cards, sum)
        heroes[i] = heroRecord(role, heroFromCard(role, ids[i]))
    end
    table.insert(role.draws, 1, { costid = cost[1], costnum = cost[2], gachadata = table.concat(ids, ';'), gachatime = os.date('!%Y-%m-%d %H:%M', now() + 8 * 3600) })
    role.gachatimes = role.gachatimes + number
    happened(role, 'drawn', number)
    return { costid = cost[1], costnum = cost[2], addheroes = heroes, gachatimes = role.gachatimes }
end)

answer('CGRequestGachaRecord', function(role, request)
    local last = request['end'] > 0 and request['end'] or #role.draws
    return { GachaRecord = { table.unpack(role.draws, math.max(1, request.start), math.min(last, #role.draws)) } }
end)
