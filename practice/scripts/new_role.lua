-- What a player has at the very beginning.
local LEADER, HERO = 1, 2  -- kinds of units

function allLessons()
    local all = {}
    for i, row in ipairs(tables.GuideData.guideList.rows) do all[i] = row.id end
    return all
end

-- For those who only keep players company, so that a list of them shows many faces.
function portraitOf(number)
    local portraits = tables.PlayerHeadData.playerHeadList.rows
    return portraits[number % #portraits + 1].id
end

-- Completes a role: whatever it already has stays. So a test may write { guid = 8, charname = 'Mira', level = 3 }.
function complete(role)
    if role.heroes then return role end
    local function default(values)
        for key, value in pairs(values) do
            if role[key] == nil then role[key] = value end
        end
    end
    -- Who begins behind the opening has had the lessons, unless it says otherwise: newbiecomplete = {}.
    if (role.checkpoint or settings.checkpoint) >= constant('initial_novice_end') then default { newbiecomplete = allLessons() } end
    local first = function(list) return list.rows[1] and list.rows[1].id or 0 end
    default {
        portrait = first(tables.PlayerHeadData.playerHeadList), portraitframe = first(tables.PlayerHeadData.playerFrameList), level = 1, exp = 0,
        gold = 20000, currency_1 = 500, currency_2 = 0, laststaminarecover = now(), createtime = now(), checkpoint = settings.checkpoint, guildid = 0,
        secretareatimes = constant('secretarea_time_limit'), herobag_extendtimes = 0, equipbag_extendtimes = 0, assist_hero = 0, forbid_apply = false, gachatimes = 0, payment = 0,
        newbiecomplete = {}, buytimeslist = { list = {} }, currency_exchange = {},
        heroes = {}, leaders = {}, beasts = {}, items = {}, equips = {}, teams = {}, mainteam = 0, levels = {}, starBoxes = {}, groups = {},
        fashions = {}, mails = {}, shops = {}, bought = {}, buffs = {}, draws = {}, missions = {}, boxes = {}, day = today(),
    }
    for i = 1, 10 do default { ['token_' .. i] = 0 } end
    default { stamina = maxStamina(role) }
    local team = { 0, 0, 0, 0, 0, 0 }
    for _, row in ipairs(tables.ConstantData.initialUnitsList.rows) do
        local unit = row.type == LEADER and newLeader(role, row.unitID) or row.type == HERO and newHero(role, row.unitID, row.heroStar, row.level)
            or newBeast(role, row.unitID, row.level)
        if row.inTeam > 0 then team[row.inTeam] = unit.guid end
    end
    role.teams[1] = { tag = 1, name = '', heroes = team }
    gainAll(role, { { 41003010, 60 }, { 41005010, 5 }, { 20000001, 3 } })
    findGifts(role)
    for _, picture in ipairs({ role.portrait, role.portraitframe }) do role.items[picture] = 1 end
    forgetChanges()
    return role
end
