namespace Willowgate;

/// <summary>Names of pictures, to be picked by the value of an enumeration.</summary>
public sealed class SpriteArray : Component
{
    public List<string> m_array = [];

    public IReadOnlyList<string> array => m_array;

    /// <summary>Empty for a value without a picture.</summary>
    [Own]
    public string this[object value] =>
        value is Enum && Convert.ToInt32(value) is var at && at >= 0 && at < m_array.Count ? m_array[at] : "";
}
