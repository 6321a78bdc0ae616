-- Chats: everybody's channel, teams, guilds, horns, and private lines, which wait for whoever is away.
local function speaker(role)
    return {
        guid = role.guid, name = role.charname, portrait = role.portrait, portraitframe = role.portraitframe, level = role.level, time = now(),
        guildguid = role.guildid, guildrole = role.guildrole,
    }
end

local function everybodyElse(role, fields, test)
    for guid, other in pairs(everyRole()) do
        if other ~= role and other.player and other.player.open and (not test or test(other)) then other.player:send('GameMessage_GCChatRET', fields) end
    end
end

-- With whom he talked, the latest first.
local function talked(role, guid)
    role.recent = role.recent or {}
    for i, known in ipairs(role.recent) do
        if known == guid then table.remove(role.recent, i) break end
    end
    table.insert(role.recent, 1, guid)
    role.recent[constant('contacts_upper_limit') + 1] = nil
end

local function length(text)  -- in UTF-16 units
    local units = 0
    for _, letter in utf8.codes(text, true) do units = units + (letter > 0xffff and 2 or 1) end
    return units
end

-- The game's own words: say(1001, 'Mira', { 5010, 3, 1 }), or without a player.
function say(id, role, params)
    for i, value in ipairs(params or {}) do params[i] = tostring(value) end
    everybody('GameMessage_GCChatRET', { result = 0, chattype = ChatType.ChatType_system, content = tostring(id), params = params or {}, playerinfo = role and speaker(roleOf(role)) })
end

local function private(role, other, content)
    need(other and other ~= role, codes.unknown)
    talked(role, other.guid)
    talked(other, role.guid)
    local line = { result = 0, chattype = ChatType.ChatType_private, content = content, privateguid = other.guid, playerinfo = speaker(role) }
    if other.player and other.player.open then
        other.player:send('GameMessage_GCChatRET', line)
    elseif other.companion then
        after(1.5, function() private(other, role, 'Hello ' .. role.charname .. '! The lanterns are lit.') end)
    else
        other.waiting = other.waiting or {}
        table.insert(other.waiting, { player = line.playerinfo, content = content })
    end
    return line
end

-- Somebody writes to somebody, for tests: whisper('brom', 'mira', 'Hello')
function whisper(from, to, content) private(people(roleOf(from)), people(roleOf(to)), content) end

answer('CGChat', function(role, request)
    local kind, content = request.chattype, request.content or ''
    need(content ~= '' and length(content) <= constant('top_number_of_horn') // 2, codes.limit)
    needLevel(role, constant('chat_level'))
    local line = { result = 0, chattype = kind, content = content, playerinfo = speaker(role) }
    if kind == ChatType.ChatType_private then return private(role, everyRole()[request.privateguid], content) end
    if kind == ChatType.ChatType_world then everybodyElse(role, line)
    elseif kind == ChatType.ChatType_item then
        line.items = pay(role, { { constant('horn_id'), 1 } })
        everybodyElse(role, { result = 0, chattype = kind, content = content, playerinfo = line.playerinfo })
    elseif kind == ChatType.ChatType_guild then
        need(role.guildid ~= 0, codes.noGuild)
        need((guilds[role.guildid].members[role.guid].silent or 0) <= now(), codes.closed)
        everybodyElse(role, line, function(other) return other.guildid == role.guildid end)
    elseif kind == ChatType.ChatType_team then
        local room = need(role.preRoom, codes.unknown)
        line.preroomid = room.guid
        everybodyElse(role, line, function(other) return other.preRoom == room end)
    else refuse(codes.unknown) end
    return line
end)

answer('CGSendCreateTeamSystemChat', function(role)
    local room = need(role.preRoom, codes.unknown)
    say(2001, role, { room.guid, room.row.id })
    callCompany(room)
    return {}
end)

-- Each line once.
answer('CGGetPrivateChatRecord', function(role)
    local lines = role.waiting or {}
    role.waiting = nil
    return { chatdata = lines }
end)

-- The latest comes last.
local function recently(role)
    local all, reply, talks = everyRole(), { recently = {}, rstatus = {} }, role.recent or {}
    for i = #talks, 1, -1 do
        local guid = talks[i]
        if all[guid] then
            table.insert(reply.recently, guid)
            table.insert(reply.rstatus, isOnline(all[guid]) and 1 or 0)
        end
    end
    return reply
end
answer('CGGetPrivateRecord', recently)

answer('CGDeletePrivateRecord', function(role, request)
    for i, guid in ipairs(role.recent or {}) do
        if guid == request.privateguid then table.remove(role.recent, i) break end
    end
    return recently(role)
end)
