-- The game's own tables, read on demand: tables.HeroData.heroMainlist[5010].idgroup.
-- Rows stand under their ids; `rows` has them in the order of the file. Columns that a row leaves out are 0.

-- A list that the file lacks is empty, so that half a set of tables still makes a game.
local known = { __index = function(lists, name)
    local list = { rows = {} }
    rawset(lists, name, list)
    return list
end }

-- Files are read when the first of their lists is asked for.
tables = setmetatable({}, { __index = function(all, file)
    local lists = setmetatable({}, { __index = function(lists, name)
        setmetatable(lists, known)
        for list, rows in pairs(readTable(file) or {}) do rawset(lists, list, rows) end
        return lists[name]
    end })
    all[file] = lists
    return lists
end })

-- For what a row may leave out: for _, id in each(row.partList) do ... end
function each(list)
    return ipairs(type(list) == 'table' and list or {})
end

-- The first row, in the file's order, that has these columns.
function find(list, columns)
    for _, row in ipairs(list.rows) do
        local same = true
        for column, value in pairs(columns) do same = same and row[column] == value end
        if same then return row end
    end
end

local constants
function constant(name)
    if not constants then
        constants = {}
        for _, row in ipairs(tables.ConstantData.constantDatas.rows) do constants[row.name] = row.value end
    end
    local text = constants[name] or '0'
    return math.tointeger(tonumber(text)) or tonumber(text) or text
end
