-- What units carry from one fight to the next: hit points, 0 for unhurt, below 0 for the fallen. An expedition and the secret area each
-- have a field of their own in the units (`hp`, `secretHp`), which the client sees in their records.
--     startRoom { hp = woundsOf(role, 'hp'), foes = run.foes, finished = function(_, victory, stat, battle) run.foes = keepWounds(role, 'hp', battle) end }

local function unitsOf(role)
    local units = {}
    for _, kind in ipairs({ 'leaders', 'beasts', 'heroes' }) do
        for guid, unit in pairs(role[kind]) do units[guid] = unit end
    end
    return units
end

function woundsOf(role, field)
    local left = {}
    for guid, unit in pairs(unitsOf(role)) do left[guid] = unit[field] end
    return left
end

-- In a battle the fallen have 0, which would mean unhurt.
local function left(unit)
    return unit.hp < 1 and -1 or unit.hp < unit.base.MaxHp and unit.hp or 0
end

-- Notes down how everybody left the battle. Gives the enemies' wounds by their places, for the next try.
function keepWounds(role, field, battle)
    local own, foes = unitsOf(role), {}
    for pos, unit in pairs(battle.units) do
        local mine = unit.team == 1 and not unit.summoned and own[unit.record.ownerHeroGuid]
        if mine then mine[field] = left(unit) end
        if unit.team == 2 and not unit.summoned then foes[pos] = left(unit) end
    end
    return foes
end

-- Below 0 for the fallen, who can't fight on.
function canStand(unit, field) return (unit[field] or 0) >= 0 end

function healAll(role, field)
    for _, unit in pairs(unitsOf(role)) do unit[field] = 0 end
end
