using System.Globalization;
using System.Xml.Linq;

namespace Engine;

/// <summary>The states of an animator and the transitions between them.</summary>
public sealed class AnimatorFile : Asset
{
    readonly Dictionary<string, AnimatorState> _byName = new(StringComparer.Ordinal);

    internal AnimatorState[] States { get; private set; } = [];

    /// <summary>The file with the clips; none = the skeleton's own.</summary>
    internal Model? Clips { get; private set; }

    internal AnimatorState? Find(string state) => _byName.GetValueOrDefault(state);

    internal static AnimatorFile Read(AssetFile source)
    {
        var root = XElement.Parse(source.Text);
        var file = new AnimatorFile { States = [.. root.Elements("state").Select(AnimatorState.Read)] };
        foreach (var state in file.States)
            if (!file._byName.TryAdd(state.Name, state))
                throw new InvalidDataException($"two states are called {state.Name}");
        var rules = root.Elements("rule").Select(element => AnimatorRule.Read(element, file)).ToArray();
        foreach (var state in file.States)
            state.Rules = Array.FindAll(rules, rule => rule.LeadsFrom(state));
        return file;
    }

    /// <summary>Runs on the main thread, where other assets can be loaded.</summary>
    internal static AnimatorFile Finish(AssetFile source, AnimatorFile file)
    {
        if ((string?)XElement.Parse(source.Text).Attribute("model") is { Length: > 0 } model)
            file.Clips = (Model?)Assets.Load(typeof(Model), model, source.Store);
        foreach (var state in file.States)
            if (file.Clips is { } clips && state.Clip.Length > 0 && clips.Clip(state.Clip) is null)
                Log.Error($"{source.Path}: {clips} has no clip \"{state.Clip}\" for the state \"{state.Name}\".");
        return file;
    }
}

/// <summary>One animation state, such as idle or run.</summary>
sealed class AnimatorState
{
    public required string Name { get; init; }
    public required string Clip { get; init; }
    public required float Speed { get; init; }

    /// <summary>Stays at the end instead of looping.</summary>
    public required bool Once { get; init; }

    /// <summary>Sprite frames for 2D figures, instead of a clip.</summary>
    public required string Frames { get; init; }

    /// <summary>Sprite frames per second.</summary>
    public required float Rate { get; init; }

    public required ClipEvent[] Events { get; init; }

    /// <summary>The transitions out of this state, in file order.</summary>
    public AnimatorRule[] Rules { get; set; } = [];

    public static AnimatorState Read(XElement element) => new()
    {
        Name = (string?)element.Attribute("name") ?? throw new InvalidDataException("a state has no name"),
        Clip = (string?)element.Attribute("clip") ?? "",
        Speed = (float?)element.Attribute("speed") ?? 1,
        Once = (bool?)element.Attribute("once") ?? false,
        Frames = (string?)element.Attribute("frames") ?? "",
        Rate = (float?)element.Attribute("rate") ?? 10,
        Events =
        [
            .. element.Elements("event").Select(one => new ClipEvent((float?)one.Attribute("at") ?? 0,
                (string?)one.Attribute("call") ?? "", (string?)one.Attribute("text") ?? "")).OrderBy(one => one.At),
        ],
    };
}

/// <summary>`At` is a fraction of the clip.</summary>
readonly record struct ClipEvent(float At, string Call, string Text);

/// <summary>Receives the clip events of its object's animator: a footstep, a hit, the end of an attack.</summary>
public interface IClipEvents
{
    void OnClipEvent(string call, string text);
}

/// <summary>A transition to a state, taken as soon as all its conditions hold.</summary>
sealed class AnimatorRule
{
    public required AnimatorState To { get; init; }

    /// <summary>Empty = any state but the target.</summary>
    public required string[] From { get; init; }
    public required Condition[] When { get; init; }

    /// <summary>Loops that the state must have played first.</summary>
    public required float After { get; init; }
    public required float Fade { get; init; }

    public bool LeadsFrom(AnimatorState state) => From.Length == 0 ? state != To : Array.IndexOf(From, state.Name) >= 0;

    public static AnimatorRule Read(XElement element, AnimatorFile file)
    {
        string to = (string?)element.Attribute("to") ?? "";
        string[] from = ((string?)element.Attribute("from") ?? "")
            .Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        foreach (string name in from.Append(to))
            if (file.Find(name) is null)
                throw new InvalidDataException($"a rule names the state \"{name}\", which does not exist");
        return new()
        {
            To = file.Find(to)!,
            From = from,
            When = [.. ((string?)element.Attribute("when") ?? "").Split(" and ", StringSplitOptions.RemoveEmptyEntries)
                .Select(Condition.Read)],
            After = (float?)element.Attribute("after") ?? 0,
            Fade = (float?)element.Attribute("fade") ?? 0.1f,
        };
    }
}

/// <summary>A test of one value: "name", "name=3", "name>=75", "on name", each also after "not".</summary>
readonly record struct Condition(string Name, ConditionKind Kind, float Value, bool Not)
{
    public static Condition Read(string text)
    {
        text = text.Trim();
        bool not = text.StartsWith("not ", StringComparison.Ordinal);
        if (not)
            text = text[4..].Trim();
        if (text.StartsWith("on ", StringComparison.Ordinal))
            return new(text[3..].Trim(), ConditionKind.Trigger, 0, not);
        int sign = text.IndexOf('=');
        if (sign < 0)
            return new(text, ConditionKind.Flag, 0, not);
        bool least = sign > 0 && text[sign - 1] == '>';
        return new(text[..(least ? sign - 1 : sign)].Trim(), least ? ConditionKind.Least : ConditionKind.Number,
            float.Parse(text.AsSpan(sign + 1), CultureInfo.InvariantCulture), not);
    }

    public bool Holds(in AnimatorValue value) => Not != Kind switch
    {
        ConditionKind.Flag => value.Flag,
        ConditionKind.Number => value.Number == (int)Value,
        ConditionKind.Least => value.Amount >= Value,
        _ => value.Trigger,
    };
}

enum ConditionKind { Flag, Number, Least, Trigger }

/// <summary>The four separate values of one name.</summary>
struct AnimatorValue
{
    public bool Flag, Trigger;
    public int Number;
    public float Amount;
}
