using System.Text.RegularExpressions;
using Willowgate.Tables;

namespace Willowgate.Gallery;

/// <summary>The player-visible texts of the configuration tables.</summary>
static class ConfigScenes
{
    const float Top = 384, Bottom = -384, ColumnWidth = 430;

    /// <summary>Every text with its id, in columns that scroll sideways.</summary>
    [Scene("texts")]
    static void Texts(SceneObject stage)
    {
        var window = Make.Window(stage, "文字", 1820, 960);
        Make.Picture(window, "well", 0, -8, 1752, 800, depth: 1);
        var page = Make.At(window, "page", 0, -8);
        var panel = page.Add<Panel>();
        (panel.Depth, panel.Clip, panel.ClipRect) = (1, Clip.Cut, new(0, 0, 1720, 780));
        page.Add<Box>();
        page.Add<ScrollView>().Movement = Movement.Horizontal;
        var (x, y) = (-850f, Top);
        foreach (var row in LanguageDefManager.data.Values)
        {
            string words = LanguageManager.instance.GetValueById(row.m_languageID).Replace("/n", "\n");
            if (words.Length == 0 || LeavesColourOpen(words))
                Log.Error($"Text {row.m_languageID} is empty or leaves a colour open: {words}");
            var text = Make.Text(page, words, x + 76, y, 18, Pivot.TopLeft);
            (text.Fit, text.Width, text.Spacing) = (Fit.Wrap, (int)ColumnWidth - 100, 4);
            if (y - text.Height < Bottom)
            {
                (x, y) = (x + ColumnWidth, Top);
                text.Owner.Position = new(x + 76, y, 0);
            }
            Make.Text(page, $"{row.m_languageID}", x + 62, y - 2, 16, Pivot.TopRight, Make.Soft);
            y -= text.Height + 8;
        }
    }

    /// <summary>A dialog's buttons take their captions from the same table.</summary>
    [Scene("dialog captions", Seconds = 0.2f)]
    static void Dialog(SceneObject stage) =>
        Assets.Load<Template>("Shared/Dialog")!.Clone(stage).Child("text")!.Get<Label>()!.Text = LanguageManager.instance.GetValueById(70367);

    static bool LeavesColourOpen(string words) =>
        Regex.Count(words, @"\[[0-9a-fA-F]{6}\]") != Regex.Count(words, @"\[-\]");
}
