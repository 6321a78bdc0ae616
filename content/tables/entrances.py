"""Which doors are open to whom. A window without a line here stays closed."""
from table import rows, table, text

text("LOCKED_LEVEL_5", "Opens at level 5.")
text("LOCKED_LEVEL_8", "Opens at level 8.")
text("LOCKED_SHORE", "Opens when you have won the last battle of the lake.")
text("LOCKED", "This place is not open yet.")

OPEN = ("MainMapWindow GachaMainWindow HeroDevelopWindow SocialWindow LeaderDevelopWindow SpiritAnimalMainWindow MissionWindow ShopWindow PVPChooseWindow GuildWindow InfiniteTowerWindow ChallengeInstanceWindow "
        "AwakeWindow ArenaWindow SearchGodWindow ActivityInstanceWindow MailWindow PreRoomPlatformWindow").split()
table("EntranceUnlockData", EntranceUnlockList=[{"id": id, "window": window, "unlocklv": 1, "prompt_des": "LOCKED"} for id, window in enumerate(OPEN, 1)])
table("EntranceUnlockData", EntranceUnlockList=rows(
    "id window unlocklv unlocklevel unlockfunction prompt_des", (20, "PVPMainWindow", 5, 0, [], "LOCKED_LEVEL_5"), (21, "ExpeditionWindow", 8, 0, [], "LOCKED_LEVEL_8"), (22, "SecretAreaEntranceWindow", 1, 10107, [], "LOCKED_SHORE"), (23, "HeroCombineWindow", 5, 0, [], "LOCKED_LEVEL_5")))

# Duels are always open; the arena counts its points for an hour of the night.
table("EntranceUnlockData", DailySystemControlList=[{"id": 1, "opentype": 0}, {"id": 2, "opentype": 0, "closetype1": 1, "closestarttime1": "04:00:00", "closeendtime1": "05:00:00"}])
