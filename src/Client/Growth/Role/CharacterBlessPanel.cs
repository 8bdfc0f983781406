namespace Willowgate;

/// <summary>Blessing by using its item, once or every second. Automatic blessing may outlast the page.</summary>
public sealed class Blessing : RoleStore<Blessing>
{
    public const int ItemId = 66;
    const float AutoSeconds = 1;

    TimeTask? _auto;

    public event Action? AutoChanged;

    public bool isAutoBlessing => _auto is not null;

    public static int HeldCount => ItemManager.instance.GetPackageIDItemNum(ItemId);
    public static bool CanRise => LuckupgradeDefManager.GetDataByExp(Helpers.PlayerInfo.blessingVal) is { m_can: not 0 };

    public void Bless()
    {
        if (CanRise && HeldCount > 0)
        {
            if (ItemManager.instance.GetItem(ItemManager.instance.GetItemByItemId(ItemId)) is { } item)
                ItemActions.Use(item);
            return;
        }
        if (!CanRise)
            GrowthTips.Show("您已满级");
        else if (!isAutoBlessing)
            GrowthTips.Show("材料不足");
        StopSutoBlessing();
    }

    public void ToggleAuto()
    {
        if (isAutoBlessing)
            StopSutoBlessing();
        else if (!CanRise || HeldCount < 1)
            Bless();
        else
        {
            _auto = TimeTaskManager.instance.AddTask(_ => Bless(), time: 0, AutoSeconds, null);
            AutoChanged?.Invoke();
        }
    }

    public void StopSutoBlessing()
    {
        TimeTaskManager.instance.RemoveTask(_auto);
        _auto = null;
        AutoChanged?.Invoke();
    }

    protected override void OnDropped() => TimeTaskManager.instance.RemoveTask(_auto);
}

/// <summary>The blessing page.</summary>
public sealed class CharacterBlessPanel : GrowthPage
{
    [Field] GrowthStage stage = null!;
    [Field] StarRow starts = null!;
    [Field] Slider curExpSp = null!;
    [Field] Label curExpLab = null!;
    [Field] Label curVal = null!;
    [Field] Label nextVal = null!;
    [Field] Label resycleDes = null!;
    [Field] SceneObject selfObj = null!;
    [Field] ItemCell material = null!;
    [Field] Label ownItemCount = null!;
    [Field] Label autoBtnTxt = null!;
    [Field] Toggle goonBlessing = null!;
    [Field] ResultEffect effect = null!;

    int? _drawnValue;
    Blessing? _blessing;

    protected override BottomRemindType Reminder => BottomRemindType.GodBless;

    protected override void OnEnabled()
    {
        _drawnValue = null;
        var blessing = _blessing = Blessing.instance;
        Listen(UIEventEnum.ItemLuckChanged, Redraw);
        Listen<Action>(handler => blessing.AutoChanged += handler, handler => blessing.AutoChanged -= handler, Redraw);
        base.OnEnabled();
    }

    protected override void OnDisabled()
    {
        if (!goonBlessing.Value)
            _blessing?.StopSutoBlessing();
    }

    protected override void Draw()
    {
        int value = LookedAtPlayer.Record?.zhufu ?? Helpers.PlayerInfo.blessingVal;
        if (value > _drawnValue)
            effect.Play();
        _drawnValue = value;

        var row = LuckupgradeDefManager.GetDataByExp(value);
        int level = row?.m_id ?? 0, begins = LuckupgradeDefManager.GetDataByID(level - 1)?.m_blessing ?? 0;
        bool canRise = row is { m_can: not 0 };
        int ends = canRise && LuckupgradeDefManager.GetDataByID(level + 1) is not null ? row!.m_blessing : value;
        stage.Show("blessing", "祝福", $"{level}级", "祝福越深，出手越是得心应手。");
        starts.Show(StarRow.LitOfTen(level));
        curVal.Text = $"+{level}";
        nextVal.Text = $"+{level + (canRise ? 1 : 0)}";
        curExpLab.Text = $"{value}/{ends}";
        curExpSp.Value = ends > value ? (float)(value - begins) / (ends - begins) : 1;
        resycleDes.Text = row is null ? "暂未开放" : $"每天0点自动回收{row.m_consume}祝福值";

        selfObj.Active = IsOwn && row is not null;
        material.Show(Blessing.ItemId);
        ownItemCount.Text = $"拥有 {Judged($"{Blessing.HeldCount}", Blessing.HeldCount > 0)}";
        autoBtnTxt.Text = Blessing.instance.isAutoBlessing ? "取消" : "自动祝福";
    }

    void ClickBlessing() => Blessing.instance.Bless();
    void ClickAutoBlessing() => Blessing.instance.ToggleAuto();
}
