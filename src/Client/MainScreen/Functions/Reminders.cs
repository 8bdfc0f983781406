using static Willowgate.RedDotType;
using Kind = Willowgate.BottomRemindType;

namespace Willowgate;

/// <summary>One icon of the reminder row. It stays away while its function is locked.</summary>
sealed record Reminder(Kind Kind, string Window)
{
    /// <summary>The icon's name in the template.</summary>
    public string Name { get; init; } = $"{Kind}";

    /// <summary>The name of its function in `UnlockTipsDef`, which is that of the button.</summary>
    public string Function { get; init; } = Window;

    /// <summary>What a click does; null opens the window.</summary>
    public Action? Open { get; init; }

    /// <summary>On entering a town, any of these that is due brings the reminder.</summary>
    public RedDotType[] RedDots { get; init; } = [];
}

static class Reminders
{
    const int GodRingTab = 2;

    /// <summary>In the order of the row: what other players and events ask for comes before the chances to grow.</summary>
    public static readonly Reminder[] All =
    [
        new(Kind.Team, "UITeam") { Name = "UITeam", Open = static () => OpenWith("UITeam", "3") },
        new(Kind.Mail, nameof(UISocial)) { Function = "mail", Open = UISocial.OpenMail },
        new(Kind.Friend, "UIFriend"),
        new(Kind.PeivateChat, nameof(UISocialSystem)) { Open = OpenPrivateChat },
        new(Kind.Bag, "UIPlayerBag") { Open = OpenBag },
        new(Kind.Activity, "UIDailyActivity") { Function = "DailyActivity", Open = OpenActivity },
        Character(Kind.Rein, 1, 6, Character_Zs),
        new(Kind.Job, "UIJob") { RedDots = [RedDotType.Job] },
        new(Kind.Hecheng, "UIZhongjiHecheng") { Function = "hecheng", Open = FunctionButtons.OpenHecheng, RedDots = [Hechengcheng] },
        new(Kind.EquipUpStar, "UIEquipUpStar") { RedDots = [Equip_UpStar] },
        Character(Kind.NeiGong, 1, 8, Character_Ng),
        Character(Kind.GodBless, 0, 3, Character_Bless),
        Character(Kind.GodRing, GodRingTab, 9, Named("Character_SJ_")),
        new(Kind.Binghun, "UIBinghun") { RedDots = Named("Character_BH_") },
        new(Kind.SiXiang, "UISiXiang") { RedDots = Named("Character_SX_") },
        new(Kind.Skill, "UISkill") { Function = "skill", RedDots = [SkillUpgrade] },
        new(Kind.Mount, "UIWing") { Function = "horse", Open = FunctionButtons.OpenMount, RedDots = [RedDotType.Mount] },
        new(Kind.Wing, "UIWing") { Function = "wing", Open = FunctionButtons.OpenWing, RedDots = [RedDotType.Wing] },
        new(Kind.Zijue, "UIZijue") { RedDots = Named("Character_ZJ_") },
    ];

    /// <summary>Hears every reminder of the run.</summary>
    public static void Note(Kind kind, bool isDue)
    {
        if (kind == Kind.Zhaoji)
        {
            if (isDue)
                SummonDialog.Open(ReminderStore.instance.zhaojiInfo);
        }
        else if (!isDue)
            ReminderStore.instance.Due.Remove(kind);
        else if (Array.Find(All, row => row.Kind == kind) is { } row && IsUnlocked(row))
            ReminderStore.instance.Due.Add(kind);
    }

    static bool IsUnlocked(Reminder reminder) =>
        FunctionManageItem.RowOf(reminder.Function) is not { } row
            || (FunctionManageItem.IsShowFunc(row) && FunctionManageItem.IsOpenFunc(row));

    static RedDotType[] Named(string prefix) =>
        [.. Enum.GetValues<RedDotType>().Where(type => $"{type}".StartsWith(prefix, StringComparison.Ordinal))];

    static Reminder Character(Kind kind, int tab, int detail, params RedDotType[] redDots) => new(kind, nameof(UICharacter))
    {
        Name = $"{tab};{detail}",
        RedDots = redDots,
        Open = () => OpenCharacter(tab, detail),
    };

    static void OpenCharacter(int tab, int detail) =>
        UICharacter.OpenOwn((CharacterDetailPanelType)(tab == GodRingTab ? ReminderStore.instance.godRingType : detail));

    static void OpenWith(string window, string command) => UIManager.instance.OpenUI(window)?.SetCommand(command);

    /// <summary>Recycling makes room for equipment only.</summary>
    static void OpenBag()
    {
        var bags = ItemManager.instance;
        OpenWith("UIPlayerBag", bags.FullBag == bags.Materials ? "" : "2");
    }

    static void OpenPrivateChat()
    {
        if (SMSManager.instance.PrivateChatData is { } message)
            Helpers.PrivateChat(message.Sender);
    }

    static void OpenActivity()
    {
        var activities = ActivityManager.instance;
        if (activities.GetActivity(activities.CurOpenId) is { IsOpen: true } latest)
            activities.SkipToDailyActivity(latest);
        else
            EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(Kind.Activity, false);
    }
}
