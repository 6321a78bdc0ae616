"""What is bought with real money, and with the stones that it brings: offers, exchange, month cards, parcels, and thanks for all that was ever paid."""
from items import FASHION_COIN, GOLD, GREAT_TICKET, HORN, MOONSTONE, RUBY, STAMINA, TICKET, box
from table import numbered, rows, table

words = numbered(9200000)

# --- Sunstones. What one costs in each money, on phones from the one store and from all others.
for number, (name, stones, rmb, twd, hkd, usd, krw) in enumerate((
        ("A glimmer", 60, 6, 33, 8, 0.99, 1200), ("A handful", 300, 30, 150, 38, 4.99, 5900), ("A purse", 980, 98, 490, 128, 14.99, 19000), ("A casket", 1980, 198, 990, 258, 29.99, 39000),
        ("A chest", 3280, 328, 1690, 428, 49.99, 65000), ("A sunrise", 6480, 648, 3290, 848, 99.99, 119000)), 1):
    table("RechargeData", RechargeList=[{
        "id": number, "title": words(name), "productid": f"sunstones.{stones}", "icon": f"suns_{number}", "content": words(f"{stones} sunstones"), "isrecommand": int(number == 3), "display": 1, "iosid": f"orvane.sunstones.{stones}",
        "currencytype": RUBY, "currencynum": stones, **{f"{money}{store}price": float(price) for money, price in (("rmb", rmb), ("twd", twd), ("hkd", hkd), ("usd", usd), ("krw", krw)) for store in ("IOS", "Android")}}])

table("RechargeData", RechargeExchangeList=rows(
    "id icon name isfirstbuy isrecommand givecurrencytype givecurrencynum firstbuynum giftnum costcurrencytype costcurrencynum",
    (1, "moons_1", words("Moonlight"), 1, 0, MOONSTONE, 60, 60, 0, RUBY, 60), (2, "moons_2", words("Half a moon"), 1, 0, MOONSTONE, 300, 300, 15, RUBY, 300), (3, "moons_3", words("A full moon"), 1, 1, MOONSTONE, 980, 980, 80, RUBY, 980),
    (4, "moons_4", words("A clear night"), 0, 0, MOONSTONE, 1980, 0, 200, RUBY, 1980)))

# --- Month cards: one box each day.
box(60000021, "A day's moon", "month_card", 4, (MOONSTONE, 30), (GOLD, 2000), about="Comes every morning while the card lasts.")
box(60000022, "A day's full moon", "month_card_senior", 5, (MOONSTONE, 90), (TICKET, 1), (STAMINA, 20), about="Comes every morning while the card lasts.")
table("MonthCardData", MonthCardList=rows(
    "id title content isseniormonthcard monthcarddailyitemid seniormonthcarddailyitemid currencyid price currencytype currencynum",
    (1, words("A month's moon"), words("Something every day"), 0, 60000021, 60000022, RUBY, 200, MOONSTONE, 300), (2, words("A month's full moon"), words("Much every day"), 1, 60000021, 60000022, RUBY, 680, MOONSTONE, 900)))

# --- Parcels. The practice server changes some of their times.
ALWAYS, DAY, WEEK, MONTH = range(1, 5)


def parcel(number, name, icon, quality, money, price, *items, limit=(0, 0), **columns):
    row = {"id": 40500 + number, "content": words(name), "currencytype": money, "currencyprice": price, "limitbuytype": limit[0], "limitbuynum": limit[1], "quality": quality, "icon": icon, "itemicon": icon, "priority": number, "onsell": 1, **columns}
    for place, (item, count) in enumerate(items, 1):
        row[f"itemid{place}"], row[f"itemnum{place}"] = item, count
    table("GiftPackData", GiftPackList=[row])


parcel(1, "A traveller's parcel", "box_wood", 2, MOONSTONE, 60, (GOLD, 12000), (52000000, 5), (HORN, 1), tag=1)
parcel(2, "Five tickets", "box_blue", 4, MOONSTONE, 600, (TICKET, 5), limit=(WEEK, 1), tag=7)
parcel(3, "An evening's parcel", "box_violet", 4, MOONSTONE, 120, (TICKET, 1), (46001001, 10), (GOLD, 10000), limit=(DAY, 2), tag=3)
parcel(4, "A golden call", "box_gold", 5, RUBY, 580, (GREAT_TICKET, 5), (MOONSTONE, 300), limit=(MONTH, 2), tag=4)
parcel(5, "The tailor's parcel", "box_red", 4, RUBY, 300, (FASHION_COIN, 60), (GOLD, 30000), limit=(ALWAYS, 1), finishhide=0)

# --- Thanks, by all that a player has ever paid, in hundredths.
for total, name, gifts in ((600, "With the first stone", ((TICKET, 2), (GOLD, 10000))), (5000, "With a purse", ((GREAT_TICKET, 1), (MOONSTONE, 200), (GOLD, 30000))), (20000, "With a casket", ((GREAT_TICKET, 3), (MOONSTONE, 600), (FASHION_COIN, 40))),
                           (65000, "With a sunrise", ((40005010, 1), (GREAT_TICKET, 10), (MOONSTONE, 1500)))):
    number = {600: 1, 5000: 2, 20000: 3, 65000: 4}[total]
    box(60000030 + number, name, "box_gold", 5, *gifts, about="Thank you.")
    table("ActivityData", ForeverTotalRechargeList=[{"id": total, "dropid": 60000030 + number, "title": words(name), "des": words(f"For ¥{total // 100} paid in all")}])
