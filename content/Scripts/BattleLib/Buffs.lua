--[[ Buffs: what units carry for a while. ]]
local Buffs = {}

local function tellChange(self, unit, buff)
    self:Tell('SkillEvent_UpdateBuff', { ownerPos = unit.pos, buffId = buff.id, buffNum = buff.layers, life = buff.life, buffGuid = buff.guid })
end

local function find(unit, id)
    for _, buff in ipairs(unit.buffs) do
        if buff.id == id then return buff end
    end
end

local function run(self, unit, buff, operations) self:Run(operations, buff.by, unit, { buff = buff }) end

local function add(self, by, unit, row, layers, fusion)
    self.lastBuff = self.lastBuff + 1
    layers = math.min(layers, row.mostLayers)
    local buff = { id = row.id, row = row, guid = self.lastBuff, by = by, life = row.life, layers = 1, lasting = {}, fresh = unit == self.turnOf }
    unit.buffs[#unit.buffs + 1] = buff
    self:Tell('SkillEvent_AddBuff', { sourcePos = by.pos, targetPos = unit.pos, buffId = buff.id, buffNum = layers, fuseId = fusion,
        life = buff.life, buffGuid = buff.guid })
    run(self, unit, buff, row.add)
    for layer = 2, layers do
        buff.layers = layer
        run(self, unit, buff, row.layerUp)
    end
    if fusion then run(self, unit, buff, row.fuse) end
    self:Refresh(unit)
end

local function grow(self, unit, buff, layers, anew)
    local before = buff.layers
    if anew then buff.life = buff.row.life end
    for _ = 1, layers do
        if buff.layers >= buff.row.mostLayers then break end
        buff.layers = buff.layers + 1
        run(self, unit, buff, buff.row.layerUp)
    end
    if buff.layers > before then
        self:Tell('SkillEvent_BuffLayerChange', { ownerPos = unit.pos, buffId = buff.id, buffNum = buff.layers, life = buff.life, bLayerUp = true,
            buffGuid = buff.guid })
    end
    self:Refresh(unit)
    tellChange(self, unit, buff)
end

function Buffs:GiveBuff(by, unit, id, chance, layers)
    local row = self:RowOf('buffs', id)
    if not row or unit.hp < 1 and not row.onDead then return end
    if row.mark < 0 and by.team ~= unit.team and not row.always then chance = self.ChanceOf(by, unit, chance) end
    if math.random(100) > chance then return end
    for _, carried in ipairs(unit.buffs) do
        local fusion = self.tables.fusions[carried.id .. '+' .. id]
        local result = fusion and self.tables.buffs[fusion.result]
        if result then
            self:RemoveBuffs(by, unit, function(buff) return buff == carried end)
            return add(self, by, unit, result, 1, fusion.id)
        end
    end
    local carried = row.adding ~= 2 and find(unit, id)
    if not carried then return add(self, by, unit, row, layers) end
    carried.by = by
    grow(self, unit, carried, row.adding == 0 and 0 or layers, row.adding ~= 3)
end

function Buffs:LoseLayers(by, unit, id, count)
    local buff = find(unit, id)
    if not buff then return end
    if buff.layers <= count then return self:RemoveBuffs(by, unit, function(other) return other == buff end) end
    for _ = 1, count do
        for i = #buff.lasting, 1, -1 do
            if buff.lasting[i].layer == buff.layers then table.remove(buff.lasting, i) end
        end
        buff.layers = buff.layers - 1
        run(self, unit, buff, buff.row.layerDown)
    end
    self:Refresh(unit)
    self:Tell('SkillEvent_BuffLayerChange', { ownerPos = unit.pos, buffId = id, buffNum = buff.layers, life = buff.life, bLayerUp = false,
        buffGuid = buff.guid })
    tellChange(self, unit, buff)
end

--[[ Takes away the buffs that `choose` names. `dispelled`: somebody took them, they didn't just end. ]]
function Buffs:RemoveBuffs(by, unit, choose, dispelled)
    local gone = {}
    for i = #unit.buffs, 1, -1 do
        if choose(unit.buffs[i]) then table.insert(gone, 1, table.remove(unit.buffs, i)) end
    end
    if #gone == 0 then return end
    self:Refresh(unit)
    for _, buff in ipairs(gone) do
        self:Tell('SkillEvent_RemoveBuff', { sourcePos = by.pos, targetPos = unit.pos, buffId = buff.id, buffGuid = buff.guid })
    end
    for _, buff in ipairs(gone) do
        if not (dispelled and buff.row.silentDispel) then run(self, unit, buff, buff.row.remove) end
    end
end

--[[ Something that holds as long as the buff does; the layer it came with takes it along. ]]
function Buffs:AddLasting(_, by, buff, operation)
    local effect = { name = operation.name, layer = buff.layers, table.unpack(operation) }
    if effect.name == 'shield' then effect.left = math.floor(by.attr.Attack * operation[1] / 100) end
    buff.lasting[#buff.lasting + 1] = effect
end

--[[ Buffs work at the start and at the end of their unit's turn. ]]
function Buffs:TickBuffs(unit, moment)
    for _, buff in ipairs({ table.unpack(unit.buffs) }) do
        if unit.hp > 0 then run(self, unit, buff, buff.row[moment]) end
    end
end

--[[ At the end of the unit's turn they grow older, unless they came in this very turn. ]]
function Buffs:AgeBuffs(unit)
    for _, buff in ipairs(unit.buffs) do
        if buff.fresh and not buff.row.countsThisTurn then
            buff.fresh = false
        elseif not buff.row.endless then
            buff.life = buff.life - 1
            if buff.life > 0 then tellChange(self, unit, buff) end
        end
    end
    self:RemoveBuffs(unit, unit, function(buff) return not buff.row.endless and buff.life < 1 end)
end

return Buffs
