using Lua;

namespace Willowgate;

/// <summary>A script joins a list by the name of its field. It cannot set the field, which would drop the others.</summary>
[Scripted]
public static class EventDeleManagerExtension
{
    public static void AddEvent(this EventDeleManager bus, string field, object handler) => Change(bus, field, handler, Delegate.Combine);
    public static void RemoveEvent(this EventDeleManager bus, string field, object handler) => Change(bus, field, handler, Delegate.Remove);

    static void Change(EventDeleManager bus, string name, object handler, Func<Delegate?, Delegate?, Delegate?> change)
    {
        if (typeof(EventDeleManager).GetField(name) is not { } field || handler is not LuaFunction function)
            throw new ScriptException($"There is no event {name}, or no function to hear it");
        field.SetValue(bus, change((Delegate?)field.GetValue(bus), ScriptDelegate.Make(field.FieldType, function)));
    }
}
