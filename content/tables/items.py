"""What an item id means, and the items themselves."""
from table import rows, table

table("ConstantData",
      ItemIdConfiglist=rows("id type idMin idMax", (1, 1, 1000000, 1999999), (2, 2, 2000000, 2999999), (3, 3, 11000000, 26000000)),
      initialUnitsList=rows("id unitID type enable inTeam heroStar level", (1, 100101, 1, 1, 1, 3, 1)))
