namespace Willowgate.Gallery;

/// <summary>Text in every style that the game uses.</summary>
static class TextScenes
{
    const string Story = "江南三月，柳絮如雪。渡口的老船夫说，东边的石桥下住着一只会说话的白鹭，谁能猜中它的谜语，它便送谁一根羽毛。";

    [Scene("text")]
    static void Text(SceneObject stage)
    {
        var window = Make.Window(stage, "文字", 1440, 860);
        Make.Picture(window, "well", -342, -20, 660, 660, depth: 1);
        Make.Picture(window, "tip", 342, -20, 676, 678, depth: 1);
        int[] sizes = [18, 20, 22, 25, 30];
        float y = 266;
        foreach (int size in sizes)
        {
            Make.Text(window, $"{size}  等级 Level 60，攻击 1280", -640, y, size);
            Outlined(Make.Text(window, $"{size}  等级 Level 60，攻击 1280", 44, y, size, color: Make.Cream), size / 10f);
            y -= size * 1.7f;
        }
        var title = Make.Text(window, "春风得意马蹄疾", -640, y - 10, 38);
        title.Face = Face.Title;
        Outlined(Make.Text(window, "-1280 暴击", 44, y - 10, 46, color: Maths.Color("#FFCF4A")), 46 / 8f);

        foreach (float x in (float[])[-640, 44])
        {
            var story = Make.Text(window, Story + Story + Story, x, y - 64, 22, Pivot.TopLeft, x < 0 ? Make.Ink : Make.Cream);
            story.Fit = Fit.Wrap;
            story.Width = 596;
            story.Spacing = 11;
            story.Indent = 44;
            if (x > 0)
                Outlined(story, 2.2f);
        }
    }

    static void Outlined(Label label, float width) => (label.Outline, label.OutlineWidth) = (Maths.Color("#2B2233"), width);

    [Scene("links and colours")]
    static void Links(SceneObject stage)
    {
        var window = Make.Window(stage, "聊天", 1040, 720);
        Make.Picture(window, "well", 0, 0, 944, 520, depth: 1);
        string[] lines =
        [
            "[3C9F85][世界][-] [u][url=role,17]白鹭[/url][/u]：有人一起去[E5463C]风魔谷[-]吗？star",
            "[3C9F85][世界][-] [u][url=role,23]听雨[/url][/u]：卖 [[url=item,5][A75BE0]紫电剑[-][/url]]，[D8433A]三[F2A42C]颗[3F8FE6]星[-][-][-]，要的来",
            $"[3F8FE6][队伍][-] {Markup.Literal("[ff0000]I write my own brackets[-]")}",
            "[B] 12:30 [极] These brackets are only text.",
            $"{Story}[u]{Story}[/u]",
            "[F2A42C][系统][-] 恭喜 [u][url=role,31]晚风[/url][/u] 在[63C466]夏荷塘[-]钓到一条[FFD23C]金色的鲤鱼[-]，全服放假一天。",
            "[D8433A][公告][-] 明日子时维护，届时请把灯笼收好。",
        ];
        var chat = Make.Text(window, string.Join('\n', lines), -440, 228, 22, Pivot.TopLeft);
        chat.Fit = Fit.Wrap;
        chat.Width = 880;
        chat.Spacing = 11;
        chat.Symbols = Make.Common;
        // A simulated click on the sword link.
        var said = Make.Text(window, "", 0, -292, 20, Pivot.Centre, Make.Soft);
        said.After(0.2f, () => said.Text = $"Under the finger: {chat.LinkAt(Ui.ToScreen(chat.Owner.ToWorld(new(210, -44, 0)))) ?? "nothing"}");
    }

    [Scene("text in boxes")]
    static void Boxes(SceneObject stage)
    {
        var window = Make.Window(stage, "排版", 1440, 860);
        const string Words = "一二三四五六七八九十，甲乙丙丁戊己庚辛 and some words";
        for (int row = 0; row < 4; row++)
            for (int column = 0; column < 3; column++)
            {
                float x = column * 450 - 450, y = 220 - row * 150;
                Make.Picture(window, "paper", x, y, 420, 120, depth: 1);
                var label = Make.Text(window, Words, x, y, 25, Pivot.Centre);
                label.Align = (Align)column;
                label.Width = 380;
                label.Height = 90;
                label.Spacing = 5;
                label.Fit = row switch { 0 => Fit.Wrap, 1 => Fit.Shrink, _ => Fit.Cut };
                if (row == 1)
                    label.Height = 48;
                if (row < 3)
                    continue;
                (label.MaxLines, label.Align, label.Pivot) = (1, Align.Left, (Pivot)(column * 3));
                label.Owner.Position = new(x - 190, y + (1 - column) * 45, 0);
            }
        for (int row = 0; row < 4; row++)
            Make.Text(window, ((string[])["Wrap", "Shrink", "Cut", "Cut, one line; top, middle, bottom"])[row], 0,
                292 - row * 150, 18, Pivot.Centre, Make.Soft);
    }
}
