-- Real money, month cards, and what all that was ever paid brings.
local data = tables.RechargeData
local orders, lastOrder = {}, 0  -- by number: who ordered what, until it is paid

answer('CGPayOrder', function(role, request)
    local row = need(data.RechargeList[request.goodsid], codes.unknown)
    need(request.goodsnum == 1, codes.wrongMaterial)
    lastOrder = lastOrder + 1
    orders[lastOrder] = { role = role, row = row }
    return { game_order = lastOrder, url = settings.payUrl or 'https://example.org/paid', extras_params = 'practice', sign = ('%08x'):format(lastOrder * 40503) }
end)

-- The publisher's word that an order has been paid, for tests: server.Run('payOrder(1)'). It counts once.
function payOrder(number)
    local order = orders[number]
    if not order then return false end
    orders[number] = nil
    push(order.role, function()
        gain(order.role, order.row.currencytype, order.row.currencynum)
        order.role.payment = order.role.payment + math.floor(order.row.rmbAndroidprice * 100 + 0.5)
        changed.attr.payment = true
        tellAfter('GameMessage_GCPayGetRet', { result = 0, game_order = number, goodsid = order.row.id, goodsnum = 1, status = 1, amount = order.row.rmbAndroidprice })
    end)
    return true
end

answer('CGCurrencyExchange', function(role, request)
    local row = need(data.RechargeExchangeList[request.tierid], codes.unknown)
    local first = true
    for _, tier in ipairs(role.currency_exchange) do first = first and tier ~= row.id end
    payAside(role, { { row.costcurrencytype, row.costcurrencynum } })
    if first then table.insert(role.currency_exchange, row.id) end
    local bonus = first and row.isfirstbuy == 1 and row.firstbuynum or math.max(0, row.giftnum)
    return { tierid = row.id, first = first and 1 or 0, rewards = { normal = gain(role, row.givecurrencytype, row.givecurrencynum + bonus) } }
end)

-- Month cards. Their day begins at 05:00, and opens the claimed ones again.
local function cardDay() return (now() + 3 * 3600) // 86400 end
local days = 30

local function cards(role)
    local infos = {}
    role.cards = role.cards or {}
    for type = 0, 1 do
        local card = role.cards[type]
        if card and card.ends <= now() then role.cards[type], card = nil, nil end
        infos[type + 1] = card and { type = type, monthcardid = card.id, status = 1, endtime = card.ends, reward = card.claimed == cardDay() } or { type = type, monthcardid = 0, status = 0 }
    end
    return { infos = infos }
end

answer('CGGetMonthCardInfo', function(role) return { infos = cards(role) } end)

answer('CGBuyMonthCard', function(role, request)
    local row = need(tables.MonthCardData.MonthCardList[request.cardid], codes.unknown)
    local type = row.isseniormonthcard == 1 and 1 or 0
    cards(role)
    need(not role.cards[type], codes.taken)
    payAside(role, { { row.currencyid, row.price } })
    role.cards[type] = { id = row.id, ends = (cardDay() + days) * 86400 - 3 * 3600 }
    return { rewards = { normal = gain(role, row.currencytype, row.currencynum) } }
end)

answer('CGRewardMonthCard', function(role, request)
    cards(role)
    local card = need(role.cards[request.type], codes.unknown)
    need(card.claimed ~= cardDay(), codes.taken)
    local row = tables.MonthCardData.MonthCardList[card.id]
    local items = contents(request.type == 1 and row.seniormonthcarddailyitemid or row.monthcarddailyitemid)
    need(hasRoom(role, items), codes.bagFull)
    card.claimed = cardDay()
    return { infos = cards(role), rewards = { normal = gainAll(role, items) } }
end)

local lastDay = cardDay()
function beginCardDay()
    if cardDay() == lastDay then return end
    lastDay = cardDay()
    for _, player in ipairs(connections()) do
        local role = player.account and player.account.role
        if role and role.inGame then player:send('GameMessage_GCGetMonthCardInfoRET', { result = 0, infos = cards(role) }) end
    end
end
local function watch()
    beginCardDay()
    after(20, watch)
end
after(20, watch)

-- Rewards for all that was ever paid, each once.
local function tiers(role)
    local infos = {}
    for i, tier in ipairs(inOrder(role.thanks or {})) do infos[i] = { rechargeid = tier, status = 1 } end
    return { infos = infos }
end

answer('CGGetAccumulateRechargeInfo', function(role) return { infos = tiers(role) } end)

answer('CGGetAccumulateRechargeReward', function(role, request)
    local row = need(tables.ActivityData.ForeverTotalRechargeList[request.rechargeid], codes.unknown)
    role.thanks = role.thanks or {}
    need(role.payment >= row.id, codes.tooLow)
    need(not role.thanks[row.id], codes.taken)
    need(hasRoom(role, contents(row.dropid)), codes.bagFull)
    role.thanks[row.id] = true
    return { infos = tiers(role), rewards = { normal = gainAll(role, contents(row.dropid)) } }
end)
