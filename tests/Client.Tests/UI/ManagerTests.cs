namespace Willowgate.Tests.UI;

public sealed class ManagerTests : WindowWorld
{
    public class Plain : UIPanelBase<UIPanelControl, UIDataInfoBase>;

    [Window(Template = "UIMessage", FullScreen = true)] sealed class MapWindow : Plain;
    [Window(Template = "UIMessage", FullScreen = true)] sealed class BagWindow : Plain;
    [Window(Template = "UIMessage", FullScreen = true)] sealed class ShopWindow : Plain;
    [Window(Template = "UIMessage", Anchor = UIAnchorEnum.Top, Band = WindowBand.Window)] sealed class Clock2 : Plain;
    [Window(Template = "UIMessage", Band = WindowBand.Dialog)] sealed class Question : Plain;
    [Window(Template = "UIMessage")] sealed class Popup : Plain;
    [Window(Template = "UIMessage", Keep = true)] sealed class Lasting : Plain;
    [Window(FullScreen = true)] sealed class Undrawn : Plain;

    [Window(Template = "UIMessage", Band = WindowBand.Hud, Keep = true)]
    sealed class UIMain : Plain
    {
        public int Changes;

        public override void Show()
        {
            base.Show();
            Changes++;
        }

        public override void Hide()
        {
            base.Hide();
            Changes++;
        }
    }

    bool _taps = true;

    public ManagerTests() => UIManager.WorldInputChanged += Hear;

    void Hear(bool taps) => _taps = taps;

    static void Turn<T>(int what) where T : UnitBase, IUIPanel, new()
    {
        if (what < 5)
            Windows.OpenUI<T>();
        else if (what < 9)
            Windows.CloseUI<T>();
        else
            Windows.DelUI<T>();
    }

    static readonly Action<int>[] s_windows =
        [Turn<MapWindow>, Turn<BagWindow>, Turn<ShopWindow>, Turn<Clock2>, Turn<Question>, Turn<Lasting>, Turn<Undrawn>, TurnPopup];

    /// <summary>It is attached to a window that may be destroyed before it.</summary>
    static void TurnPopup(int what)
    {
        Turn<Popup>(what);
        if (what < 5 && Windows.GetUI<BagWindow>() is { } bag)
            Windows.GetUI<Popup>()!.Owner.SetParent(bag.Owner);
    }

    static bool IsShown<T>() where T : class, IUIPanel => Windows.GetUI<T>()?.GetSceneObject().ActiveInScene == true;

    [Fact]
    public void The_main_screen_shows_whenever_no_window_covers_it()
    {
        var random = new Random(7);
        var root = UIRootInstrance.instance;
        var main = Windows.OpenUI<UIMain>();
        for (int step = 0; step < 2000; step++)
        {
            main.Changes = 0;
            int what = random.Next(30);
            if (what == 29)
                Windows.CloseAllUI();
            else
                s_windows[random.Next(s_windows.Length)](what % 10);

            bool covered = IsShown<MapWindow>() || IsShown<BagWindow>() || IsShown<ShopWindow>();
            Assert.Equal(!covered, main.Owner.ActiveInScene);
            Assert.Equal(!covered, root[UIAnchorEnum.Left]!.Active);
            Assert.Equal(covered, root[UIAnchorEnum.Center]!.Child("ShowBg(Clone)") is not null);
            Assert.Equal(!covered, _taps);
            Assert.True(main.Changes < 2, "The main screen flashed.");
            Assert.False(IsShown<Undrawn>());
            if (step % 3 == 0)
                App.Step();
        }
        UIManager.WorldInputChanged -= Hear;
        Assert.All(TakeErrors(), error => Assert.StartsWith("There is no Template \"UI/Undrawn\"", error));
    }

    /// <summary>Names come from tables and scripts: only windows may be created by name.</summary>
    [Theory]
    [InlineData("NoSuchWindow")]
    [InlineData("FileStream")]
    [InlineData("SceneObject")]
    [InlineData("../Shared/Window")]
    [InlineData("Shared/Menu")]
    public void An_unknown_window_name_shows_a_tip(string name)
    {
        Windows.OpenUI<UIMessageNew>();
        App.Step();
        int objects = UIRootInstrance.instance[UIAnchorEnum.Center]!.ChildCount;

        Assert.Null(Windows.OpenUI(name));

        App.Step();
        Assert.Single(TakeErrors());
        Assert.Equal(objects, UIRootInstrance.instance[UIAnchorEnum.Center]!.ChildCount);
        Assert.Contains("功能暂未开放,敬请期待...", Read(Windows.GetUI<UIMessageNew>()!.Owner));
    }

    [Fact]
    public void A_window_without_template_leaves_everything_as_it_was()
    {
        var main = Windows.OpenUI<UIMain>();
        Windows.OpenUI<Question>();

        Assert.NotNull(Windows.OpenUI<Undrawn>());

        Assert.True(IsShown<Question>() && main.Owner.ActiveInScene && !IsShown<Undrawn>());
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void A_window_returns_to_the_one_from_which_it_was_opened()
    {
        var main = Windows.OpenUI<UIMain>();
        Windows.OpenUI<BagWindow>();
        Windows.Open<ShopWindow, BagWindow>(false, false);
        Windows.PushRelevan<ShopWindow, BagWindow>();
        main.Changes = 0;

        Windows.CloseUI<ShopWindow>();
        Assert.True(IsShown<BagWindow>());
        Assert.Equal(0, main.Changes);

        Windows.CloseUI<BagWindow>();
        Assert.True(main.Owner.ActiveInScene);
    }

    [Theory]
    [InlineData("Map Bag Shop", "Shop Bag Map")]
    [InlineData("Map Bag Bag", "Bag Map")]
    [InlineData("Map Bag Shop Map", "Map Shop Bag")]
    [InlineData("Map Bag Map Bag", "Bag Map")]
    public void The_way_back_leads_through_all_pages_and_ends(string opened, string closed)
    {
        Windows.OpenUI<MapWindow>();
        Windows.OpenUI<BagWindow>();
        Windows.OpenUI<ShopWindow>();
        Windows.CloseAllUI();
        foreach (string page in opened.Split(' '))
            Windows.OpenFromHere(page + "Window");

        List<string> seen = [];
        while (seen.Count < 9 && ((string[])["Map", "Bag", "Shop"]).FirstOrDefault(static page => Windows.IsShown(page + "Window")) is { } shown)
        {
            seen.Add(shown);
            Windows.CloseUI(shown + "Window");
        }
        Assert.Equal(closed, string.Join(' ', seen));
    }

    [Fact]
    public void A_script_opens_and_closes_a_window_by_its_name()
    {
        Define.ModeType = "Debug";
        LuaComponent.instance.Restart();

        LuaComponent.instance.DoString("game.UIManager.instance:OpenUI('UIHorn'):SetCommand('1')");
        Assert.True(Windows.GetUI<UIHorn>()!.Owner.Active);
        LuaComponent.instance.DoString("game.UIManager.instance:CloseUI('UIHorn')");
        Assert.False(Windows.GetUI<UIHorn>()!.Owner.Active);

        LuaComponent.instance.Dispose();
    }

    /// <summary>A name without a class is a script's window, and covers the main screen unless the script says otherwise.</summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("ShowBg = { IsShield = function() return false end }", false)]
    [InlineData("ShowBg = { IsShield = function() return true end }", true)]
    public void A_script_says_whether_its_window_covers_everything(string script, bool covers)
    {
        Define.ModeType = "Debug";
        LuaComponent.instance.Restart();
        LuaComponent.instance.DoString(script);
        var main = Windows.OpenUI<UIMain>();

        Assert.IsType<LuaUIPanel>(Windows.OpenUI("ShowBg"));
        Assert.Equal(!covers, main.Owner.ActiveInScene);

        LuaComponent.instance.Dispose();
    }

    [Fact]
    public void A_scripted_window_starts_before_it_hears_anything_else()
    {
        Define.ModeType = "Debug";
        LuaComponent.instance.Restart();
        LuaComponent.instance.DoString("""
            ShowBg = { Start = function() heard = 'Start' end }
            for _, name in ipairs({ 'Show', 'Hide', 'SetCommand', 'MeshSetOver' }) do
                ShowBg[name] = function() heard = heard .. ' ' .. name end
            end
            """);

        Windows.OpenUI("ShowBg")!.SetCommand("1");
        App.Step();
        Windows.CloseUI("ShowBg");
        LuaComponent.instance.DoString("assert(heard == 'Start SetCommand MeshSetOver Hide', heard)");

        LuaComponent.instance.Dispose();
    }

    [Fact]
    public void The_last_shown_of_a_band_lies_on_top_however_often_windows_open()
    {
        static int Order<T>() where T : class, IUIPanel => Windows.GetUI<T>()!.GetSceneObject().Get<PanelGroup>()!.Order;

        Windows.OpenUI<Question>();
        for (int i = 0; i < 5000; i++)
        {
            Windows.OpenUI<Popup>();
            Windows.OpenUI<Clock2>();
            Assert.True(Order<Popup>() < Order<Clock2>() && Order<Clock2>() < (int)WindowBand.Notice);
        }
        Assert.Equal((int)WindowBand.Dialog, Order<Question>());
    }

    /// <summary>The full window of the art direction, 1440 x 860 with its tabs, is whole on every screen; anchored things keep to the edges.</summary>
    [Theory]
    [InlineData(1280, 960)]
    [InlineData(2560, 1080)]
    [InlineData(2340, 1170)]
    [InlineData(720, 1600)]
    [InlineData(1280, 720)]
    public void Windows_fit_every_screen(int width, int height)
    {
        App.Reset();
        App.Start(new() { Headless = true, Width = width, Height = height, Assemblies = [typeof(UIManager).Assembly] });
        var corner = UIRootInstrance.instance[UIAnchorEnum.BottomRight]!;
        App.Step();

        var edge = Ui.ToScreen(corner.WorldPosition);
        Assert.InRange(edge.X, width - 1, width + 1);
        Assert.InRange(edge.Y, -1, 1);
        Assert.True(width * Ui.Root!.UnitsPerPixel >= 1600 && height * Ui.Root.UnitsPerPixel >= 880);
    }
}
