"""What heroes wear. A fashion's id is 43000000 + hero id + number; the plain one comes with its hero."""
from heroes import ENEMY, units
from items import FASHION_COIN
from table import numbered, table

words = numbered(3400000)
NORMAL, SHOP, AWAKENING, OTHER, ACTIVITY, MISSION = range(6)


def fashion(id, name, about, way, parameter="", costume=0, quality=3, **columns):
    hero = units[id % 1000000 // 10 * 10]
    figure = hero["Icon"] + (f"_{costume}" if costume else "")
    table("HeroFashionData", HeroFashionMainList=[{
        "id": id, "heroType": hero["heroType"], "herogroupid": hero["idgroup"], "fashionSort": costume, "spineSort": costume, "prefabname": costume, "fashionname": words(name), "des": words(about), "colorQuality": quality,
        "tagQuality": max(0, quality - 3), "icon": figure, "picname": figure, "obtin": way, "parameter": parameter, **columns}])
    table("HeroFashionData", HeroFashionCardList=[{
        "id": id, "heroType": hero["heroType"], "fashionid": id, "icon": id % 1000000, "pagetype": words("A new costume!"), "returnid": FASHION_COIN, "returnnum": 20 * quality}])


for id, row in units.items():
    if row["heroType"] < ENEMY and id % 10 == 0:
        name = row["Icon"].capitalize() if "specialHerotype" not in row else "The cook"
        fashion(43000000 + id, "Everyday clothes", f"{name} feels at home in them.", NORMAL)

# One for each other way.
fashion(43005011, "First Tree", "The dress grew by itself, over one summer.", AWAKENING, str(words("Comes when Sylva awakens")), costume=1, quality=5, isAwake=1)
fashion(43005012, "Festival of lights", "With a hundred little lanterns. They really burn.", SHOP, costume=2, quality=4)
fashion(43006011, "Second verse", "Woven by the tide, and still a little wet.", AWAKENING, str(words("Comes when Lyra awakens")), costume=1, quality=6, isAwake=1)
fashion(43006012, "Moon at noon", "Lyra wore it once in daylight, and the birds went to bed.", ACTIVITY, f"{words('Festival: ')}:2", quality=5)
fashion(43001012, "Captain's gala", "The boots hurt, but she looks taller.", MISSION, f"{words('Task: ')}:2003", costume=2, quality=4)
fashion(43003012, "Sunday apron", "Hardly any holes.", OTHER, str(words("At the bottom of the expedition's last chest")), quality=3, display=1)
