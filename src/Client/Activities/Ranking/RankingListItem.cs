namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>A row of a board was chosen, and whether its menu is wanted.</summary>
    public Action<RankingListItem, bool>? rankItemNameButtonClickEvent;
}

/// <summary>A place on a board: a medal for the first three, else the number.</summary>
public sealed class RankMedal : Component
{
    static readonly string[] s_medals = ["paiming_jin", "paiming_yin", "paiming_tong"], s_colours = ["[fe08c1]", "[fd751b]", "[1bd1ff]"];

    [Field] Sprite m_rankingSprite = null!;
    [Field] Label m_rankingLabel = null!;

    public static bool HasMedal(int place) => place is >= 1 and <= 3;

    /// <summary>The name in the colour of its place.</summary>
    public static string NameAt(int place, string name) => (HasMedal(place) ? s_colours[place - 1] : "") + Markup.Literal(name);

    public void Show(int place)
    {
        (m_rankingSprite.Owner.Active, m_rankingLabel.Owner.Active) = (HasMedal(place), !HasMedal(place));
        if (HasMedal(place))
            m_rankingSprite.Picture = s_medals[place - 1];
        m_rankingLabel.Text = place < 1 ? "未上榜" : $"{place}";
    }

    public void ShowText(string text) => m_rankingLabel.Text = text;
}

/// <summary>One row of any board. A template binds the columns that it has.</summary>
public sealed class RankingListItem : Component
{
    [Field] RankMedal medal = null!;
    [Field] Label m_name = null!;

    /// <summary>`m_vip` shows the power, `numLab` the board's own value.</summary>
    [Field] Label? m_vip = null, lev = null, m_faction = null, numLab = null;
    [Field] SceneObject? m_selected = null;

    [Field] Vector4 noGuildColor = Vector4.One;

    [Own] public RankingListData? data { get; private set; }

    public void Init(RankingListData row, RankingList_Type kind = RankingList_Type.Level, bool isSelected = false)
    {
        data = row;
        medal.Show(row.ranking);
        m_name.Text = RankMedal.NameAt(row.ranking, row.name);
        numLab?.Text = $"{row.number}";
        m_vip?.Text = $"{row.fighting}";
        m_faction?.Text = row.faction.Length > 0 ? Markup.Literal(row.faction) : "无";
        m_faction?.Color = row.faction.Length > 0 ? TextColours.OnLight(PlayerColumns.leagueCor) : noGuildColor;
        lev?.Text = kind is >= RankingList_Type.LevelW and <= RankingList_Type.LevelT
            ? $"{row.vip}"
            : PlayerColumns.LevelText(row.level, row.reinlev);
        m_selected?.Active = isSelected;
        Owner.Active = true;
    }

    /// <summary>The player's own row while he is not on the board.</summary>
    public void ResetData() => Init(new(new() { name = Helpers.PlayerInfo.m_name, level = Helpers.level }));

    /// <summary>Replaces the number of the place.</summary>
    public void ShowPlaceAs(string text) => medal.ShowText(text);

    void NameOnClick() => EventDeleManager.instance.rankItemNameButtonClickEvent?.Invoke(this, true);
}
