-- Components whose behaviour is a script: address, then what makes one.
UIManager.RegisterLuaComponent('ui://Sample/Clock', function() return LuaComponent('UI/Component/Clock') end)
