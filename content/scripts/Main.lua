-- Runs when the game starts. Patch a method of a released game with patch.set in GameInit.Init, for example:
--   patch.set("VIPHelper", "VipChange", function(self, level) game.UIMessageNew.AddString("VIP " .. level) end)
-- Players get it with the next update: see "An update" in docs/architecture.md.
-- While the game runs from its sources, "scripts" typed into its terminal restarts all scripts; script windows that have been opened
-- take a new start of the game. What `print` writes is in the log: ~/.local/share/Willowgate/logs on Linux.
require("ActivityDataBase")

GameInit = {}

function GameInit.Init()
end

function GameInit.Dispose()
end
