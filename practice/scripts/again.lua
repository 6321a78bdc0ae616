-- What servers say once more, or late. The last message of each type that went to a player is kept; players are named by account or role.
--     sayAgain('mira', 'GameMessage_GCShopBuyRET')  byte for byte, over whatever line he has now
--     sayAgain('mira', 'GameMessage_GCShopBuyRET', 'GameMessage_GCEnterSceneRET')  after the next message of the other type: as a fight begins
--     holdBack('GameMessage_GCShopBuyRET', 8)  from now on these come 8 seconds late; without a number, when letGo('GameMessage_GCShopBuyRET') says so
local said, echoes = {}, {}  -- by the player's guid, by type
local held = {}              -- by type

local function say(role, bytes)
    if role.player and role.player.open then role.player:raw(bytes) end
end

-- By type, as it went out.
function saidTo(name)
    local guid = roleOf(name).guid
    said[guid] = said[guid] or {}
    return said[guid]
end

function sayAgain(name, message, following)
    local role = roleOf(name)
    if not following then return say(role, assert(saidTo(role)[message], message .. ' was never said')) end
    echoes[role.guid] = echoes[role.guid] or {}
    echoes[role.guid][following] = message
end

function holdBack(message, seconds) held[message] = held[message] or { seconds = seconds } end
function letGo(message)
    local late = held[message] or {}
    held[message] = nil
    for _, one in ipairs(late) do say(one.role, one.bytes) end
end

-- Is asked before anything goes out; true keeps it back.
function keepsBack(player, message, bytes)
    local role, late = player.account and player.account.role, held[message]
    if not role then return false end
    saidTo(role)[message] = bytes
    if late and late.seconds then after(late.seconds, function() say(role, bytes) end)
    elseif late then table.insert(late, { role = role, bytes = bytes }) end
    local echo = echoes[role.guid] and echoes[role.guid][message]
    if echo then
        echoes[role.guid][message] = nil
        after(0, function() sayAgain(role, echo) end)
    end
    return late ~= nil
end
