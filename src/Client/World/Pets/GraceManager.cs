using System.Globalization;

namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The hero's companion has changed or was removed.</summary>
    public static readonly UIEvent GraceUpdate = new(23003);
}

/// <summary>A kind of companion, by the id of its buff. Several buffs may share a model.</summary>
public sealed record GraceBaseInfo(int id, string resourceName, float yPos, string icon)
{
    static string? s_cell;
    static GraceBaseInfo[] s_all = [];

    /// <summary>In the order of `m_grace`, whose entries read "buff:model:height:icon".</summary>
    public static GraceBaseInfo[] All
    {
        get
        {
            string cell = Helpers.globalVariable?.m_grace ?? "";
            if (cell != s_cell)
                (s_cell, s_all) = (cell, [.. cell.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(Parse).OfType<GraceBaseInfo>()]);
            return s_all;
        }
    }

    public static GraceBaseInfo? Of(float buff) => Array.Find(All, kind => kind.id == buff);

    static GraceBaseInfo? Parse(string entry)
    {
        if (entry.Split(':') is [var id, var model, var height, var icon]
            && float.TryParse(id, CultureInfo.InvariantCulture, out float buff)
            && float.TryParse(height, CultureInfo.InvariantCulture, out float y))
            return new((int)buff, model, y, icon);
        Log.Error($"\"{entry}\" in m_grace is left out: buff:model:height:icon is expected");
        return null;
    }
}

/// <summary>The companions in sight, by their owners' ids.</summary>
public sealed class GraceManager : SingleInstance<GraceManager>, IUnits
{
    readonly Dictionary<long, GraceBase> m_dic = [];

    /// <summary>Whether a cell of the map shows units see-through.</summary>
    public Func<int, int, bool> IsCellSeeThrough { get; set; } = static (_, _) => false;

    public Dictionary<long, GraceBase>.ValueCollection All => m_dic.Values;

    // A companion has no server id.
    IEnumerable<MessageCharacterController> IUnits.Everyone => [];
    MessageCharacterController? IUnits.Find(long id) => null;
    bool IUnits.Del(long id) => false;

    internal void Register()
    {
        CharacterManager.instance.Add(this);
        CharacterManager.instance.Teleported += owner => m_dic.GetValueOrDefault(owner.m_info.m_ID)?.SetPosition();
        PlayerManager.instance.Created += Show;
        UIEventEnum.CompanionChanged.Subscribe(OnGraceCreateCallBack);
        LocallySaveFile.Changed += name =>
        {
            if (name == nameof(LocallySaveFile.ShowPet))
                ShowPet();
        };
    }

    public GraceBase? Find(float buff, long owner) =>
        m_dic.GetValueOrDefault(owner) is { } companion && companion.CurBuffId == buff ? companion : null;

    internal void ShowWithOwner(PlayerBase owner) =>
        m_dic.GetValueOrDefault(owner.m_info.m_ID)?.ShowWithOwner(owner is { IsShown: true, mIsInvisible: false });

    /// <summary>Gives a player the companion that his record names, or takes it away.</summary>
    public void Show(CharacterBase owner)
    {
        long id = owner.m_info.m_ID;
        float buff = owner.m_info.curBuff;
        if (Find(buff, id) is not null)
            return;
        Del(0, id);
        if (GraceBaseInfo.Of(buff) is not { } kind || BuffDefManager.GetDataByID(kind.id) is not { } row)
            return;
        m_dic[id] = GameUnitCreater.CreateGameUnit<GraceBase>();
        m_dic[id].SetInfo(row, kind, owner);
        if (owner is PlayerBase player)
            ShowWithOwner(player);
    }

    /// <summary>Only the buff 0, "none", removes the companion.</summary>
    public void Del(float buff, long owner)
    {
        if (buff == 0 && m_dic.Remove(owner, out var companion))
            companion.Destroy();
    }

    public void Clear()
    {
        foreach (var companion in All)
            companion.Destroy();
        m_dic.Clear();
    }

    void ShowPet()
    {
        foreach (var companion in All)
            companion.ApplySetting();
    }

    void OnGraceCreateCallBack(float buff, long owner)
    {
        Del(buff, owner);
        if (buff != 0 && CharacterManager.instance.GetCharacter(owner) is { } unit)
            Show(unit);
        if (owner == Helpers.PlayerInfo.m_ID)
            UIEventManager.instance.OnEvent(UIEventEnum.GraceUpdate);
    }
}
