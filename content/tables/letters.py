"""What the game itself says in chats, and the letters that it writes."""
from table import table

WORLD, GUILD, HORN = 1, 3, 5

table("SystemChatData", SystemChatList=[
    {"id": id, "type": 1, "showchannel": channels, "des": f"SYSTEM_CHAT_{id}"}
    for id, channels in {1001: [WORLD], 1002: [WORLD], 1003: [WORLD], 1004: [WORLD], 1005: [WORLD], 1006: [WORLD], 2001: [WORLD], 3000: [WORLD], 3001: [], 3002: [], 3003: [], 3004: []}.items()])

table("MailData", mailList=[
    {"id": 1, "unreadicon": "ui://Common/icon_gift", "title": "Welcome to the lake", "content": "Good evening, {0}!\n\nThe watch has kept a bed and a lantern for you. Take what is in this letter, and ask at the gate for Mira.\n\n[url=https://example.org/news]What is new[/url]", "validtime": 30, "dropboxid": 62000004},
    {"id": 2, "unreadicon": "ui://Common/icon_scroll", "title": "From the keeper of the bridge", "content": "Dear {0},\n\nthe bridge is closed tonight while the lanterns are changed. Whoever has to cross may ask the ferryman.", "validtime": 7, "dropboxid": 0}])
