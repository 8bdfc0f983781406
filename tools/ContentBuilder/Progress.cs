namespace Willowgate.ContentBuilder;

/// <summary>Says what the builder is working on: one line for each kind of job, and for each map.</summary>
sealed class Progress
{
    static readonly (string Job, string Text)[] s_texts =
    [
        ("art/clips", "Computing animations"),
        ("art/people/", "Modelling people"),
        ("art/beasts/", "Modelling beasts"),
        ("art/mounts/", "Modelling mounts"),
        ("art/weapons/", "Modelling weapons"),
        ("art/wings/", "Modelling wings"),
        ("art/things/", "Modelling things to gather"),
        ("art/pictures", "Painting icons and window parts"),
        ("art/effects", "Painting effects"),
        ("art/sounds/", "Synthesising sounds and music"),
        ("art/backdrops", "Painting backdrops"),
        ("art/flat/", "Drawing flat figures"),
        ("maps/", "Painting the map {0}"),
    ];

    string? _last;

    public void Show(string job)
    {
        var (start, text) = Array.Find(s_texts, known => job.StartsWith(known.Job, StringComparison.Ordinal));
        if (text is null)
            return;
        text = text.Replace("{0}", job[start.Length..], StringComparison.Ordinal);
        if (text != _last)
            Console.WriteLine(text + " ...");
        _last = text;
    }
}
