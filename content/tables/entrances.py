"""Which doors are open to whom. A window without a line here stays closed."""
from table import rows, table, text

text("LOCKED", "This place is not open yet.")


def locked(level=1, shore=False):
    """Says what a closed door asks for: the player's level, and the lake's last battle on the map."""
    if shore:
        return text(f"LOCKED_SHORE_{level}", f"Opens at level {level}, when you have won the last battle of the lake.") if level > 1 else text("LOCKED_SHORE", "Opens when you have won the last battle of the lake.")
    return text(f"LOCKED_LEVEL_{level}", f"Opens at level {level}.") if level > 1 else "LOCKED"



OPEN = ("MainMapWindow GachaMainWindow HeroDevelopWindow SocialWindow LeaderDevelopWindow SpiritAnimalMainWindow MissionWindow ShopWindow PVPChooseWindow GuildWindow InfiniteTowerWindow ChallengeInstanceWindow "
        "AwakeWindow ArenaWindow SearchGodWindow ActivityInstanceWindow MailWindow").split()
table("EntranceUnlockData", EntranceUnlockList=[{"id": id, "window": window, "unlocklv": 1, "prompt_des": "LOCKED"} for id, window in enumerate(OPEN, 1)])
table("EntranceUnlockData", EntranceUnlockList=rows(
    "id window unlocklv unlocklevel unlockfunction prompt_des", (20, "PVPMainWindow", 5, 0, [], locked(5)), (21, "ExpeditionWindow", 8, 0, [], locked(8)), (22, "SecretAreaEntranceWindow", 1, 10107, [], locked(shore=True)),
    (23, "HeroCombineWindow", 5, 0, [], locked(5)), (24, "PreRoomPlatformWindow", 1, 10107, [], locked(shore=True))))

# Duels are always open; the arena counts its points for an hour of the night.
table("EntranceUnlockData", DailySystemControlList=[{"id": 1, "opentype": 0}, {"id": 2, "opentype": 0, "closetype1": 1, "closestarttime1": "04:00:00", "closeendtime1": "05:00:00"}])
