namespace Willowgate;

/// <summary>On a function's button: hides it, shows it locked or shows it open, by the function's row in `UnlockTipsDef`. A button without
/// a row is open. Icon, box and button default to those of the object itself.</summary>
public sealed class FunctionManageItem : Component
{
    const string BadgeName = "lockFuncName", BadgeAtlas = "QuvenaAtlas";
    const int BadgeMargin = 10, BadgeDepthWithoutIcon = 10;

    public static readonly Vector4 greyColor = new(118 / 255f, 118 / 255f, 121 / 255f, 1);

    /// <summary>What can show or open a function.</summary>
    internal static readonly IEvent[] Unlocking =
        [UIEventEnum.HeroLevel, UIEventEnum.RebirthChanged, UIEventEnum.UpdateServiceOpenDays, UIEventEnum.MergedServersChanged];

    public string dataName = "";
    public Sprite? funcIcon;
    public Sprite? redPoint;
    public Grid? m_grid;
    public Box? funcBoxCollider;
    public Button? funcButton;

    UnlockTipsDef? def;

    [Own] public bool isShow { get; private set; } = true;
    [Own] public bool isOpen { get; private set; } = true;

    /// <summary>The button waits for a change that may show or open it.</summary>
    [Own] public bool NeedCheck { get; set; }

    /// <summary>The function has something to offer now. The button shows when this and its row agree.</summary>
    [Own]
    public bool IsAvailable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Owner.Active = isShow && value;
            Owner.Parent?.Get<Grid>()?.Request();
        }
    } = true;

    SceneObject BadgeParent => funcIcon?.Owner ?? Owner;

    /// <summary>The row of the function with this name, if it has one.</summary>
    public static UnlockTipsDef? RowOf(string name) => UnlockTipsDefManager.GetDataByID((int)Crc32.GetCrc32(name));

    public static bool IsShowFunc(UnlockTipsDef row) => row.m_mainSwitch == 1 && IsConditionSatity(row.m_showRequirement);

    public static bool IsOpenFunc(UnlockTipsDef row) => IsConditionSatity(row.m_openRequirement);

    /// <summary>The condition is "level;rebirth;days since the server opened;merged servers", each a minimum.</summary>
    public static bool IsConditionSatity(string condition)
    {
        ReadOnlySpan<int> reached =
            [Helpers.level, Helpers.PlayerInfo.m_reinLev, Helpers.instance.ServiceOpenDays, Helpers.instance.ConvergentRegionsNumber];
        string[] cells = condition.Split(';');
        if (cells.Length < reached.Length)
        {
            Log.Error("功能开放表条件配置错误，请联系策划");
            return false;
        }
        for (int i = 0; i < reached.Length; i++)
            if (!int.TryParse(cells[i], out int least) || reached[i] < least)
                return false;
        return true;
    }

    protected override void OnCreated()
    {
        ListenAlways(UIEventEnum.HeroLevel, LevelUpdate);
        ListenAlways(UIEventEnum.RebirthChanged, ReinlevUpdate);
        ListenAlways(UIEventEnum.UpdateServiceOpenDays, ReinlevUpdate);
        ListenAlways(UIEventEnum.MergedServersChanged, ReinlevUpdate);
        SetFuncName("");
    }

    /// <summary>Binds the button to a function and evaluates it. The empty name keeps the present one.</summary>
    public void SetFuncName(string name)
    {
        funcButton ??= Owner.Get<Button>();
        funcBoxCollider ??= Owner.Get<Box>();
        funcIcon ??= Owner.Child("icon")?.Get<Sprite>();
        m_grid ??= Owner.Parent?.Above<Grid>();
        if (name.Length > 0)
            dataName = name;
        def = RowOf(dataName);
        if (def is not null)
        {
            Check();
            return;
        }
        isShow = isOpen = true;
        NeedCheck = false;
        ShowOpen(true);
    }

    public void Check()
    {
        if (!IsAlive || def is null)
            return;
        isShow = IsShowFunc(def);
        isOpen = IsOpenFunc(def);
        NeedCheck = !(isShow && isOpen);
        if (isShow)
            ShowOpen(isOpen);
        Owner.Active = isShow && IsAvailable;
        if (isShow)
            m_grid?.Layout();
    }

    public void LevelUpdate(int level) => ReinlevUpdate();

    public void ReinlevUpdate()
    {
        if (NeedCheck)
            Check();
    }

    void ShowOpen(bool open)
    {
        var tint = open ? Vector4.One : greyColor;
        funcIcon?.Color = tint;
        redPoint?.Color = tint;
        funcButton?.Enabled = open;
        funcBoxCollider?.Enabled = open;
        BadgeParent.Child(BadgeName)?.DestroyNow();
        if (!open)
            AddBadge(def!);
    }

    /// <summary>The lock takes the clicks over the whole button, and explains the condition.</summary>
    void AddBadge(UnlockTipsDef row)
    {
        var badge = new SceneObject(BadgeName, BadgeParent) { Layer = Owner.Layer };
        var sprite = badge.Add<Sprite>();
        sprite.Atlas = TextureManager.instance.GetAtlasByName(BadgeAtlas);
        sprite.Picture = row.m_icon.Length > 0 ? row.m_icon : "lock";
        sprite.UseOwnSize();
        sprite.Depth = funcIcon is null ? BadgeDepthWithoutIcon : funcIcon.Depth + 1;
        if (row.m_iconPosition.Split(',', ';') is [var x, var y] && int.TryParse(x, out int right) && int.TryParse(y, out int up))
            badge.Position = new(right, up, 0);
        float scale = float.TryParse(row.m_iconSize, out float size) && size > 0 ? size : 1;
        badge.Scale = new(scale);

        var box = badge.Add<Box>();
        if (funcBoxCollider?.Area is { } area)
        {
            var fromButton = badge.Position + (BadgeParent == Owner ? default : BadgeParent.Position);
            box.Size = new Vector3(area.Width + BadgeMargin, area.Height + BadgeMargin, 0) / scale;
            box.Centre = (new Vector3(area.Centre, 0) - fromButton) / scale;
        }
        Ui.Listen(badge).Click.Add(() => UIMessageNew.AddString(row.m_des == 0 ? "功能暂未开放" : Helpers.Language(row.m_des)));
    }
}
