using System.Globalization;

namespace Willowgate;

/// <summary>One setting of an account: its key in the stored record, and how its value is written there.</summary>
public abstract class SavedSetting(int index, string name, string key, object preset)
{
    public int Index => index;

    /// <summary>The property of `LocallySaveFile` that exposes it.</summary>
    public string Name => name;

    public string Key => key;

    /// <summary>The default for a new account.</summary>
    public object Preset => preset;

    /// <summary>Null when the text is invalid.</summary>
    public abstract object? Read(string text);

    public static string Write(object value) =>
        value is float number ? Maths.Text(number) : Convert.ToString(value, CultureInfo.InvariantCulture)!;
}

public sealed class SavedSetting<T>(int index, string name, string key, T preset, T absent) : SavedSetting(index, name, key, preset)
    where T : IParsable<T>
{
    /// <summary>The value while no account is in use.</summary>
    public T Absent => absent;

    /// <summary>Setting the current value again does nothing.</summary>
    public bool OnlyChanges { get; init; }

    /// <summary>What a stored value must be to count; null = anything.</summary>
    public Predicate<T>? IsValid { get; init; }

    public Action? BeforeChange { get; init; }
    public Action<T>? AfterChange { get; init; }

    public override object? Read(string text) =>
        T.TryParse(text, CultureInfo.InvariantCulture, out var value) && IsValid?.Invoke(value) != false ? value : null;
}
