--[[ The battles that the client computes itself: stories, tests, the opening of the game. It calls these functions, and gets its
answers through OnMsgBack. ]]
local Battle = require 'BattleLib/Battle'
local Tables = require 'BattleLib/Tables'

local longestStep = 0.1  -- seconds; a game that was away doesn't make up for it

local rooms, lastGuid = {}, 1 << 40  -- out of the way of the servers' rooms, which are ticked too
local skills, summoned, tables

function Tables.Log(text) BattleLog(text) end

local function protected(what, ...)
    local fine, failure = xpcall(what, debug.traceback, ...)
    if not fine then BattleLog(failure) end
end

function Battle_InitManager() rooms = {} end
function Battle_ExitManager() rooms = {} end

function Battle_CreateRoom()
    lastGuid = lastGuid + 1
    rooms[lastGuid] = {}
    return lastGuid
end

function Battle_DestoryRoom(guid) rooms[guid] = nil end

local function start(guid, init)
    tables = tables or Tables.New(skills, summoned, ConstTableData)
    rooms[guid].battle = Battle.New(tables, init, function(_, name, record)
        if not rooms[guid] then return end
        local id = BattleMsgDefine[name]
        OnMsgBack(guid, id, EncodeRecord(id, record))
    end)
end

function Battle_OnMsg(guid, id, bytes)
    local name = Battle.NameOf(id)
    local record = name and DecodeRecord(name, bytes)
    if not record then return end
    if id == BattleMsgDefine.GameBattle_InitSkill then skills, tables = record, nil
    elseif id == BattleMsgDefine.GameBattle_InitSummoned then summoned, tables = record, nil
    elseif not rooms[guid] then return
    elseif id == BattleMsgDefine.GameBattle_Init then protected(start, guid, record)
    elseif rooms[guid].battle then protected(rooms[guid].battle.Message, rooms[guid].battle, nil, id, record) end
end

function Battle_TickRoom(guid)
    local room = rooms[guid]
    if not room or not room.battle then return end
    local now = EventSystem.GetUTCNow() / 1000
    local step = math.max(0, math.min(longestStep, now - (room.time or now)))
    room.time = now
    room.battle:Advance(step)
end
