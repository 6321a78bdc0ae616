-- When things are open that aren't always there, by the rows of InstanceUnlockData. Days change at midnight of UTC+8.
local CLOSED_ALWAYS = {}

local function clock() return now() + 8 * 3600 end  -- as if it were UTC
function weekday() return (clock() // 86400 + 3) % 7 + 1 end  -- Monday is 1

-- "10:00:00" today, or "2026-12-24 10:00:00".
local function moment(text)
    local date, time = text:match('^(.-) (.+)$')
    local hour, minute, second = (time or text):match('^(%d+):(%d+):?(%d*)')
    local day = clock() // 86400 * 86400
    if date then
        local year, month, number = date:match('(%d+)%D(%d+)%D(%d+)')
        day = os.time({ year = year, month = month, day = number, hour = 12 })
        day = day // 86400 * 86400
    end
    return day + hour * 3600 + minute * 60 + (tonumber(second) or 0)
end

-- By weekdays and hours.
function isScheduled(row)
    local days = type(row.weekopen) == 'table' and row.weekopen or CLOSED_ALWAYS
    local from, to = row.starttime, row.endtime
    local hours = type(from) == 'string' and from ~= '' and type(to) == 'string' and to ~= ''
    if #days == 0 then return not hours end
    local today = false
    for _, day in ipairs(days) do today = today or day == weekday() end
    return today and (not hours or moment(from) <= clock() and clock() <= moment(to))
end

-- Refuses whoever hasn't come far enough, and on the wrong days of the month. Without a row nothing is asked.
function checkOpening(role, id)
    local row = tables.InstanceUnlockData.InstanceUnlockList[id]
    if not row then return end
    needLevel(role, row.unlocklv)
    need(row.unlocklevel == 0 or won(role, row.unlocklevel), codes.before)
    local odd = tonumber(os.date('!%d', clock())) % 2 == 1
    need(row.oddevenopen == 0 or row.oddevenopen == (odd and OddevenOpen.ODDEVENOPEN_ODD or OddevenOpen.ODDEVENOPEN_EVEN), codes.closed)
    return row
end
