"""What players read when the server refuses something. The numbers are agreed with it; what follows an underscore only developers see."""
from table import rows, table

HIGHEST = 20  # the player's level

table("ServerErrorData", ServerErrorList=rows(
    "id key ChineseSimplified",
    (1, "ERR_FAILED", "That did not work._failed"),
    (7, "ERR_BUSY", "The server is busy. Some things may be missing._busy"),
    (1001, "ERR_MONEY", "You don't have enough gold._gold below price"),
    (1002, "ERR_NAME_TAKEN", "This name is taken already._duplicate name"),
    (1003, "ERR_MATERIAL", "You lack something for this._material below price"),
    (1004, "ERR_STAMINA", "You need more stamina._stamina below price"),
    (1005, "ERR_UNKNOWN", "That isn't there any more._unknown id"),
    (1006, "ERR_IN_USE", "That is in use: locked, worn, lent or on guard._in use"),
    (1007, "ERR_LIMIT", "There is no more than that._limit reached"),
    (1008, "ERR_BAG_FULL", "There is no room left. Extend your bag first._bag full"),
    (1009, "ERR_TOO_LOW", "You aren't that far yet._level or step too low"),
    (1010, "ERR_TAKEN", "You have that already._taken"),
    (1011, "ERR_CLOSED", "That isn't open now._closed"),
    (1012, "ERR_WRONG_MATERIAL", "These don't fit._wrong material"),
    (1013, "ERR_MEMBER_NOT_READY", "{0} isn't ready yet._member not ready or gone"),
    (1014, "ERR_MEMBER_POOR", "{0} lacks stamina or a ticket._member can't pay"),
    (1015, "ERR_MEMBER_TOO_LOW", "{0} isn't that far yet._member too low"),
    (1016, "ERR_OTHERS_NOT_READY", "The others aren't ready yet._choice not complete"),
    (1017, "ERR_BEFORE", "Win the battle before this one first._level before not won"),
    (1018, "ERR_FIGHTING", "A battle isn't over yet. The city leads you back to yours._in a fight"),
    (1019, "ERR_IN_TEAM", "Leave your team first._in a team"),
    (3545, "ERR_ROOM_GONE", "The room is no longer there._no such room"),
    (6003, "ERR_INVITER_LEFT", "The other player has left._inviter offline"),
    (4020, "ERR_REVENGE_OVER", "This attack can't be repaid any more._revenge closed before the fight"),
    (4021, "ERR_REVENGE_DONE", "You have repaid this attack already._revenge taken"),
    (4022, "ERR_REVENGE_GONE", "It's too late for revenge: the points of that attack are counted._no such record"),
    (4602, "ERR_GOODS_CHANGED", "The goods have just changed. Look again._goods version"),
    *((1100 + level, f"ERR_LEVEL_{level}", f"You need level {level} for that._level too low") for level in range(1, HIGHEST + 1)),
    *((1200 + level, f"ERR_STORY_{level}", f"You need level {level} for this battle. Those on the map take you there._level too low for the story") for level in range(1, HIGHEST + 1))))
