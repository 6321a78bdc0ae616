"""The lessons: what they begin with, and their steps. They stand in a row, and the first that fits is given."""
from table import numbered, rows, table

says = numbered(8120001)
CITY, TAP = "MainCityWindow", "ui_dianji_texiao"


def lesson(id, next, begins, *steps):
    """`begins` are up to three conditions with their parameter; steps are kinds with their parameters."""
    first = (id % 1000 + 1) * 100
    row = {"id": id, "nextid": next, "contentList": [first + number for number in range(len(steps))]}
    for number, (condition, parameter) in enumerate(begins, 1):
        row |= {f"condition{number}": condition, f"param{number}1": str(parameter)}
    table("GuideData", guideList=[row])
    table("GuideData", guideContentList=[
        {"id": first + number, "contentType": kind, **{f"param{place}": str(value) for place, value in enumerate(values, 1)}} for number, (kind, *values) in enumerate(steps)])


# A newcomer summons his first companion, and it costs him nothing.
lesson(99999, 1, [("OPEN_WINDOW", CITY)],
       ("SCROLL_MAINCITY", 100),
       ("ENTRANCE_TIP", CITY, "MainView/LuckyButton", 0, "toren", says("Nobody walks alone here. Somebody waits in the circle for you, and the first one comes for nothing."), TAP),
       ("FORCE_TOUCH", CITY, "MainView/LuckyButton", TAP),
       ("LABORER",),
       ("GO_MAINCITY",))
# Then he goes where the story begins.
lesson(1, 2, [("OPEN_WINDOW", CITY)],
       ("SCROLL_MAINCITY", 50),
       ("ENTRANCE_UNLOCK", says("The story")),
       ("DIALOG", 2001, CITY, "PlayerInformation", ""),
       ("FORCE_TOUCH", CITY, "MainView/StoryButton", TAP),
       ("SDK_COMPLETE_TUR",))
# After the first battle of the map his heroes can grow.
lesson(2, 3, [("LEVEL_END", 10101)],
       ("FORCE_GO", "HeroDevelopWindow", "BattleEndNewWindow", "Return/BackMainCity", TAP))
lesson(3, 4, [("FIRST_OPEN_WINDOW", 10101)],
       ("GO_WINDOW", "HeroDevelopWindow"),
       ("PIC_EXPLAIN", "4200010,HeroLv", "4200011,HeroStar", "4200012,HeroSkill"))
# The other adventures, and farewell.
lesson(4, 0, [("OPEN_WINDOW", "MainMapWindow"), ("LEVEL_PASS", 10101)],
       ("SCROLL_MAINMAP", "right"),
       ("GO_LUAWINDOW", "UI/LuaWindow/FarewellWindow"),
       ("SCROLL_MAINMAP", "left"))
