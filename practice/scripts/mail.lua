-- The mailbox. addMail(role, { title = 'Thanks', context = 'For your help', rewards = { { 15000000, 500 } } }), or { mailid = 3 } for a row of the table.
local function attachments(mail)
    local row = tables.MailData.mailList[mail.mailid]
    if row and row.dropboxid ~= 0 then return contents(row.dropboxid) end
    local list = {}
    for i = 1, #mail.exrewardid, 2 do list[#list + 1] = { mail.exrewardid[i], mail.exrewardid[i + 1] } end
    return list
end

function addMail(role, fields)
    local mail = {
        guid = newGuid(), mailid = fields.mailid or 0, title = fields.title, context = fields.context, sender = fields.sender, readed = 0,
        context_extra = fields.context_extra or {}, createtime = now(), exvalidtime = fields.days or 30, exrewardid = {},
    }
    for _, item in ipairs(fields.rewards or {}) do
        table.insert(mail.exrewardid, item[1])
        table.insert(mail.exrewardid, item[2])
    end
    role.mails[mail.guid] = mail
    changed.mails = changed.mails or {}
    table.insert(changed.mails, mail)
    return mail
end

local function expired(mail) return mail.createtime + mail.exvalidtime * 86400 <= now() end

-- Heroes and pieces need a place before anything is sold. What was won or sent squeezes in.
function hasRoom(role, items)
    local heroes, pieces = 0, 0
    local function look(list)
        for _, item in ipairs(list) do
            local kind = kindOf(item[1])
            if kind == 40 then heroes = heroes + item[2]
            elseif kind == 50 or kind == 63 then pieces = pieces + item[2]
            elseif kind >= 60 and kind <= 62 then look(contents(item[1])) end
        end
    end
    look(items)
    return (heroes == 0 or heroes <= heroRoom(role)) and (pieces == 0 or pieces <= equipRoom(role))
end

answer('CGRequireMailBox', function(role)
    for guid, mail in pairs(role.mails) do
        if expired(mail) then role.mails[guid] = nil end
    end
    return { maillist = inOrder(role.mails, true) }
end)

on.GameMessage_CGReadMail = function(player, request)
    local mail = player.account and player.account.role and player.account.role.mails[request.mailguid]
    if mail and mail.readed == 0 then mail.readed = 1 end
end

answer('CGRequireReward', function(role, request)
    local mail = need(role.mails[request.mailguid], codes.unknown)
    local items = attachments(mail)
    need(mail.readed ~= 2 and #items > 0, codes.taken)
    need(not expired(mail), codes.closed)
    mail.readed = 2
    return { mailguid = mail.guid, rewards = { normal = gainAll(role, items) } }
end)

answer('CGDelMail', function(role, request)
    need(role.mails[request.mailguid], codes.unknown)
    role.mails[request.mailguid] = nil
    return { mailguid = request.mailguid }
end)

-- Read ones, unless something still waits in them.
answer('CGDelAllReadMail', function(role)
    changed.gone = {}
    for _, mail in ipairs(inOrder(role.mails, true)) do
        if mail.readed == 2 or mail.readed == 1 and #attachments(mail) == 0 then
            role.mails[mail.guid] = nil
            table.insert(changed.gone, mail.guid)
        end
    end
    return {}
end)
