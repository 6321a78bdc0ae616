-- Runs at every start of the client: before the update, or right after it where that brings the scripts. Nothing of the
-- game is there yet but the event bus.
function Main()
    print('The scripts run.')
end
