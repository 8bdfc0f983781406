namespace Willowgate;

/// <summary>The UI event bus for scripts, whose arguments have no types of their own. Without a bus nothing happens.</summary>
public static class UIEMEX
{
    /// <summary>Handles an event regardless of its arguments.</summary>
    public delegate void AnyEventAction(object?[] args);

    public static void AddEventAny(this UIEventManager? bus, int id, AnyEventAction handler) => bus?.ByNumber.Add(id, handler);
    public static void RemoveEventAny(this UIEventManager? bus, int id, AnyEventAction handler) => bus?.ByNumber.Remove(id, handler);
    public static void AddEventAtInt(this UIEventManager? bus, int id, Action<int> handler) => bus?.ByNumber.AddEvent(id, handler);
    public static void RemoveEventAtInt(this UIEventManager? bus, int id, Action<int> handler) => bus?.ByNumber.RemoveEvent(id, handler);
    public static void OnEventAtInt(this UIEventManager? bus, int id, int value) => bus?.ByNumber.OnEvent(id, value);
    public static void OnEventAny(this UIEventManager? bus, int id, object?[] args) => bus?.ByNumber.OnEventAny(id, args);

    /// <summary>A script has only one kind of number. It becomes the one that the game expects there,
    /// or stays where that expects none.</summary>
    internal static object NumberFor(Type type, double number)
    {
        if (type.IsEnum)
            return Enum.ToObject(type, (long)number);
        return Type.GetTypeCode(type) is >= TypeCode.SByte and <= TypeCode.Decimal ? Convert.ChangeType(number, type, null) : number;
    }
}
