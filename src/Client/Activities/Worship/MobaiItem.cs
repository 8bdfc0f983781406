namespace Willowgate;

/// <summary>The card of one title: its holder, and the worships that are left today.</summary>
public sealed class MobaiItem : Component
{
    const double CooldownSeconds = 1;
    const string NobodyText = "榜上无人，无法膜拜";

    static readonly string[] nameDes = ["青柳战神", "青柳魔君", "青柳天尊", "青柳战姬", "青柳魔灵", "青柳仙姬"];
    static readonly string[] s_defaultFigures =
        ["L01_ZS_Men_01", "L01_FS_Men_01", "L01_DS_Men_01", "L01_ZS_Girl_01", "L01_FS_Girl_01", "L01_DS_Girl_01"];

    [Field] ModelPreview m_ModelTran = null!;
    [Field] Label namelab = null!, mobaiTime = null!;
    [Field] SceneObject checkBtn = null!;
    [Field] ResultEffect effect = null!;

    gs2c_mobai_baseinfo? curInfo;
    bool isOverServer;
    double _blockedUntil;

    int WorshipsLeft => isOverServer ? Helpers.PlayerInfo.restKFMoBiaTime : Helpers.PlayerInfo.restMoBiaTime;

    /// <summary>Slots count from 1.</summary>
    public void SetData(gs2c_mobai_baseinfo? holder, int slot, bool isCrossServer)
    {
        (curInfo, isOverServer, _blockedUntil) = (holder, isCrossServer, 0);
        checkBtn.Active = !isCrossServer;
        namelab.Text = holder is null ? nameDes[slot - 1] : $"{nameDes[slot - 1]}:{holder.name}";
        SetTime();
        if (holder is not null)
            m_ModelTran.ShowWorn(holder.car, holder.sex, holder.player_equip_item, hasGlow: false);
        else if (isCrossServer)
            m_ModelTran.ShowModel(s_defaultFigures[slot - 1], ResourceType.DownModelRes);
        else
            m_ModelTran.Clear();
    }

    protected override void OnEnabled() => Listen(UIEventEnum.DailyReminderChanged, SetTime);

    void SetTime() => mobaiTime.Text = $"{WorshipsLeft}";

    void ClickCheck()
    {
        if (curInfo is null)
            UIMessageNew.AddString(NobodyText);
        else
            Helpers.SeePlayer(curInfo.id, BeforeSee_Type.Mobai);
    }

    void ClickMobai()
    {
        if (Clock.Real < _blockedUntil)
            return;
        if (curInfo is not { name.Length: > 0 })
        {
            UIMessageNew.AddString(NobodyText);
            return;
        }
        _blockedUntil = Clock.Real + CooldownSeconds;
        if (WorshipsLeft < 1)
        {
            UIMessageNew.AddString(isOverServer ? "跨服膜拜次数不足" : "膜拜次数不足");
            return;
        }
        NpcOperations.Send(isOverServer ? NpcOperation.WorshipCrossServer : NpcOperation.Worship);
        effect.Play();
    }
}
