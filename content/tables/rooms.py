"""What several players do together: rooms for teams, matches against each other, and what a place in the rankings brings."""
from table import rows, table, text

TOGETHER, DUNGEON = 71, 100  # the kind of play, and how the server leads it
text("ROOM_TOGETHER_LOCKED", "Win the one before first.")

# Costs are those of the levels; each names the other (levels.py).
table("TeamData",
      TeamIndexList=rows("id preroomtype priority instance_des instancepic limitid", (TOGETHER, DUNGEON, 1, text(5000710, "The warlock's hall"), "level_3", TOGETHER)),
      TeamRoomList=rows("id instanceid preroomtype difficulty difficulty_des grouptype limitid physical consumeitem itemnum levelid lockprompt",
                        (7101, TOGETHER, DUNGEON, 1, text(5000711, "Together"), 0, 0, 12, 0, 0, 37101, "ROOM_TOGETHER_LOCKED"),
                        (7102, TOGETHER, DUNGEON, 2, text(5000712, "All together"), 1, 0, 12, 0, 0, 37102, "ROOM_TOGETHER_LOCKED")))
table("InstanceUnlockData", InstanceUnlockList=[{"id": TOGETHER, "unlocklv": 1, "oddevenopen": 0, "lockprompt": "LOCKED"}])

# --- Matches: six grades of three stars each.
GRADES = ("Ferry hand", "Lantern bearer", "Bridge guard", "Lake captain", "Tower knight", "Moon champion")
table("PVPData",
      PVPConstanList=rows("id name value style", (1, "choose_time", "60", 0), (2, "season_days", "28", 0), (3, "win_coins", "12", 0), (4, "lose_coins", "4", 0)),
      PVPIntegralRuleList=[{
          "id": number, "level": number, "level_icon": f"grade_{number}", "levelnum": 1, "level_name": text(5000720 + number, name), "upgrade_star": 3, "win_add_star": 1,
          "continuous_winning_award": 3, "continuous_winning_add_star": 1, "lose_reduce_star": int(number > 1), "pvpcoin_upper_limit": 60 + 40 * number, "pvpcoin_drop": 10 + 2 * number,
          "losepvpcoindrop": 3 + number, "reset_level": max(1, number - 1), "battle_sence": [900001]} for number, name in enumerate(GRADES, 1)])
