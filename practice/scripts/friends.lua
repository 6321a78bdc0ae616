-- Friends: role.friends[guid] = { sent, gift, taken, lastassist }, the days on which points went one way or the other.
local OFFLINE, ONLINE = PlayerOnlineStatus.PLAYER_OFFLINE, PlayerOnlineStatus.PLAYER_ONLINE
local NOBODY, APPLIED, FRIEND, ASKED = FriendStatus.FRIENDSTATUS_NOTFRIEND, FriendStatus.FRIENDSTATUS_APPLY, FriendStatus.FRIENDSTATUS_FRIEND, FriendStatus.FRIENDSTATUS_ADD

function people(role)
    role.friends, role.applicants, role.asked = role.friends or {}, role.applicants or {}, role.asked or {}
    return role
end

function everyRole()
    local list = {}
    for _, account in pairs(accounts) do
        if account.role and account.role.heroes then list[account.role.guid] = people(account.role) end
    end
    return list
end

function isOnline(role) return role.companion or role.player ~= nil and role.player.open end

-- Somebody who can be asked to a duel or into a team.
function inviteable(guid)
    local role = everyRole()[guid]
    return need(role and isOnline(role) and role, codes.unknown)
end

local function number(list)
    local count = 0
    for _ in pairs(list) do count = count + 1 end
    return count
end

-- What `role` may know of another player.
function friendRecord(role, other, kind)
    local bond = people(role).friends[other.guid] or {}
    local lent = other.heroes[other.assist_hero]
    return {
        guid = other.guid, friendtype = kind or NOBODY, friendname = other.charname, level = other.level, status = isOnline(other) and ONLINE or OFFLINE,
        portrait = other.portrait, portraitframe = other.portraitframe, lastlogin = other.lastlogin or other.createtime, guildid = other.guildid,
        sendpointstat = bond.sent == today() and 1 or 0, receivepointstat = bond.taken == today() and 2 or bond.gift == today() and 1 or 0,
        assistHero = lent and heroRecord(other, lent), lastassist = bond.lastassist or 0,
    }
end

-- Who plays alone finds company: they say yes to everything, to duels and teams too, and each lends another hero, as strong as himself.
companions = { 'Aldis', 'Berit', 'Corvin', 'Dunja', 'Edda' }
local lent = { 4010, 5020, 6010, 5010, 6020 }
local function company()
    if number(accounts) > #companions then return end
    for i, name in ipairs(companions) do
        local account = name:lower() .. ' (company)'
        if not accounts[account] then
            local level = 4 + i * 2
            newcomer(account, { level = level, companion = true })
            local role = accounts[account].role
            role.charname, role.portrait = name, portraitOf(i)
            for place = 1, 4 do role.teams[1].heroes[place + 2] = newHero(role, lent[(i + place - 2) % #lent + 1], 2 + level // 6, level).guid end
            role.assist_hero = role.teams[1].heroes[3]
        end
    end
end

-- One of them by name, if he is here.
function companion(name)
    company()
    local account = accounts[name:lower() .. ' (company)']
    return account and account.role
end

-- Somebody is told of another one's doing.
local function notify(role, operation, other)
    if role.player and role.player.open then
        role.player:send('GameMessage_GCNotifyFriendRET', { operation = operation, applyerinfo = friendRecord(role, other), friendcount = number(role.friends) })
    end
end

function befriend(one, other)
    for _, pair in ipairs({ { one, other }, { other, one } }) do
        people(pair[1]).friends[pair[2].guid] = {}
        pair[1].applicants[pair[2].guid], pair[1].asked[pair[2].guid] = nil, nil
    end
end

local function list(role, guids, kind, into)
    local all = everyRole()
    for _, guid in ipairs(inOrder(guids)) do
        if all[guid] then into[#into + 1] = friendRecord(role, all[guid], kind) end
    end
    return into
end

answer('CGAskFriendInfo', function(role)
    people(role)
    return { type = 0, friendinfo = list(role, role.asked, ASKED, list(role, role.applicants, APPLIED, list(role, role.friends, FRIEND, {}))) }
end)

answer('CGAskRecentFriendInfo', function(role) return { friendinfo = list(role, role.met or {}, NOBODY, {}) } end)

local operations = {
    [FriendOperateType.FRO_APPLY] = function(role, other)
        need(other and other ~= role and not other.forbid_apply, codes.unknown)
        need(not role.friends[other.guid], codes.taken)
        need(number(role.friends) < constant('friend_limit'), codes.limit)
        role.asked[other.guid], other.applicants[role.guid] = true, true
        if other.companion then
            befriend(role, other)
            after(0.5, function() notify(role, FriendOperateType.FRO_AGREE_APPLY, other) end)
        else notify(other, FriendOperateType.FRO_APPLY, role) end
    end,
    [FriendOperateType.FRO_DEL] = function(role, other, guid)
        need(role.friends[guid], codes.unknown)
        role.friends[guid] = nil
        if other then
            other.friends[role.guid] = nil
            notify(other, FriendOperateType.FRO_DEL, role)
        end
    end,
    [FriendOperateType.FRO_AGREE_APPLY] = function(role, other)
        need(other and role.applicants[other.guid], codes.unknown)
        need(number(role.friends) < constant('friend_limit') and number(other.friends) < constant('friend_limit'), codes.limit)
        befriend(role, other)
        notify(other, FriendOperateType.FRO_AGREE_APPLY, role)
    end,
    [FriendOperateType.FRO_REFUSE_APPLY] = function(role, other, guid)
        role.applicants[guid] = nil
        if other then
            other.asked[role.guid] = nil
            notify(other, FriendOperateType.FRO_REFUSE_APPLY, role)
        end
    end,
    [FriendOperateType.FRO_REFUSE_ALL] = function(role)
        for guid, other in pairs(everyRole()) do
            if role.applicants[guid] then other.asked[role.guid] = nil end
        end
        role.applicants = {}
    end,
    [FriendOperateType.FRO_FORBID_APPLY] = function(role) role.forbid_apply = true end,
    [FriendOperateType.FRO_ALLOW_APPLY] = function(role) role.forbid_apply = false end,
}

answer('CGOperateFriend', function(role, request)
    local operation = need(operations[request.operation], codes.unknown)
    operation(people(role), everyRole()[request.playerguid], request.playerguid)
    return { operation = request.operation, playerguid = request.playerguid, friendcount = number(role.friends) }
end)

answer('CGSearchFriend', function(role, request)
    local found = {}
    for guid, other in pairs(everyRole()) do
        if other ~= role and (guid == request.guid or other.charname == request.playername) then found[#found + 1] = friendRecord(role, other) end
    end
    return { playerinfo = found }
end)

answer('CGRequireRandomPlayer', function(role, request)
    company()
    local found = {}
    for guid, other in pairs(everyRole()) do
        if other ~= role and not role.friends[guid] and #found < 10 then found[#found + 1] = friendRecord(role, other) end
    end
    return { ranType = request.ranType, FriendInfo = found }
end)

answer('CGSendFriendPoint', function(role, request)
    local bond, other = need(people(role).friends[request.friendguid], codes.unknown), everyRole()[request.friendguid]
    need(bond.sent ~= today(), codes.taken)
    bond.sent = today()
    if other then other.friends[role.guid].gift = today() end
    if other and other.companion then bond.gift = today() end
    return { friendguid = request.friendguid }
end)

answer('CGRequireFriendPoint', function(role, request)
    local bond = need(people(role).friends[request.friendguid], codes.unknown)
    need(bond.gift == today() and bond.taken ~= today(), codes.taken)
    bond.taken = today()
    gain(role, 22000000, constant('friend_everytime'))
    return { friendguid = request.friendguid, token_6 = role.token_6 }
end)

-- A friend's hero may come along once a day. What the client says of him is checked first, and the time is the server's.
function mayBorrow(role, help)
    if not help or (help.assistfriend or 0) == 0 then return end
    local bond, other = need(people(role).friends[help.assistfriend], codes.unknown), need(everyRole()[help.assistfriend], codes.unknown)
    need(other.assist_hero == help.assistheroguid and other.heroes[other.assist_hero], codes.unknown)
    need(not bond.lastassist or (bond.lastassist + 8 * 3600) // 86400 ~= calendarDay(), codes.taken)
end
function borrow(role, help)
    if help and (help.assistfriend or 0) ~= 0 then
        help.assisttime = now()
        role.friends[help.assistfriend].lastassist = help.assisttime
    end
    return help
end
