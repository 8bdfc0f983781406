namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The server names the player who owns the selected monster.</summary>
    public static readonly UIEvent<gs2c_monster_belong> MonsterBelong = new(40012);
}

/// <summary>The target's frame, and the ring on the ground under it: gold under an NPC, red under any
/// other unit. Bosses bring their own.</summary>
public sealed class OtherHeadInfo : Component
{
    const int OwnerText = 10070147, OwnerAwayText = 70880;

    static readonly EffectPlace s_onGround = new(Space.Raise(default, 0.1f), default);

    [Field] SceneObject frame = null!, menuPlace = null!;
    [Field] Sprite m_head = null!, hpVal = null!, hpValBg = null!;
    [Field] Label nameLab = null!, lvLab = null!, hpNum = null!, hpCount = null!, guishuLab = null!;

    MessageCharacterController? _target;
    SceneObject? _ring;
    gs2c_monster_belong? curInfo;

    /// <summary>The number of health bars; 0 for all but monsters.</summary>
    int curBossType;
    Drawn<(string, string, int)> _face;
    Drawn<(int, int, int)> _health;
    Drawn<int> _level;

    public static void TradeRequire(long player) => GatewayClient.Inst.Send(new c2gs_trade_require { player_id = player });

    /// <summary>How many bars are left, and how full the top one is.</summary>
    internal static (int Bars, float Fill) BarsOf(int health, int max, int bars)
    {
        if (max <= 0 || bars < 1)
            return (1, max <= 0 ? 1 : (float)health / max);
        long everyHp = max / bars + 1L, lost = Math.Clamp((long)max - health, 0, max), step = 1 + lost / everyHp;
        return (bars - (int)step + 1, (float)(everyHp * step - lost) / everyHp);
    }

    [MessageHandler]
    static void Processergs2c_monster_belong(gs2c_monster_belong message) =>
        UIEventManager.instance.OnEvent(UIEventEnum.MonsterBelong, message);

    protected override void OnCreated()
    {
        ListenAlways(() => ref EventDeleManager.instance.characterControllerEvent, SeleteCharacterChange);
        ListenAlways(UIEventEnum.MonsterBelong, UpdateMOnsterBelong);
    }

    protected override void OnFrame()
    {
        // On the battle field everybody is masked.
        frame.Active = _target.Live() is { m_info.m_HP: > 0 } and var unit
            && (unit is MonsterBase || IMapRules.Current.Type != Map_Type.AreaFight);
        if (!frame.Active)
            return;
        var info = _target!.m_info;
        if (_face.Update((info.m_head, info.m_modelName, info.m_sex)))
            Portrait.Show(m_head, info);
        if (_level.Update(info.m_level))
            lvLab.Text = $"Lv.{info.m_level}";
        if (_health.Update((info.m_HP, info.m_maxHP, curBossType)))
            ShowHealth(info.m_HP, info.m_maxHP);
    }

    void SeleteCharacterChange(MessageCharacterController? unit)
    {
        _ring.Live()?.Destroy();
        _ring = unit is null || (unit is MonsterBase && MonsterBase.IsBoss(unit.m_info))
            ? null
            : IUnitEffects.Current.On(unit.Owner, unit is NPCBase ? "xuanzhong_gold" : "xuanzhong_red", s_onGround, once: false);
        if (unit is NPCBase)
            return;
        _target = unit;
        curInfo = null;
        guishuLab.Owner.Active = false;
        if (unit is null)
            return;
        curBossType = unit is MonsterBase ? MonsterPropertyDefManager.GetDataByID(unit.m_info.m_configID)?.m_monster_type ?? 0 : 0;
        nameLab.Text = unit.m_info.m_name;
        if (unit is MonsterBase)
            NpcOperations.Send(NpcOperation.AskMonsterOwner, unit.m_info.m_ID);
    }

    /// <summary>Under the bar that drains lies the next one, in another colour.</summary>
    void ShowHealth(int health, int max)
    {
        var (bars, fill) = BarsOf(health, max, curBossType);
        (hpNum.Text, hpCount.Text, hpVal.Fill) = ($"{health}/{max}", $"X{bars}", fill);
        hpVal.Picture = PictureOfBar(bars);
        hpValBg.Picture = bars > 1 ? PictureOfBar(bars - 1) : "";
    }

    static string PictureOfBar(int bar) => bar <= 1 ? "xuetiao_1" : bar % 2 == 0 ? "xuetiao_4" : "xuetiao_2";

    void UpdateMOnsterBelong(gs2c_monster_belong message)
    {
        if (_target is not MonsterBase)
            return;
        curInfo = message;
        guishuLab.Owner.Active = message.playername.Length > 0;
        guishuLab.Text = string.Format(Helpers.Language(OwnerText), Markup.Literal(message.playername));
    }

    void SelectOwner()
    {
        if (curInfo is null || curInfo.playerid == Helpers.PlayerInfo.m_ID)
            return;
        if (PlayerManager.instance.Find(curInfo.playerid) is { mIsInvisible: false } owner)
            GameGlobalData.instance.mSeleteCharacter = owner;
        else
            UIMessageNew.AddString(Helpers.Language(OwnerAwayText));
    }

    void OpenMenu()
    {
        if (_target.Live() is PlayerBase { m_info: { m_HP: > 0 } player })
            PlayerMenu.ShowButtons(menuPlace, FriendData.Of(player), PlayerMenu.Usual(BeforeSee_Type.None));
    }
}
