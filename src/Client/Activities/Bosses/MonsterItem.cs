namespace Willowgate;

/// <summary>A row of a list of guild bosses: locked, open or killed, and perhaps chosen.</summary>
public sealed class MonsterItem : Component
{
    const string Plain = "1fra_hong2", Chosen = "1fra_hong1";

    static readonly Vector3 s_markerPlace = new(-62, 0, 0);
    static readonly Vector4 name_lock = Maths.Color("#8D8D8D"), name_no_lock = Maths.Color("#D8D8D8"), name_choose = Maths.Color("#FEDA73");

    [Field] Sprite Back = null!, Icon = null!;
    [Field] Label bossName = null!;
    [Field] SceneObject Lock = null!, Kill = null!, m_remind = null!;

    bool bChoose;

    [Own] public int ID { get; private set; }
    [Own] public LeaguebossDef? CurrentDef { get; private set; }

    /// <summary>An id without a row hides it.</summary>
    public void SetData(int id)
    {
        (ID, CurrentDef) = (id, LeaguebossDefManager.GetDataByID(id));
        Owner.Active = CurrentDef is not null;
        UpdateState();
    }

    public void UpdateState()
    {
        if (CurrentDef is not { } row)
            return;
        var guild = GuildInfo.instance;
        bossName.Text = Helpers.Language(row.m_copy_monster_name);
        Icon.Picture = row.m_copy_monster_icon;
        Lock.Active = guild.m_level < row.m_opencopy_level;
        Kill.Active = guild.m_copyInfo.GetValueOrDefault(ID) == GuildInfo.BossKilled;
        m_remind.Active = !Lock.Active && !Kill.Active;
        Back.Picture = bChoose ? Chosen : Plain;
        bossName.Color = bChoose ? name_choose : Lock.Active ? name_lock : name_no_lock;
    }

    /// <summary>Takes the list's marker; false when this row is the chosen one already.</summary>
    public bool UpdateChoose(SceneObject marker)
    {
        if (bChoose)
            return false;
        marker.SetParent(Owner);
        (marker.Position, marker.Scale) = (s_markerPlace, Vector3.One);
        bChoose = true;
        UpdateState();
        return true;
    }

    public void SetStateToFalse()
    {
        bChoose = false;
        UpdateState();
    }
}
