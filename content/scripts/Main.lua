-- Runs when the game starts. Mend a method of a released game with patch.set in GameInit.Init, for example:
--   patch.set("VIPHelper", "VipChange", function(self, level) game.UIMessageNew.AddString("VIP " .. level) end)
GameInit = {}

function GameInit.Init()
end

function GameInit.Dispose()
end
