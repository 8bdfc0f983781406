namespace Engine;

/// <summary>The subject on which a press fell: a list that moves before the release must not pass the click on to another entry.</summary>
readonly struct SeenSubject
{
    static readonly List<Label> s_labels = [];

    readonly SceneObject? _place;
    readonly object? _subject;
    readonly string _text = "";

    public SeenSubject(SceneObject? target)
    {
        for (_place = target; _place is { Subject: null }; _place = _place.Parent)
        {
        }
        _subject = _place?.Subject;
        if (_place is not null)
            _text = TextOf(_place);
    }

    /// <summary>A newer record of the same thing may have taken its place: then it reads the same. An id does not change.</summary>
    public bool IsThere => _place is null || Equals(_place.Subject, _subject) || (_subject is not ValueType && TextOf(_place) == _text);

    static string TextOf(SceneObject place)
    {
        place.AllBelow(s_labels, inactive: false);
        string text = string.Join('\n', s_labels.Select(static label => label.Text));
        s_labels.Clear();
        return text;
    }
}
