-- Shows how long it has been on the screen.
local Clock = {}

function Clock.ConstructFromXML(data)
    data.text = data.cself:GetChild('time')
    data.start = os.time()
end

function Clock.OnUpdate(data)
    local passed = os.time() - data.start
    if passed == data.shown then return end
    data.shown = passed
    data.text.text = string.format('%d:%02d', passed // 60, passed % 60)
end

return Clock
