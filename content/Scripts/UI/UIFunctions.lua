-- Called with the data table of every scripted window and component that goes.
function release_cs_table(data)
    for key in pairs(data) do data[key] = nil end
end
