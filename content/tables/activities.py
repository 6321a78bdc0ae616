"""What happens in the city for a time: a present for every day, the carnival, and a fund that grows with its owner. The server sends these; scripts show them."""
from table import rows, table

SIGN, CARNIVAL, FUND = 1, 2, 3
GOLD, MOONSTONE, STAMINA, TICKET, MOON_AT_NOON = 15000000, 13000000, 12000000, 20000001, 43006012

table("ActivityData", ActivityCenterList=rows(
    "id name type tag des explain", (1, "A light for every day", SIGN, 1, "Whoever visits the lake each day finds something on the quay.", "Seven days make a round, and then it begins anew."),
    (2, "The lantern carnival", CARNIVAL, 2, "Three days of lights, boats and songs.", "Everything that you do for the carnival brings it a lantern nearer."), (3, "The growing purse", FUND, 3, "A purse that fills while you grow.", "It costs 300 moonstones, once.")))
table("ActivityData", MonthClockList=rows("id month day rwardid num special", *((day, 0, day, item, number, int(day == 7)) for day, (item, number) in enumerate(
    ((GOLD, 2000), (STAMINA, 30), (MOONSTONE, 30), (GOLD, 4000), (TICKET, 1), (MOONSTONE, 60), (TICKET, 3)), 1))))
table("ActivityData", CarnivalList=rows("id groupid missiongroup", (901, 2, 901), (902, 2, 902), (903, 2, 903)))
table("ActivityData", CarnivalRewardList=rows("id groupid itemid num rewardid", (1, 2, MOONSTONE, 50, 2), (2, 2, TICKET, 2, 4), (3, 2, MOON_AT_NOON, 1, 6)))
table("ActivityData", GrowthFundList=rows("id level reward", (1, 1, 150), (2, 5, 200), (3, 10, 300), (4, 15, 400)))
