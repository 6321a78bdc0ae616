"""Shops and their goods, summoning, and larger bags. A good's id is its shop's x 100 + number, but for fashions, which keep theirs."""
from heroes import N, R, SR, SSR, UR, heroes
from items import FASHION_COIN, GOLD, GREAT_TICKET, MOONSTONE, RUBY, TICKET, box, remembered
from table import numbered, rows, table, text

words = numbered(9000000)
text("LIMIT_BUY_TYPE1", "{1} of {0} bought")
text("LIMIT_BUY_TYPE2", "{1} of {0} today")
text("LIMIT_BUY_TYPE3", "{1} of {0} this week")
text("LIMIT_BUY_TYPE4", "{1} of {0} this month")

# --- Shops, by tabs. The client knows the pages of recharging by the ids of their names.
NORMAL, FASHIONS, RECHARGE = range(3)
TOWER_COIN, ARENA_COIN, MEDAL, GUILD_SEAL = 17000000, 19000000, 24000000, 26000000
recharging, gifts = text(9100010, "Treasury"), text(9100014, "Parcels")
MARKET, HONOUR, TAILOR = words("Market"), words("Honour"), words("Tailor")
table("ShopData", shopList=rows(
    "id shopname shoptag icon order playerlvlimit battlelvlimit shoptype shopclienttype showcurrency",
    (101, MARKET, words("Every day"), "stall", 10, 0, 0, 0, NORMAL, [GOLD, MOONSTONE]),
    (102, MARKET, words("The traveller"), "cart", 11, 2, 0, 1, NORMAL, [GOLD, MOONSTONE]),
    (201, TAILOR, 0, "", 20, 0, 0, 0, FASHIONS, [FASHION_COIN, RUBY]),
    (301, HONOUR, words("Tower"), "tower", 30, 6, 0, 0, NORMAL, [TOWER_COIN]),
    (302, HONOUR, words("Arena"), "arena", 31, 0, 10103, 0, NORMAL, [ARENA_COIN]),
    (303, HONOUR, words("Guild"), "guild", 32, 5, 0, 0, NORMAL, [GUILD_SEAL]),
    (304, HONOUR, words("Matches"), "arena", 33, 5, 0, 0, NORMAL, [MEDAL]),
    (401, recharging, text(9100011, "Sunstones"), "sunstone", 40, 0, 0, 0, RECHARGE, [RUBY, MOONSTONE]),
    (402, recharging, text(9100012, "Exchange"), "exchange", 41, 0, 0, 0, RECHARGE, [RUBY, MOONSTONE]),
    (403, recharging, text(9100013, "Month cards"), "month", 42, 0, 0, 0, RECHARGE, [RUBY, MOONSTONE]),
    (404, recharging, text(9100017, "With thanks"), "total", 43, 0, 0, 0, RECHARGE, [RUBY, MOONSTONE]),
    (405, gifts, 0, "", 50, 0, 0, 0, RECHARGE, [RUBY, MOONSTONE])))

BOX, HERO, EQUIPMENT, FASHION = range(1, 5)
ALWAYS, DAY, WEEK, MONTH = range(1, 5)


def good(id, name, kind, material, money, price, about="", **columns):
    """Sold at `price` of `money`; `limit` = (per what, how many)."""
    if "limit" in columns:
        columns["limitbuytype"], columns["limitbuynum"] = columns.pop("limit")
    table("ShopData", goodsList=[{"id": id, "goodsname": words(name), "goodsdes": words(about or name), "goodstype": kind, "materialid": material, "moneyid": money, "price": price, **columns}])


good(10101, "Three tickets", BOX, 61000004, MOONSTONE, 400, "Three heroes will hear of you.", discount=320, startdiscounttime="2020-01-01 00:00:00", enddiscounttime="2039-12-31 23:59:59", limit=(DAY, 2), tag=1)
good(10102, "Golden ticket", BOX, 61000005, MOONSTONE, 300, "The golden circle asks for it.", limit=(WEEK, 3), moneyid2=RUBY, price2=60)
good(10103, "Bag of gold", BOX, 60000009, MOONSTONE, 30, "Heavier than it looks.", quantityselection=1)
good(10104, "Smith's box", BOX, 60000010, GOLD, 8000, "Whetstones and silver, still warm.", quantityselection=1, limit=(DAY, 10))
good(10105, "Box of everything", BOX, 60000006, RUBY, 150, "The shopkeeper won't say how it closes.", limit=(ALWAYS, 1), tag=2, mailid=9001, durationtime=7)
table("MailData", mailList=[{"id": 9001, "unreadicon": "ui://MaterialIcon/box_red", "title": "It did close", "content": "Something fell out while I sat on the box. It is yours, of course.", "validtime": 7, "dropboxid": 60000004}])
good(10107, "Three horns", BOX, 60000011, GOLD, 1500, "For whoever has something to say to everybody.", quantityselection=1)
good(10106, "Nessa", HERO, 40004010, MOONSTONE, 600, "She brings her own garden.", limit=(MONTH, 1))
traveller = [
    ("Spirit drops", BOX, 61000001, GOLD, 6000, "God beasts drink them."), ("Splinters of the sun", BOX, 61000002, GOLD, 9000, "With them heroes of the day awaken."),
    ("Moon bouquet", BOX, 61000003, GOLD, 9000, "With it heroes of the night awaken."), ("Lake watch helmet", EQUIPMENT, 50001132, GOLD, 5000, "It has seen more rain than fights."),
    ("Silver boots", EQUIPMENT, 50002633, MOONSTONE, 80, "They shine in every puddle."), ("Amulet of the First Tree", EQUIPMENT, 50000243, MOONSTONE, 150, "It still smells of bark."),
    ("Wrapped equipment", BOX, 63000001, GOLD, 4000, "Something to wear, as a surprise."), ("Bowl of soup", HERO, 40003920, GOLD, 3000, "A hero who eats it learns something."),
    ("Wandering teacher", HERO, 40003910, MOONSTONE, 60, "Knows one trick of everybody's, and shows it once.")]
for number, (id, row) in enumerate(remembered.items()):  # he has met them all; the rarest are for those who fight fairly
    ten, name = 60020000 + id, f"Memory of {row['Icon'].capitalize()}"
    box(ten, name, "box_hero", row["colorQuality"] - 1, (41000000 + id, 10), about="Ten of them, tied with a ribbon.")
    if row["colorQuality"] <= SR:
        traveller.insert(2 * number + 1, (name, BOX, ten, GOLD, 2000 * row["colorQuality"], "Ten of them, tied with a ribbon."))
    else:
        good(30410 + number, name, BOX, ten, MEDAL, 15 * row["colorQuality"], "Ten of them, tied with a ribbon.", limit=(WEEK, 1))
for number, (name, kind, material, money, price, about) in enumerate(traveller, 1):
    good(10200 + number, name, kind, material, money, price, about, limit=(ALWAYS, 1))
good(30401, "Crown", BOX, 60000013, MEDAL, 300, "Nobody asks where it comes from.", limit=(ALWAYS, 1))
good(43005012, "Festival of lights", FASHION, 43005012, FASHION_COIN, 80, "With a hundred little lanterns.", discount=60, moneyid2=RUBY, price2=120, discount2=90, limit=(ALWAYS, 1))
good(30101, "The builder's chest", BOX, 62000005, TOWER_COIN, 600, "He forgot it on the stairs.", limit=(WEEK, 2))
good(30102, "Faye", HERO, 40005020, TOWER_COIN, 2400, "She has climbed high enough.", limit=(MONTH, 1))
good(30201, "Arena chest", BOX, 62000004, ARENA_COIN, 120, "The crowd has thrown it in.", limit=(DAY, 3))
good(30301, "A soldier's kit", BOX, 60000008, GUILD_SEAL, 500, "All that one needs on a march.", limit=(WEEK, 1))
table("ShopData", randomShopRefreshList=rows("id min max currency price", (1, 0, 1, GOLD, 2000), (2, 2, 4, MOONSTONE, 20), (3, 5, 99, MOONSTONE, 50)))

# --- Summoning. A pool is always open, at a time, with an item in the bag, or for a festival.
ALWAYS_OPEN, TIMED, WITH_ITEM, FESTIVAL = range(1, 5)
WEIGHTS = {N: 500, R: 300, SR: 150, SSR: 50, UR: 0}


def pool(id, name, kind, hero, guests, ticket, about, explain, favour=1, **columns):
    """`guests`: who is in the picture: in the middle, at the left, at the right. `favour`: how much more often the shown hero comes than others of that quality."""
    table("GachaData", GachaPoolManagerList=[{
        "id": id, "name_des": words(name), "showperform": 1, "gachatype": kind, "priority": id, "pic": f"ui://GachaPool/tab_{id}", "background": f"UIGachaPool{id}", "showHero": hero, "rarityshow": 0, "type": 0, "heropic": f"pool_{id}",
        "namepic": [f"name_{guest}" for guest in guests.split()], "extrapic": f"more_{favour}" if favour > 1 else "", "explain": text(f"GACHA_EXPLAIN_{id}", explain), "briefIntroduction": words(about), "oncecostid": ticket, "oncecostnum": 1, "repeatedlytime": 10, "repeatedlycostid": ticket, "Repeatedlycostnum": 10, **columns}])
    for card, row in heroes.items():
        weight = WEIGHTS[row["colorQuality"]] * (favour if card == hero else 1)
        if weight and card % 10 == 0 and "specialHerotype" not in row:
            table("GachaData", GachaHeroPoolList=[{"id": id * 100000 + card, "gachapoolid": id, "herocardid": 40000000 + card, "weight": weight}])


odds = "Half of all who come are N, three in ten R, fifteen of a hundred SR, and five SSR."
pool(1, "Moon circle", ALWAYS_OPEN, 5010, "lyra runa faye", TICKET, "Whoever hears the bell may come.", odds)
pool(2, "Golden circle", WITH_ITEM, 6010, "lyra sylva nessa", GREAT_TICKET, "It hums in gold. Lyra likes to listen.", f"{odds} Lyra comes three times as often.", favour=3, openitem1=GREAT_TICKET)
pool(3, "Weekend fire", TIMED, 5020, "faye ivo brom", TICKET, "Faye sits by the fire on Saturdays and Sundays.", f"{odds} Faye comes four times as often.", favour=4, weekopen=[6, 7])
pool(4, "Night of the red moon", FESTIVAL, 6020, "runa lyra dain", TICKET, "Runa has asked you to ask her.", f"{odds} Runa comes three times as often.", favour=3, oncecostnum=2, Repeatedlycostnum=18)
table("GachaData", GachaMusicList=rows("id name_des musicpool music musictime Musicpic musicweight", (1, words("The bell"), 1, "choukayinxiao", 4, "", 3), (2, words("The answer"), 1, "choukayinxiao2", 4, "", 1)))
for group, lines in enumerate((("Somebody knocks.", "That is a familiar step."), ("The water stands still.", "Even the frogs listen."), ("The lanterns bow.", "Nobody has ever seen this light."))):
    table("GachaData", GachaMusicCommentList=[{"id": group * 10 + number, "commenttype": group + 1, "comment_des": words(line)} for number, line in enumerate(lines, 11)])

# --- Bags: three more shelves for each.
for kind, first, step, prices in ((1, 40, 10, (80, 120, 200)), (0, 60, 20, (60, 100, 160))):
    for bought, price in enumerate(prices):
        table("BagExtendData", BagExtendList=[{
            "id": (2 - kind) * 10 + bought + 1, "bag_type": kind, "min": bought, "max": bought, "cost_type": MOONSTONE, "bag_cost": price, "bag_extend": first + step * (bought + 1), "max_level": len(prices)}])
