"""How the city's layers move while the player looks around: as parts of the town's own way. What lies behind goes against it."""
from table import rows, table

table("MainCityMoveData", moveDatas=rows("id name speed", (1, "BG_MOVE_SPEED", -0.35), (2, "CARNIVAL_MOVE_SPEED", 0.3), (3, "ACTIVITY_MOVE_SPEED", 0.03), (4, "TEAM_MOVE_SPEED", 0.05), (5, "MAIL_MOVE_SPEED", -0.03), (6, "LANTERN_MOVE_SPEED", 0.5)))
