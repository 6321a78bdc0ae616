"""Guilds: what each role may do, what founding one costs, their arms, and what members get."""
from table import numbered, rows, table, text

PRESIDENT, MEMBER = 1, 4
MOONSTONE, GOLD, GUILD_SEAL = 13000000, 15000000, 26000000
CHECK_IN_BOX, CHECK_IN = 60200001, 1

# A right over others reaches all members whose role has this number or a larger one; 0 is none. `auto` are the hours after which an
# absent president may be followed.
table("GuildData",
      GuildPowerConfigList=rows("id title num1 num2 num3 num4 num5 appoint banword allowin demand kickout an purpose display auto",
                                (PRESIDENT, "President", 1, 1, 1, 1, 1, 1, 2, 1, 1, 2, 1, 1, 1, 0),
                                (2, "Deputy", 1, 1, 2, 2, 3, 3, 3, 1, 1, 3, 1, 1, 1, 72),
                                (3, "Warden", 2, 3, 4, 5, 6, 0, 4, 1, 0, 4, 0, 0, 1, 120),
                                (MEMBER, "Member", 30, 35, 40, 45, 50, 0, 0, 0, 0, 0, 0, 0, 0, 168)),
      GuildConstanList=[{"id": number, "name": name, "value": str(value)} for number, (name, value) in enumerate({
          "PresidentID": PRESIDENT, "MemberID": MEMBER, "MaxGuildAnnouncement": 80, "MinNameLength": 2, "MaxNameLength": 16,
          "CreateCostCurrency": MOONSTONE, "CreateCostCurrencyNum": 200, "ChangeCostCurrency": MOONSTONE, "ChangeCostCurrencyNum": 100,
          "GuildCheckInSort": CHECK_IN, "OnceSignContribution": CHECK_IN_BOX}.items(), 1)])

words = numbered(7200000)
table("GuildData", GuildIconList=[{"id": number, "picID": f"guild_{number}", "sort": number, "name": words(name), "description": words(about)} for number, (name, about) in enumerate((
    ("The star", "Sailors trust it, and thieves."), ("The flame", "Please keep away from the library."), ("The bloom", "Older than the town, and still growing."),
    ("The moon", "For those who are awake when others sleep."), ("The blade", "Drawn seldom, and polished every day."), ("The wave", "It always comes back."),
    ("The wings", "Whoever wears them is late for nothing."), ("The shield", "It leans a little. It has never fallen.")), 1)])

table("GuildData", GuildWelfareViewList=[{"id": CHECK_IN, "name": words("Evening roll call"), "sort": 1, "pic": "guild_3", "description": words("Say that you are here, once a day, and the guild thanks you.")}])

table("DropData", dropBoxlist=[{"id": CHECK_IN_BOX, "name": words("Thanks of the guild"), "description": words("For being there."), "Icon": "box_gold", "colorQuality": 3,
                                "showItem1": GUILD_SEAL, "showNum1": 50, "showItem2": GOLD, "showNum2": 1000}])
