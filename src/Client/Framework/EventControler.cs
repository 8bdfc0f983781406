using System.Reflection;

namespace Willowgate;

/// <summary>An event bus: handlers subscribe to a key and are called when it is raised, the last
/// registered first. Main thread only.</summary>
public class EventControler<TKey> : IEventBus<TKey> where TKey : notnull
{
    /// <summary>The handlers of one key. The array is replaced, never changed: a dispatch in progress
    /// keeps iterating over the old one.</summary>
    sealed class Line
    {
        public Delegate[] Handlers = [];
    }

    delegate void Call<A, B, C, D>(Delegate handler, A a, B b, C c, D d);

    readonly Dictionary<TKey, Line> _lines = [];

    /// <summary>The total number of handlers.</summary>
    public int Count
    {
        get
        {
            int count = 0;
            foreach (var line in _lines.Values)
                count += line.Handlers.Length;
            return count;
        }
    }

    public void AddEvent(TKey key, Action handler) => Add(key, handler);
    public void AddEvent<A>(TKey key, Action<A> handler) => Add(key, handler);
    public void AddEvent<A, B>(TKey key, Action<A, B> handler) => Add(key, handler);
    public void AddEvent<A, B, C>(TKey key, Action<A, B, C> handler) => Add(key, handler);
    public void AddEvent<A, B, C, D>(TKey key, Action<A, B, C, D> handler) => Add(key, handler);

    /// <summary>Removes the earliest registration of that method on that target.</summary>
    public void RemoveEvent(TKey key, Action handler) => Remove(key, handler);
    public void RemoveEvent<A>(TKey key, Action<A> handler) => Remove(key, handler);
    public void RemoveEvent<A, B>(TKey key, Action<A, B> handler) => Remove(key, handler);
    public void RemoveEvent<A, B, C>(TKey key, Action<A, B, C> handler) => Remove(key, handler);
    public void RemoveEvent<A, B, C, D>(TKey key, Action<A, B, C, D> handler) => Remove(key, handler);

    /// <summary>For scripts: the handler takes the values of any event.</summary>
    public void AddEventAny(TKey key, UIEMEX.AnyEventAction handler) => Add(key, handler);
    public void RemoveEventAny(TKey key, UIEMEX.AnyEventAction handler) => Remove(key, handler);

    public Action Subscribe(TKey key, Delegate handler)
    {
        Add(key, handler);
        return () => Remove(key, handler);
    }

    public void OnEvent(TKey key) => Raise(key, 0, 0, 0, 0, static (handler, _, _, _, _) =>
    {
        if (handler is Action fits)
            fits();
        else
            CallAny(handler, []);
    });

    public void OnEvent<A>(TKey key, A a) => Raise(key, a, 0, 0, 0, static (handler, a, _, _, _) =>
    {
        if (handler is Action<A> fits)
            fits(a);
        else
            CallAny(handler, [a]);
    });

    public void OnEvent<A, B>(TKey key, A a, B b) => Raise(key, a, b, 0, 0, static (handler, a, b, _, _) =>
    {
        if (handler is Action<A, B> fits)
            fits(a, b);
        else
            CallAny(handler, [a, b]);
    });

    public void OnEvent<A, B, C>(TKey key, A a, B b, C c) => Raise(key, a, b, c, 0, static (handler, a, b, c, _) =>
    {
        if (handler is Action<A, B, C> fits)
            fits(a, b, c);
        else
            CallAny(handler, [a, b, c]);
    });

    public void OnEvent<A, B, C, D>(TKey key, A a, B b, C c, D d) => Raise(key, a, b, c, d, static (handler, a, b, c, d) =>
    {
        if (handler is Action<A, B, C, D> fits)
            fits(a, b, c, d);
        else
            CallAny(handler, [a, b, c, d]);
    });

    /// <summary>For scripts, whose arguments have no types of their own.</summary>
    public void OnEventAny(TKey key, object?[] args) =>
        Raise(key, args, 0, 0, 0, static (handler, args, _, _, _) => CallAny(handler, args));

    public void RemoveAll() => _lines.Clear();
    public void Clear() => RemoveAll();

    internal void Add(TKey key, Delegate handler)
    {
        if (!_lines.TryGetValue(key, out var line))
            _lines[key] = line = new();
        line.Handlers = [.. line.Handlers, handler];
    }

    internal void Remove(TKey key, Delegate handler)
    {
        if (_lines.TryGetValue(key, out var line) && Array.IndexOf(line.Handlers, handler) is >= 0 and var at)
            line.Handlers = [.. line.Handlers[..at], .. line.Handlers[(at + 1)..]];
    }

    void Raise<A, B, C, D>(TKey key, A a, B b, C c, D d, Call<A, B, C, D> call)
    {
        if (!MainThread.IsCurrent)
            Log.Error($"Event {key} is raised outside the main thread.");
        if (!_lines.TryGetValue(key, out var line))
            return;
        var handlers = line.Handlers;
        for (int i = handlers.Length - 1; i >= 0; i--)
        {
            if (line.Handlers != handlers && Array.IndexOf(line.Handlers, handlers[i]) < 0)
                continue;
            try
            {
                call(handlers[i], a, b, c, d);
            }
            catch (Exception e)
            {
                Logging.Error($"触发事假异常：eventName = {key} error:\n{e}");
            }
        }
    }

    /// <summary>A handler matches when each argument is of its parameter's type; numbers are not widened, except those of scripts: only
    /// they raise events with a double.</summary>
    static void CallAny(Delegate handler, object?[] args)
    {
        if (handler is UIEMEX.AnyEventAction any)
        {
            any(args);
            return;
        }
        var parameters = handler.Method.GetParameters();
        // The method of a closed static lambda has its closure in front.
        int hidden = handler.Method.IsStatic && handler.Target is not null ? 1 : 0;
        bool fits = parameters.Length - hidden == args.Length;
        if (fits)
            args = [.. args.Zip(parameters.Skip(hidden),
                static (arg, parameter) => arg is double number ? UIEMEX.NumberFor(parameter.ParameterType, number) : arg)];
        for (int i = 0; fits && i < args.Length; i++)
            fits = args[i] is { } given
                ? parameters[i + hidden].ParameterType.IsInstanceOfType(given)
                : !parameters[i + hidden].ParameterType.IsValueType;
        if (!fits)
            throw new ArgumentException(
                $"{handler.Method.DeclaringType?.Name}.{handler.Method.Name} does not take "
                + $"({string.Join(", ", args.Select(arg => arg?.GetType().Name ?? "none"))}).");
        try
        {
            handler.DynamicInvoke(args);
        }
        catch (TargetInvocationException e) when (e.InnerException is { } cause)
        {
            throw new InvalidOperationException(cause.Message, cause);
        }
    }
}
