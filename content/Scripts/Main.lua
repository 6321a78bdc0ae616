-- Runs at every start of the client, before the update: nothing of the game is there yet but the event bus.
function Main()
    print('The scripts run.')
end
