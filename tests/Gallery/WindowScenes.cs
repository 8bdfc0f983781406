/*
 * Shows windows stacked by band, menus, long lists, red dots and small helpers, one scene for
 * each. The depths and menus scenes open windows through UIManager, while the others build theirs
 * with Make. Lists gets its two scrolling areas from View, and Badges hangs its dots through
 * Badge. Badges also registers rules with the RedDotManager singleton, so that scene leaves
 * something behind outside its own stage.
 */
namespace Willowgate.Gallery;

/// <summary>Windows in their order, and what they are made of.</summary>
static class WindowScenes
{
    /// <summary>One window of each band, opened from the highest band to the lowest: the tips are still on top.</summary>
    [Scene("depths", Seconds = 0.6f)]
    static void Depths(SceneObject stage)
    {
        // The calls run against the drawing order on purpose: if windows were stacked merely by
        // when they were opened, the HUD card would cover the tips. Reordering the calls by band
        // would make the scene prove nothing.
        UIManager.instance.OpenUI<TipsCard>();
        UIManager.instance.OpenUI<DialogCard>();
        UIManager.instance.OpenUI<WaitCard>();
        UIManager.instance.OpenUI<LoadingCard>();
        UIManager.instance.OpenUI<BannerCard>();
        UIManager.instance.OpenUI<NoticeCard>();
        UIManager.instance.OpenUI<WindowCard>();
        UIManager.instance.OpenUI<HudCard>();
        UIManager.instance.OpenUI<GuideCard>();
        UIRootInstrance.instance.ShowBg(true);
    }

    /// <summary>A small board that shows its band.</summary>
    abstract class Card : UIPanelBase<UIPanelControl, UIDataInfoBase>
    {
        /// <summary>
        /// The band is looked up from the runtime type, so this one method serves the cards of all
        /// bands. The number printed beside it is the order that the card's PanelGroup has at this
        /// moment.
        /// </summary>
        public override void MeshSetOver()
        {
            base.MeshSetOver();
            var band = WindowKind.Of(GetType()).Row.Band;
            Make.Picture(Owner, "paper", 0, 0, 360, 190);
            Make.Text(Owner, $"{band}  {Owner.Get<PanelGroup>()!.Order}", -160, 62, 28);
        }
    }

    /// <summary>The guide's own layer is drawn last.</summary>
    [Window(Template = "UIMessage", Band = WindowBand.Guide, X = 300, Y = -390)]
    sealed class GuideCard : Card
    {
        /// <summary>
        /// The layer is set last, when the base method has already made the picture and the text
        /// that are to be drawn in it.
        /// </summary>
        public override void MeshSetOver()
        {
            base.MeshSetOver();
            Owner.SetLayer(11);
        }
    }

    /// <summary>
    /// From card to card the position moves by 140 and 80, less than the card's 360 by 190, so
    /// neighbours overlap and their order can be seen. The guide card lies 190 and 110 away from
    /// this one and overlaps it as well.
    /// </summary>
    [Window(Template = "UIMessage", Band = WindowBand.Tips, X = 490, Y = -280)] sealed class TipsCard : Card;
    [Window(Template = "UIMessage", Band = WindowBand.Dialog, X = 350, Y = -200)] sealed class DialogCard : Card;
    [Window(Template = "UIMessage", Band = WindowBand.Wait, X = 210, Y = -120)] sealed class WaitCard : Card;
    [Window(Template = "UIMessage", Band = WindowBand.Loading, X = 70, Y = -40)] sealed class LoadingCard : Card;
    [Window(Template = "UIMessage", Band = WindowBand.Banner, X = -70, Y = 40)] sealed class BannerCard : Card;
    [Window(Template = "UIMessage", Band = WindowBand.Notice, X = -210, Y = 120)] sealed class NoticeCard : Card;
    [Window(Template = "UIMessage", Band = WindowBand.Window, X = -350, Y = 200)] sealed class WindowCard : Card;
    [Window(Template = "UIMessage", Band = WindowBand.Hud, X = -490, Y = 280)] sealed class HudCard : Card;

    [Scene("menus", Seconds = 0.5f)]
    static void Menus(SceneObject stage)
    {
        string[] offers = ["查看装备", "私聊", "加为好友", "邀请入队", "加入黑名单"];
        UIManager.instance.OpenUI<UIRuleObjTips>().OpenRule(string.Concat(Enumerable.Range(1, 14).Select(i => $"{i}. 每日零点刷新次数，未用完的次数不会累计到第二天。/n")));
        var buttons = UIManager.instance.OpenUI<UIButtonList>();
        // Captions and actions are matched by index. Each action captures its own offer, so a
        // click reports the caption that was clicked.
        buttons.SetButtons(offers, [.. offers.Select(offer => new Action(() => UIMessageNew.AddString(offer)))]);
        buttons.SetPos(-560, 220, 0);

        var menu = Assets.Load<Template>("Shared/Menu")!.Clone(UIRootInstrance.instance[UIAnchorEnum.Right]).Get<Menu>()!;
        // This menu is cloned straight under the right anchor instead of being opened by
        // UIManager, so it is given its own PanelGroup and order here.
        menu.Owner.Add<PanelGroup>().Order = 2000;
        // The items go in before Show and Select, so that there is something to lay out and to
        // select.
        foreach (string offer in offers)
            menu.AddItem(offer, UIMessageNew.AddString);
        menu.Owner.Position = new(-330, 250, 0);
        menu.Show();
        menu.Select(1, false);
    }

    /// <summary>Ten thousand entries, somewhere in the middle, and the same as a grid.</summary>
    [Scene("lists", Seconds = 0.5f)]
    static void Lists(SceneObject stage)
    {
        var window = Make.Window(stage, "列表", 1260, 760);
        var (rows, row) = View(window, -290, 520);
        Make.Picture(row, "row", 0, 0, 500, 64, depth: 1);
        Make.Text(row, "", -230, 0);
        // The row made by View serves as the pattern for the list. Its picture is 64 high and the
        // step is 72, which leaves a gap of 8 between entries.
        var column = rows.Add<InfiniteScroll>();
        (column.Item, column.ItemHight) = (row, 72);
        // The index counts from 0 and the text from 1, so entry 4999 reads 5000. The callback is
        // static and writes to the row it is handed, never to a captured one.
        column.InitCellData(10000, static (row, i) => row.Below<Label>()!.Text = $"第 {i + 1} 名");
        rows.Get<ScrollView>()!.ScrollTo(0, 0.5f);

        var (cells, cell) = View(window, 290, 520);
        // The contents sit at -200 within the cell because four columns of 116 start from there:
        // the centres are -200, -84, 32 and 148, inside a view that reaches from -260 to 260.
        Make.Picture(cell, "quality2", -200, 0, 104, 104, depth: 1);
        Make.Text(cell, "", -200, 0, 22, Pivot.Centre, Make.Cream);
        var grid = cells.Add<UIMultiScroller>();
        (grid.item, grid._movement, grid.maxPerLine) = (cell, Arrangement.Vertical, 4);
        (grid.cellWidth, grid.cellHeight, grid.spacingX, grid.spacingY) = (116, 108, 0, 8);
        grid.OnItemCreate = static (i, cell) => cell.Below<Label>()!.Text = $"{i + 1}";
        // The count is set last, when the pattern, the sizes and the callback are in place. The
        // callback takes the index first, the other way round from the list above.
        grid.DataCount = 10000;
    }

    /// <summary>
    /// Makes a clipped scrolling area 600 high, on a well that stands out by 8 on each side. It
    /// returns the view and an empty first cell, which the caller fills and uses as a pattern. The
    /// cell starts at 250, which is 50 below the upper edge.
    /// </summary>
    static (SceneObject View, SceneObject First) View(SceneObject window, float x, int width)
    {
        Make.Picture(window, "well", x, -10, width + 16, 616, depth: 1);
        var view = Make.At(window, "view", x, -10);
        var panel = view.Add<Panel>();
        (panel.Depth, panel.Clip, panel.ClipRect) = (1, Clip.Cut, new(0, 0, width, 600));
        view.Add<ScrollView>();
        view.Add<Box>();
        return (view, Make.At(Make.At(view, "cells", 0, 250), "cell", 0, 0));
    }

    sealed class SampleRule(RedDotType type, bool due) : RedDotBase
    {
        public override RedDotType GetRedDotType() => type;
        /// <summary>
        /// A rule that is not due answers no without asking the base class; a due one still needs
        /// the base class to agree.
        /// </summary>
        public override bool ShowRedDot(object[]? args) => due && base.ShowRedDot(args);
    }

    /// <summary>Mail and friends have a red dot, the guild has none; the third button combines both.</summary>
    [Scene("badges", Seconds = 0.5f)]
    static void Badges(SceneObject stage)
    {
        // The rules are registered before the badges are made, so that they can be found when the
        // buttons become active.
        RedDotManager.instance.Register(new SampleRule(RedDotType.Menu_Friend, true));
        RedDotManager.instance.Register(new SampleRule(RedDotType.Menu_Guild, false));
        var window = Make.Window(stage, "红点", 760, 360);
        Badge(window, "好友", -220, RedDotType.Menu_Friend);
        Badge(window, "帮会", 0, RedDotType.Menu_Guild);
        Badge(window, "社交", 220, RedDotType.Menu_Guild, RedDotType.Menu_Friend);
    }

    static void Badge(SceneObject window, string caption, float x, params List<RedDotType> types)
    {
        var button = Make.Button(window, "secondary", caption, x, -10).Owner;
        var dot = Assets.Load<Template>("Shared/RedDot")!.Clone(button);
        dot.Position = new(86, 30, 0);
        // The button is inactive while the badge is added and filled, so the badge does not go
        // live before it has its dot and its types.
        button.Active = false;
        var badge = button.Add<RedDotItem>();
        (badge.Go_RedDot, badge.redDotTypes) = (dot, types);
        button.Active = true;
    }

    [Scene("widgets", Seconds = 0.9f)]
    static void Widgets(SceneObject stage)
    {
        var window = Make.Window(stage, "小部件", 1180, 620);
        Make.Text(window, "品质框", -520, 180);
        // Qualities count from 1, so the eight frames stand from -360 to 410 in steps of 110, with
        // 14 between frames of 96.
        for (int quality = 1; quality <= 8; quality++)
        {
            var frame = Make.At(window, "frame", -470 + quality * 110, 180).Add<Sprite>();
            frame.Atlas = Assets.Load<Atlas>("Frames");
            frame.Width = 96;
            frame.Height = 96;
            frame.Depth = 4;
            Helpers.GetQualityIconName(quality, frame, 4, 1.5f);
        }
        Make.Text(window, "跳字", -520, 60);
        var line = Make.At(window, "line", -300, 60).Add<UIJumpLabel>();
        line.label = Make.Text(line.Owner, "", 0, 0, 28, Pivot.Centre);
        line.ExeWithTrue();

        Make.Text(window, "页签", -520, -50);
        for (int i = 0; i < 3; i++)
        {
            var tab = Make.Picture(window, "tab", -330 + i * 170, -50, 160, 64, depth: 2);
            var look = tab.Owner.Add<SwitchLabelColor>();
            look.txt_label = Make.Text(tab.Owner, $"页签 {i + 1}", 0, 0, 25, Pivot.Centre);
            (look.selectecd, look.nomalBgName, look.selectBgName) = (tab, "tab", "tab.on");
            (look.normalColor, look.selectColor) = (Make.Cream, Make.Ink);
            // Select and ResetColor come after the label, pictures and colours have been assigned,
            // since those are what the two looks consist of. Only the middle tab is selected.
            if (i == 1)
                look.Select(true);
            else
                look.ResetColor(false);
        }

        Make.Text(window, "金额", -520, -160);
        // The two money pairs, 501 with 500 and 500 with 500, show the text just beside the limit
        // and exactly on it.
        Make.Text(window,
            $"{UIHelper.MoneyTransform(123456, true)}    {UIHelper.GetEnoughMoney(501, 500)}    "
            + $"{UIHelper.GetEnoughMoney(500, 500)}    {UIHelper.ChangeTime(90061, false)}", -400, -160);
    }
}
