namespace Willowgate.Tests.MainScreen;

public sealed class MainScreenDoorsTests : InGame
{
    static SceneObject Main => UIManager.instance.GetUI<UIMain>()!.Owner.Child("UIMain(Clone)")!;

    static List<FunctionManageItem> Buttons()
    {
        List<FunctionManageItem> buttons = [];
        Main.AllBelow(buttons);
        string[] places = ["grid1", "grid2", "grid3", "calls", "menu", "bottom", "Player", "TopRight"];
        return buttons.FindAll(button => places.Contains(button.Owner.Parent!.Name));
    }

    static int ShownReminders()
    {
        var row = Main.Child("bottom/reminders")!;
        return Enumerable.Range(0, row.ChildCount).Count(i => row.Child(i).Active);
    }

    void SeeAndClose(string window)
    {
        Until(() => OpenWindows.Contains(window), what: window);
        UIManager.instance.CloseUI(window);
        Settle();
        Assert.True(IsOpen<UIMain>(), window);
    }

    [Fact]
    public void Every_button_has_a_row_and_opens_its_window()
    {
        Enter();
        LoginData.instance.isRealNameConfirm = false;
        UIEventManager.instance.OnEvent(UIEventEnum.MailsChanged);
        Press("UIMain/menuBtn");
        Assert.Equal(FunctionButtons.All.Select(row => row.Name).Order(), Buttons().Select(button => button.Owner.Name).Order());

        foreach (var button in Buttons())
        {
            var row = FunctionButtons.All.Single(row => row.Name == button.Owner.Name);
            Assert.True(row is { HasDot: null, CanHaveDot: null } or { ChangedBy: [_, ..] }, $"Nothing redraws the dot of {row.Name}.");
            if (!row.HasOwnComponent)
                Assert.True(button.IsAvailable == (UIManager.Exists(row.Window) && row.IsShown?.Invoke() != false), row.Name);
            if (!button.Owner.ActiveInScene || !button.isOpen)
                continue;
            Press(button.Owner);
            SeeAndClose(row.Window);
        }
        Press("UIMain/Player/head");
        SeeAndClose(nameof(UICharacter));
        Press("UIMain/TopRight/minimap");
        SeeAndClose(nameof(UIMap));
    }

    [Fact]
    public void A_button_or_reminder_without_an_object_is_named_and_the_others_work()
    {
        var (button, reminder) = (FunctionButtons.All[0], Reminders.All[0]);
        FunctionButtons.All[0] = new("unmade") { Window = button.Window };
        Reminders.All[0] = reminder with { Name = "undrawn" };
        try
        {
            Enter();
        }
        finally
        {
            (FunctionButtons.All[0], Reminders.All[0]) = (button, reminder);
        }
        Assert.Collection(TakeErrors().Order(), error => Assert.Contains("unmade", error), error => Assert.Contains("undrawn", error));
        Press("UIMain/UIPlayerBag");
        SeeAndClose("UIPlayerBag");
        Press("UIMain/reminders/Mail");
        SeeAndClose(nameof(UISocial));
    }

    /// <summary>An experienced player gets the room for fighting, also when he enters the world in a field.</summary>
    [Fact]
    public void The_function_buttons_are_folded_in_a_field_and_unfolded_in_a_town()
    {
        const int Field = 1002, Town = 1001;
        Enter();
        Assert.False(IsFolded());
        Command($"map {Field}");
        Until(() => GameGlobalData.instance.mapData.m_mapID == Field && !SceneHelper.bIsChangeScene);
        Settle();
        Assert.True(IsFolded());
        Enter();
        Assert.Equal((Field, true), (GameGlobalData.instance.mapData.m_mapID, IsFolded()));
        // A summoned boss does not wait until he unfolds them.
        Command("callboss 60");
        Press("UIMain/SummonButton");
        Press("UICommonHint/取消");
        Press("UIMain/shensuoBtn");
        Assert.False(IsFolded());
        Command($"map {Town}");
        Until(() => GameGlobalData.instance.mapData.m_mapID == Town && !SceneHelper.bIsChangeScene);
        Settle();
        Assert.False(IsFolded());

        static bool IsFolded() => Main.Child("Functions/grid1")!.Position.Y > 0;
    }

    /// <summary>The menu's buttons look at their functions only when it is first unfolded.</summary>
    [Theory]
    [InlineData(11)]
    [InlineData(15)]
    public void A_locked_function_has_no_dot(int level)
    {
        Enter(SampleRole.New);
        Command("task none");
        Command($"level {level}");
        for (int login = 1; login <= 2; login++)
        {
            Press("UIMain/menuBtn");
            Assert.True(Sees("menu/UIKuangbao/lockFuncName"));
            Assert.DoesNotContain(Buttons(), static button => !button.isOpen && button.Owner.Child("dot") is { ActiveInScene: true });
            Enter(SampleRole.New);
        }
        Command("level 16");
        Press("UIMain/menuBtn");
        Assert.True(Sees("menu/UIKuangbao/dot"));
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(99, false)]
    public void An_invitation_into_a_team_shows_only_when_teams_are_open(int openAt, bool isShown)
    {
        Enter();
        UnlockTipsDefManager.Load([.. UnlockTipsDefManager.data.Values,
            new() { m_id = (int)Crc32.GetCrc32("UITeam"), m_mainSwitch = 1, m_showRequirement = "1;0;0;0", m_openRequirement = $"{openAt};0;0;0" }]);
        Command("team invite 石敢当");
        Assert.Equal((isShown, isShown), (Sees("UIMain/teamStrip"), Sees("reminders/UITeam")));
    }

    /// <summary>The server may send their number after the main screen is there.</summary>
    [Fact]
    public void A_function_for_merged_servers_opens_as_soon_as_they_are_merged()
    {
        Enter();
        int auction = (int)Crc32.GetCrc32("UIAuctionHouse");
        UnlockTipsDefManager.Load([.. UnlockTipsDefManager.data.Values.Where(row => row.m_id != auction),
            new() { m_id = auction, m_mainSwitch = 1, m_showRequirement = "1;0;0;0", m_openRequirement = "1;0;0;1" }]);
        var button = Find("UIMain/UIAuctionHouse").Get<FunctionManageItem>()!;
        button.SetFuncName("");
        Assert.False(button.isOpen);
        Push(new gs2c_variant_data_set
        {
            variant_type = (int)ValueSet.Server,
            variant_list = { new() { index = (int)ServerValue.MergedServers, value = 1 } },
        });
        Wait(0.1);
        Assert.True(button.isOpen);
    }

    [Fact]
    public void The_reminder_of_a_full_bag_goes_when_there_is_room_again()
    {
        const int Book = 30011;
        Enter();
        Command("fillbag");
        TakeOut(PracticeServer.BagKind.Equipment);
        Assert.False(IsDue());
        Helpers.BagIsFull(new PropData(Book, 1), tip: true);
        Assert.True(IsDue());
        TakeOut(PracticeServer.BagKind.Materials);
        Assert.False(IsDue());

        // Both are full: room for equipment is none for the book.
        Command("fillbag");
        Helpers.BagIsFull(new PropData(Book, 1), tip: true);
        TakeOut(PracticeServer.BagKind.Equipment);
        Assert.True(IsDue());
        TakeOut(PracticeServer.BagKind.Materials);
        Assert.False(IsDue());

        // The next time there is no room for equipment, and recycling makes some.
        Command("fillbag");
        TakeOut(PracticeServer.BagKind.Materials);
        Assert.True(IsDue());
        Press("UIMain/reminders/Bag");
        Assert.True(Sees("UIPlayerBag/hangUpSetting"));

        // A reward finds no room while the bag is open, and sorting merges stacks.
        Command("fillbag");
        TakeOut(PracticeServer.BagKind.Equipment);
        Helpers.BagIsFull(new PropData(Book, 1), tip: true);
        Assert.True(IsDue());
        Push(new gs2c_bag_items { type = BagType.Materials });
        Assert.False(IsDue());

        static bool IsDue() => ReminderStore.instance.Due.Contains(BottomRemindType.Bag);

        void TakeOut(PracticeServer.BagKind kind)
        {
            OnServer(session => session.Of<PracticeServer.Bag>().TakeOut(kind, 20));
            Settle();
        }
    }

    [Fact]
    public void The_open_menu_has_its_ground_under_a_button_that_joins_it()
    {
        Enter(SampleRole.New);
        Command("task none");
        Press("UIMain/menuBtn");
        Wait(1);
        Command("level 12");
        Wait(1);
        var ground = Ui.Bounds(Find("UIMain/menuGround"), Main);
        Assert.All(Buttons().Where(static button => button.Owner is { Parent.Name: "menu", Active: true }),
            button => Assert.True(ground.Contains(Ui.Bounds(button.Owner, Main).Centre), button.Owner.Name));
    }

    /// <summary>The dot says that there is something new; once seen, it stays away, also after a change of server and role.</summary>
    [Fact]
    public void A_button_that_was_opened_once_loses_its_dot_for_the_whole_run()
    {
        Enter();
        string[] marked = [.. Buttons().Where(button => Row(button) is { Marker: not null, HasDot: null } && button.Owner.ActiveInScene && button.isOpen)
            .Select(static button => button.Owner.Name)];
        Assert.NotEmpty(marked);
        foreach (string name in marked)
        {
            Assert.True(HasDot(name), name);
            Press(Buttons().Single(button => button.Owner.Name == name).Owner);
            SeeAndClose(FunctionButtons.All.Single(row => row.Name == name).Window);
            Assert.False(HasDot(name), name);
        }
        Command("cross 7");
        Until(() => IsOpen<UIMain>() && !SceneHelper.bIsChangeScene && !LoginFlow.IsRunning, 60);
        Settle();
        Assert.All(marked, name => Assert.False(HasDot(name), name));

        static FunctionButton Row(FunctionManageItem button) => FunctionButtons.All.Single(row => row.Name == button.Owner.Name);
        bool HasDot(string name) => Buttons().Single(button => button.Owner.Name == name).Owner.Child("dot")!.Active;
    }

    [Fact]
    public void Every_reminder_opens_its_window()
    {
        Enter();
        Assert.InRange(ShownReminders(), 1, 5);
        Press("UIMain/reminders/more");
        Assert.Equal(ReminderStore.instance.Due.Count + 1, ShownReminders());

        // The private chat needs a message; the chat's tests press its reminder.
        foreach (var row in Reminders.All.Where(row => row.Kind != BottomRemindType.PeivateChat))
        {
            EventDeleManager.instance.bottomRemindTypeEvent!(row.Kind, true);
            Flush();
            var icon = Main.Child("bottom/reminders/" + row.Name)!;
            Assert.True(icon.Active, row.Name);
            Press(icon);
            SeeAndClose(row.Window);
            EventDeleManager.instance.bottomRemindTypeEvent!(row.Kind, false);
            Flush();
            Assert.False(icon.Active, row.Name);
        }
    }

    [Fact]
    public void Guides_find_every_path()
    {
        Enter();
        const string Paths = "Player/head Player/pk Target Anchor(Left)/Mission_Party/action_window TopRight/map TopRight/mail TopRight/see "
            + "TopRight/fold TopRight/m_pet_parent Functions/grid1/mall Functions/grid2 Functions/grid3 Functions/growBtn Functions/shensuoBtn Map "
            + "FindWay/fly AutoFight run_Control/GameObject bottom/reminders bottom/UIPlayerBag Right/mount Right/auto Right/menuBtn Right/menu/UIForge";
        Assert.All(Paths.Split(' '), path => Assert.True(UIRootInstrance.instance.CheakPos(path, out _), path));
    }
}

public sealed class MainScreenLayoutTests
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    [InlineData(2560, 1080)]
    [InlineData(2560, 1440)]
    public void With_every_button_shown_no_control_covers_another(int width, int height)
    {
        using var game = new Driver(ClientHost.Headless with { Width = width, Height = height });
        game.Enter();
        GameGlobalData.instance.mSeleteCharacter = PlayerManager.instance.All.First();
        var main = game.Find("UIMain");
        for (int pass = 0; pass < 2; pass++)
        {
            game.Press("UIMain/menuBtn");
            foreach (var button in Below<FunctionManageItem>(main))
                button.Owner.Active = true;
            foreach (var icon in Below<Button>(main.Child("UIMain(Clone)/bottom/reminders")!))
                icon.Owner.Active = true;
            Below<Grid>(main).ForEach(grid => grid.Layout());

            // What scrolls is cut by its list, and round controls may meet with their corners.
            var controls = (from box in Below<Box>(main)
                            where box.Owner.ActiveInScene && box.Owner.Get<IPointer>() is not null && box.Owner.Parent!.Above<ScrollView>() is null
                            let size = box.Owner.Get<Widget>() is { } widget ? new Vector3(widget.Width, widget.Height, 0) : box.Size
                            let middle = Ui.ToScreen(box.Owner.WorldPosition)
                            let half = Ui.ToScreen(box.Owner.ToWorld(size * 0.36f)) - middle
                            where middle.X < width
                            select (box.Owner, Middle: middle, Half: half)).ToList();
            Assert.Empty(
                from first in controls
                from second in controls
                let gap = Vector2.Abs(first.Middle - second.Middle) - first.Half - second.Half
                where gap is { X: < 0, Y: < 0 } && !$"{first.Owner}".StartsWith($"{second.Owner}") && !$"{second.Owner}".StartsWith($"{first.Owner}")
                select $"{first.Owner.Name} and {second.Owner.Name}");
        }
    }

    static List<T> Below<T>(SceneObject root) where T : class
    {
        List<T> found = [];
        root.AllBelow(found);
        return found;
    }
}
