-- An example of a window made of a template and a script; the gallery shows it. To have it in the game, copy its template from
-- templates/Gallery to templates/UI, require this script in Main.lua, and call game.UIManager.instance:OpenUI("Notice") in a patch.
-- GameInit.Init would be too early: the login closes all windows.
-- The table bears the template's name with "View" behind it. The game sets NoticeView.self, the template's LuaForm, whose list has
-- the parts: 0 the text, 1 the button.
NoticeView = {}

local pressed = 0

function NoticeView.OnStart(player)
  local text, button = NoticeView.self:GetLuaComs(0), NoticeView.self:GetLuaComs(1)
  text.Text = "你好，" .. player
  button.Clicked:Add(function()
    pressed = pressed + 1
    text.Text = "按了" .. pressed .. "次"
  end)
end
