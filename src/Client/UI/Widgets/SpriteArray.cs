namespace Willowgate;

/// Names of pictures, to be picked by the value of an enumeration.
public sealed class SpriteArray : Component
{
    public List<string> m_array = [];

    public IReadOnlyList<string> array => m_array;

    /// Empty for a value without a picture.
    [Own]
    public string this[object value] =>
        value is Enum && Convert.ToInt32(value) is var at && at >= 0 && at < m_array.Count ? m_array[at] : "";
}
