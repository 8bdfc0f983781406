namespace Willowgate;

/// <summary>Name, level, career, guild and head of a player in a row. A row binds those that it has.</summary>
public sealed class PlayerColumns : Component
{
    public const string lev1 = "{0}级", lev2 = "{0}转{1}级";

    const string NoGuild = "无";

    public static readonly Vector4 leagueCor = new(37 / 255f, 98 / 255f, 254 / 255f, 1);

    /// <summary>White is for dark ground; rows on parchment name their own.</summary>
    public Vector4 noGuildColor = Vector4.One;

    [Field] Label? m_name = null, m_level = null, car = null, funcName = null;
    [Field] Sprite? head = null;

    public static string LevelText(int level, int rebirth) =>
        rebirth > 0 ? string.Format(lev2, rebirth, level) : string.Format(lev1, level);

    public void Show(FriendData player)
    {
        m_name?.Text = player.name;
        m_level?.Text = LevelText(player.level, player.m_reinLev);
        car?.Text = Helpers.GetCareer((int)player.m_career);
        head?.Picture = player.Head;
        funcName?.Text = player.funcName.Length > 0 ? player.funcName : NoGuild;
        funcName?.Color = player.funcName.Length > 0 ? TextColours.OnLight(leagueCor) : noGuildColor;
    }
}
