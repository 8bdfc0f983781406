using System.Collections;
using System.Text.RegularExpressions;

namespace Willowgate;

/// <summary>Reveals a text character by character. A colour tag appears whole and takes no time.</summary>
[Scripted]
public sealed partial class TypewriterHelper : Component
{
    const float LetterSeconds = 0.07f;

    Action<string>? _setText;
    Routine? _writing;
    string _text = "";

    public bool IsPlaying => _writing is { Done: false };

    public static TypewriterHelper? AddTypewriter(SceneObject? go, Action<string>? setText)
    {
        var writer = go.Live()?.GetOrAdd<TypewriterHelper>();
        writer?._setText = setText;
        return writer;
    }

    /// <summary>Stops any reveal in progress first.</summary>
    public void StartWrite(string text, float delay = 0, Action? done = null)
    {
        StopWrite();
        _text = text;
        _writing = Run(Write(delay, done));
    }

    public void StopWrite()
    {
        _writing?.Stop();
        _writing = null;
    }

    /// <summary>Shows that text with the next frame; the completion callback is not called.</summary>
    public void StopAndDirectWrite(string text)
    {
        StopWrite();
        DelayHelper.NextFrameDo(Owner, () => _setText?.Invoke(text));
    }

    public void WriteFinish() => StopAndDirectWrite(_text);

    /// <summary>One character with the tags around it.</summary>
    [GeneratedRegex(@"(\[([0-9a-fA-F]{6}|-)\])*([\uD800-\uDBFF].|.)(\[-\])*", RegexOptions.Singleline)]
    private static partial Regex Letter();

    IEnumerator Write(float delay, Action? done)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);

        // Counted from the start, so that late frames do not add up.
        double due = Clock.Time;
        foreach (Match letter in Letter().Matches(_text))
        {
            _setText?.Invoke(_text[..(letter.Index + letter.Length)]);
            due += LetterSeconds;
            yield return Wait.Seconds((float)(due - Clock.Time));
        }
        _writing = null;
        done?.Invoke();
    }
}
