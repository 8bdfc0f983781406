namespace Willowgate;

/// <summary>The value that a widget shows. Parts of the main screen compare it with the stores each frame, so they are right whenever they
/// are seen, and build a text only when it changes.</summary>
struct Drawn<T> where T : IEquatable<T>
{
    T _value;
    bool _isSet;

    /// <summary>True when the value is new; it then counts as drawn.</summary>
    public bool Update(T value)
    {
        if (_isSet && _value.Equals(value))
            return false;
        (_value, _isSet) = (value, true);
        return true;
    }
}
