namespace Willowgate;

public static partial class GameEntry
{
    public static LuaComponent Lua => LuaComponent.instance;
}
