-- The secret islands' entrance, and the halidoms that players take there.
local SLOTS = 6

-- What a player has reached there: `difficulty` is the highest level won, `worn` the halidoms' ids by slot (0 for none), `halidoms`
-- their records by id.
function secretOf(role)
    role.secret = role.secret or { difficulty = 0, worn = { 0, 0, 0, 0, 0, 0 }, halidoms = {} }
    return role.secret
end

-- One record a slot, empty ones too.
function halidomBox(role)
    local secret, box = secretOf(role), {}
    for slot = 1, SLOTS do box[slot] = secret.halidoms[secret.worn[slot]] or {} end
    return box
end

-- Another copy of a halidom: the record as it is then.
function gainHalidom(role, id)
    local row, halidoms = need(tables.SecretareaData.SecretareaHalidomAndCurseList[id], codes.unknown), secretOf(role).halidoms
    local halidom = halidoms[id]
    if not halidom then
        halidoms[id] = { id = id, level = 0, exp = 0 }
        return { id = id, level = 0, exp = 0 }
    end
    if halidom.level < row.levelmax then
        local level = find(tables.SecretareaData.SecretareaHalidomLevelList, { propertyid = row.propertyid, level = halidom.level })
        halidom.exp = halidom.exp + row.singleexp
        if halidom.exp >= level.nextlevelexp then halidom.level, halidom.exp = halidom.level + 1, 0 end
    else
        gain(role, GOLD, row.goldprice)
    end
    return { id = id, level = halidom.level, exp = halidom.exp }
end

local season = tables.SecretareaData.SecretareaInfoList

-- The map of each level: the first that the season has for it.
function secretMaps()
    local maps, group = {}, tables.SecretareaData.SecretareaMapGroupList[season.rows[1].mapgroupid]
    for level = 1, 12 do maps[level] = group['level_' .. level .. '_resrve_1'] end
    return maps
end

function secretCurses()
    local curses = {}
    for _, row in ipairs(tables.SecretareaData.SecretareaHalidomAndCurseList.rows) do
        if row.iscurse == 1 then curses[#curses + 1] = row.id end
    end
    return curses
end

answer('CGSecretAreaInfo', function(role)
    local secret = secretOf(role)
    return { halidomlist = inOrder(secret.halidoms, true), halidombox = halidomBox(role), difficulty = secret.difficulty, maplist = secretMaps(), cursehalidomlist = secretCurses() }
end)

-- What the player wears from now on, slot by slot. On a way everybody sees it.
answer('CGSecretAreaEquipHalidom', function(role, request)
    local secret, worn = secretOf(role), {}
    need(#request.halidombox <= SLOTS and request.inroom == (role.secretRun ~= nil), codes.unknown)
    for slot = 1, SLOTS do
        local record = request.halidombox[slot - 1]
        local id = record and record.id or 0
        need(id == 0 or secret.halidoms[id] and tables.SecretareaData.SecretareaHalidomAndCurseList[id].position == slot, codes.unknown)
        worn[slot] = id
    end
    secret.worn = worn
    if role.secretRun then
        local boxes = halidomBoxes(role.secretRun)
        for _, member in ipairs(role.secretRun.members) do
            push(member.role, function() tellAfter('GameMessage_RCHalidomBoxUpdateRET', { result = 0, playerhalidombox = boxes }) end)
        end
    end
    return { inroom = request.inroom, halidombox = halidomBox(role) }
end)

-- The halidoms of all who are on a way.
function halidomBoxes(run)
    local boxes = {}
    for i, member in ipairs(run.members) do boxes[i] = { playerguid = member.role.guid, halidombox = halidomBox(member.role) } end
    return boxes
end

answer('CGBuySecretAreaTimes', function(role)
    payAside(role, { { constant('secretarea_time_currency'), constant('secretarea_time_cost') } })
    role.secretareatimes = role.secretareatimes + 1
    changed.attr.secretareatimes = true
    return { secretareatimes = role.secretareatimes }
end)
