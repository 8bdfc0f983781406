using System.Globalization;

namespace Willowgate;

/// One setting of an account: its key in the stored record, and how its value is written there.
public abstract class SavedSetting(int index, string name, string key, object preset)
{
    public int Index => index;

    /// The property of `LocallySaveFile` that exposes it.
    public string Name => name;

    public string Key => key;

    /// The default for a new account.
    public object Preset => preset;

    /// Null when the text is invalid.
    public abstract object? Read(string text);

    public static string Write(object value) =>
        value is float number ? Maths.Text(number) : Convert.ToString(value, CultureInfo.InvariantCulture)!;
}

public sealed class SavedSetting<T>(int index, string name, string key, T preset, T absent) : SavedSetting(index, name, key, preset)
    where T : IParsable<T>
{
    /// The value while no account is in use.
    public T Absent => absent;

    /// Setting the current value again does nothing.
    public bool OnlyChanges { get; init; }

    /// What a stored value must be to count; null = anything.
    public Predicate<T>? IsValid { get; init; }

    /// Called before the value changes, and after.
    public Action? BeforeChange { get; init; }
    public Action<T>? AfterChange { get; init; }

    public override object? Read(string text) =>
        T.TryParse(text, CultureInfo.InvariantCulture, out var value) && IsValid?.Invoke(value) != false ? value : null;
}
