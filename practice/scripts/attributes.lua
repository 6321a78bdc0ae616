-- What makes a unit strong: its own values by star and level, what it wears, its suits, its parts or its weapon.
-- Everything that a designer would turn about `attr` stands here or in the tables.
local columns = { 'HP', 'ATK', 'SPEED', 'DEF', 'CRIRATE', 'criDamage', 'exceptionRate', 'exceptionResist' }
local fields = { 'MaxHp', 'Attack', 'Speed', 'Defence', 'CriRate', 'CriDamage', 'ExceptionRate', 'ExceptionResist' }
PERCENT, FLAT = 1, 2

local function none() return { 0, 0, 0, 0, 0, 0, 0, 0 } end

local function addRow(values, row, names)
    for i, column in ipairs(names or columns) do values[i] = values[i] + (row and row[column] or 0) end
end

-- Percents are of the unit's own value. Rates are percents by themselves, so for them both kinds add up.
local function add(values, own, property, kind, value)
    if not values[property] then return end
    if kind == PERCENT and property <= 4 then value = own[property] * value // 100 end
    values[property] = values[property] + value
end

local function attr(own, worn, unit)
    local record = { InitHp = unit.hp, InitHp_SecretArea = unit.secretHp }
    for i, field in ipairs(fields) do
        local whole = i <= 4
        record[field] = { baseVal = whole and math.floor(own[i]) or own[i], equipVal = whole and math.floor(worn[i]) or worn[i] }
    end
    return record
end

-- Leaders have no stars, but more levels than a hero of one star: the first star that has the level counts.
local function propertyRow(id, star, level)
    for s = star, 6 do
        local row = tables.HeroData.heroPropertylist[id * 10000 + s * 1000 + level]
        if row then return row end
    end
end

-- The pieces of a hero by slot (type * 10 + part), and the bonuses of their suits.
function suitsOf(role, hero)
    local worn, suits = {}, {}
    for _, guid in ipairs(inOrder(hero.worn, true)) do
        local main = mainRow(role.equips[guid])
        if main.equiptype == 1 and main.suitid ~= 0 then worn[main.suitid] = (worn[main.suitid] or 0) + 1 end
    end
    for _, id in ipairs(inOrder(worn)) do
        local row = tables.EquipData.equipSuitList[id]
        for i = 1, 2 do
            local needed = row and row['suitnum' .. i] or 0
            local times = needed > 0 and worn[id] // needed or 0
            if times > 0 then
                suits[#suits + 1] = {
                    id = id, propertytype = row['suit' .. i .. 'propertytype'], addtype = row['suit' .. i .. 'addtype'],
                    value = row['suit' .. i .. '_value'] * times, skillid = row['suit' .. i .. '_skillid'], count = needed, skillnum = times,
                }
            end
        end
    end
    return suits
end

function heroAttr(role, hero, suits)
    local own, worn = none(), none()
    addRow(own, propertyRow(hero.config_id, hero.star_level, hero.level))
    local born = { table.unpack(own) }
    for _, gift in ipairs(hero.awakeList) do add(own, born, gift.propertytype, gift.addtype, gift.value) end
    for _, guid in pairs(hero.worn) do
        local piece = role.equips[guid]
        for _, one in ipairs({ piece.main_attr, piece.affix_attr, table.unpack(piece.sub_attr) }) do
            add(worn, own, one.propertytype, one.addtype, one.value)
        end
    end
    for _, suit in ipairs(suits) do add(worn, own, suit.propertytype, suit.addtype, suit.value) end
    return attr(own, worn, hero)
end

-- A beast's body and parts each have rows by level; the body's has all of its health.
function beastAttr(beast)
    local own, worn = none(), none()
    local parts = tables.GodbeastData.godbeastList[beast.config_id]
    local function part(i, level) return parts and tables.GodbeastData.GodbeastExpList[(parts.godbeastEquip[i + 1] or 0) * 1000 + level] end
    addRow(own, propertyRow(beast.config_id, 1, beast.level))
    own[1] = 0
    addRow(own, part(0, beast.level))
    for i, level in ipairs(beast.equip_levels) do addRow(worn, part(i, level)) end
    return attr(own, worn, beast)
end

-- A leader adds what his points and his weapon give.
function leaderAttr(role, leader)
    local own, worn = none(), none()
    addRow(own, propertyRow(leader.config_id, 1, role.level))
    local rule = tables.LeaderMainData.LeaderPropertyAdjustList[leader.config_id]
    if rule then
        local _, hp, atk, faster, slower, def, cri = table.unpack(leader.attrivutes_levels)
        own[1] = own[1] + hp * rule.hpplus + slower * rule.speeddownadd
        own[2] = own[2] + atk * rule.atkplus + slower * rule.speeddownadd
        own[3] = own[3] + faster * rule.speedup - slower * rule.speeddown
        own[4] = own[4] + def * rule.defplus + slower * rule.speeddownadd
        own[5] = own[5] + cri * rule.crirateplus
    end
    addRow(worn, tables.LeaderMainData.LeaderFabaoPropertyList[leader.fabao_id * 10000 + leader.fabao_level],
        { 'hp', 'atk', 'speed', 'def', 'crirate', 'cridamage', 'exceptionrate', 'exceptionresist' })
    return attr(own, worn, leader)
end
