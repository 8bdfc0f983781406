using System.Diagnostics;

namespace Willowgate.Gallery;

/// <summary>The list of scenes beside the one that is chosen. Keys: up and down choose, F5 rebuilds content and scene, Tab hides
/// the list, F11 fills the screen.</summary>
sealed class Viewer : Component
{
    const int RowHeight = 30, ListWidth = 236, Margin = 8;

    static ClientHost? s_host;
    static int s_chosen;
    static bool s_hidden;
    static float s_scrolled;

    ScrollView? _view;

    /// <summary>Clears away what was shown, builds the chosen scene and the list above it.</summary>
    static void Open()
    {
        // Its errors have been printed already.
        Scene.End(s_host);
        s_host = Scene.All[s_chosen].Begin();
        var list = new SceneObject("viewer", SceneObject.Find("UI Root/Camera")) { Layer = LiftedControl.GuideLayer };
        list.Add<PanelGroup>().Order = 1000;
        list.Add<Viewer>();
    }

    protected override void OnStart()
    {
        Screen.Resized.Add(() => MainThread.Post(Open));
        var area = new Vector2(Screen.Width, Screen.Height) * Ui.Root!.UnitsPerPixel;
        int height = (int)area.Y - Margin * 2;
        var corner = Make.At(Owner, "list", -area.X / 2 + Margin + ListWidth / 2, 0);
        corner.Add<Panel>();
        Make.Picture(corner, "hud", 0, 0, ListWidth, height).Owner.Add<Box>();

        var rows = Make.At(corner, "rows", 0, 0);
        var panel = rows.Add<Panel>();
        (panel.Depth, panel.Clip, panel.ClipRect) = (1, Clip.Cut, new(0, 0, ListWidth - 16, height - 24));
        _view = rows.Add<ScrollView>();
        for (int i = 0; i < Scene.All.Count; i++)
            Row(rows, i, (height - 24 - RowHeight) / 2 - i * RowHeight);
        if (s_scrolled != 0)
            _view.MoveBy(new(0, s_scrolled));
        corner.Active = !s_hidden;
    }

    static void Row(SceneObject rows, int number, float y)
    {
        var row = Make.At(rows, Scene.All[number].Name, 0, y);
        var box = row.Add<Box>();
        (box.Size, box.FitWidget) = (new(ListWidth - 16, RowHeight, 0), false);
        var name = Make.Text(row, row.Name, 12 - ListWidth / 2, 0, 20, color: number == s_chosen ? Maths.Color("#FFE7A3") : Make.Cream);
        name.Markup = false;
        name.Fit = Fit.Cut;
        name.Width = ListWidth - 24;
        name.Height = 20;
        row.Add<Button>().Clicked.Add(() => Choose(number));
    }

    protected override void OnFrame()
    {
        int step = (Input.WentDown(Key.Down) ? 1 : 0) - (Input.WentDown(Key.Up) ? 1 : 0);
        if (step != 0)
            Choose((s_chosen + step + Scene.All.Count) % Scene.All.Count);
        if (Input.WentDown(Key.F5))
            BuildContents();
        if (Input.WentDown(Key.Tab))
        {
            s_hidden = !s_hidden;
            Owner.Child(0).Active = !s_hidden;
        }
        s_scrolled = _view!.Offset.Y;
    }

    /// <summary>At the beginning of the next frame.</summary>
    public static void Choose(int number)
    {
        s_chosen = number;
        MainThread.Post(Open);
    }

    async void BuildContents()
    {
        using var builder = Process.Start("dotnet", ["run", "--no-build", "-c", "Release", "--project",
            Path.Combine(Files.Content, "..", "..", "tools", "ContentBuilder")]);
        await builder.WaitForExitAsync();
        MainThread.Post(Open);
    }
}
