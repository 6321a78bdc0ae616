--[[ The weather has turns of its own, but no place on the field. ]]
local Weather = {}

local weatherHero, weatherPos = 10000, 102
local level = { off = 1, on = 2 }

-- A number of rounds between two bounds.
local function roundsOf(bounds)
    local from, to = bounds[0] or 0, bounds[1] or 0
    return math.random(math.min(from, to), math.max(from, to))
end

function Weather:InitWeather(rules)
    self.weather = {}
    if not rules or rules.weatherId < 1 then return end
    local strength = { Attack = 0, CriRate = 0, CriDamage = 0, ExceptionRate = 100, Speed = 1 }
    self.weather = {
        rules = rules, isOn = false, changes = roundsOf(rules.initialWeatherChangeRound),
        unit = {
            pos = weatherPos, attr = strength, buffs = {}, talents = {}, hp = 1, guid = 0, skillsUsed = {}, timeline = 0, states = {},
            record = NewRecord('BattleHeroInfo', { id = weatherHero, pos = weatherPos, aiType = 3, timeline = self.barLength, attr = { hp = 1, MaxHp = 1, originMaxHp = 1 } }),
        },
    }
end

--[[ Whether the next turn is the weather's: as it sets in, and now and then while it lasts. ]]
function Weather:WeatherActs()
    local weather = self.weather
    if not weather.unit then return false end
    local rules = weather.rules
    weather.skill = nil
    if self.round >= weather.changes then
        weather.isOn = not weather.isOn
        -- The same bounds tell how long it lasts and how long it stays away.
        weather.changes = self.round + math.max(1, roundsOf(rules.weatherChangeRound_1))
        weather.acts = self.round + math.max(1, roundsOf(rules.weatherChangeRound_2))
        weather.skill = weather.isOn and rules.skillId_1
    elseif weather.isOn and self.round >= weather.acts then
        weather.acts = self.round + math.max(1, roundsOf(rules.weatherChangeRound_2))
        weather.skill = rules.skillId_2
    end
    return weather.skill and self.tables.skills[weather.skill] ~= nil or false
end

function Weather:WeatherRecord()
    local weather = self.weather
    return weather.unit and { weatherId = weather.rules.weatherId, weatherLevel = weather.isOn and level.on or level.off } or nil
end

--[[ The weather aims at nobody: what it does shows at once, beside its own action. ]]
function Weather:ActWeather(skill)
    local unit, cause = self.weather.unit, { skill = skill, blows = 1, struck = {} }
    for _, group in ipairs(skill.groups) do
        for _, target in ipairs(self:TargetsOf(unit, group)) do
            for _, operations in ipairs(group) do self:Run(operations, unit, target, cause) end
        end
    end
end

return Weather
