using Lua;
using Lua.Standard;

namespace Willowgate;

/// <summary>All that a script may call besides its own functions.</summary>
static class ScriptLibrary
{
    public delegate LuaValue Body(ReadOnlySpan<LuaValue> arguments);
    public delegate LuaValue[] LibraryBody(ReadOnlySpan<LuaValue> arguments);

    const int MaxCoroutineDepth = 20;

    /// <summary>The ids below are those of gateway and login.</summary>
    const int FirstGameMessage = 12000;

    /// <summary>Compiling a script takes longer than its length suggests, and cannot be interrupted.</summary>
    const int MaxChunkLength = 100_000;

    /// <summary>`coroutine.wrap`, built on the limited coroutine functions.</summary>
    const string Wrap = """
        local create, resume, error = coroutine.create, coroutine.resume, error
        local function finish(good, ...)
          if good then return ... end
          error((...), 0)
        end
        function coroutine.wrap(f)
          local made = create(f)
          return function(...) return finish(resume(made, ...)) end
        end
        """;

    static int s_coroutines;

    /// <summary>A host function. An exception from it becomes an error of the calling script.</summary>
    public static LuaFunction Function(string name, Body body) => new(name, (context, _) =>
    {
        var environment = LuaComponent.Environment ?? throw new ScriptException("The scripts have ended");
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        var before = environment.Enter(context.State);
        try
        {
            return new(context.Return(body(context.Arguments)));
        }
        finally
        {
            environment.Enter(before);
            environment.ExemptAllocations(allocated);
        }
    });

    /// <summary>Replaces a standard library function. Its allocations count against the script's limit.</summary>
    public static LuaFunction Own(ScriptEnvironment environment, string name, LibraryBody body) => new(name, (context, _) =>
    {
        var before = environment.Enter(context.State);
        try
        {
            return new(context.Return(body(context.Arguments)));
        }
        finally
        {
            environment.Enter(before);
        }
    });

    /// <summary>Wraps a standard library function with checks of the time limit and of the total length of its string arguments.</summary>
    public static LuaFunction Guarded(ScriptEnvironment environment, string name,
        Func<LuaFunctionExecutionContext, CancellationToken, ValueTask<int>> function, long longest = long.MaxValue) =>
            new(name, (context, cancel) =>
    {
        environment.CheckLimits();
        long letters = 0;
        foreach (var argument in context.Arguments)
            letters += argument.Type == LuaValueType.String ? argument.Read<string>().Length : 0;
        return letters <= longest ? function(context, cancel) : throw new ScriptException($"{name} takes at most {longest} letters");
    });

    public static void Open(ScriptEnvironment environment, Func<string, string?> module)
    {
        var state = environment.Main;
        state.OpenBasicLibrary();
        state.OpenStringLibrary();
        state.OpenTableLibrary();
        state.OpenMathLibrary();
        state.OpenCoroutineLibrary();
        state.OpenOperatingSystemLibrary();
        var global = environment.Global;
        global["os"] = Only(global["os"].Read<LuaTable>(), "time", "date", "clock");
        foreach (string closed in (string[])["dofile", "loadfile", "collectgarbage", "io", "debug", "package"])
            global[closed] = LuaValue.Nil;
        global["print"] = Function("print", static arguments =>
        {
            Log.Info(string.Join('\t', arguments.ToArray().Select(ScriptValue.Text)));
            return LuaValue.Nil;
        });
        // Protected calls that fail at once can repeat for a long time without running a script instruction.
        global["pcall"] = Guarded(environment, "pcall", BasicLibrary.Instance.PCall);
        global["xpcall"] = Guarded(environment, "xpcall", BasicLibrary.Instance.XPCall);
        ScriptStrings.Open(environment);
        OpenCoroutines(environment);
        OpenModules(environment, module);
        global["game"] = Table("index", static arguments => Game(arguments[1].ToString()));
        global["patch"] = Patches(environment);
    }

    static LuaTable Only(LuaTable library, params string[] names)
    {
        var open = new LuaTable();
        foreach (string name in names)
            open[name] = library[name];
        return open;
    }

    /// <summary>Nested coroutines use the native stack, so their depth is limited.</summary>
    static void OpenCoroutines(ScriptEnvironment environment)
    {
        environment.Global["coroutine"].Read<LuaTable>()["resume"] = new LuaFunction("resume", static async (context, cancel) =>
        {
            if (s_coroutines >= MaxCoroutineDepth)
                throw new ScriptException("Coroutines begin each other without end");
            s_coroutines++;
            try
            {
                return await CoroutineLibrary.Instance.Resume(context, cancel);
            }
            finally
            {
                s_coroutines--;
            }
        });
        environment.Do(Wrap, "wrap");
    }

    static void OpenModules(ScriptEnvironment environment, Func<string, string?> module)
    {
        var global = environment.Global;
        var loaded = new Dictionary<string, LuaValue>();
        global["require"] = Function("require", arguments =>
        {
            string name = arguments[0].ToString();
            if (loaded.TryGetValue(name, out var known))
                return known;
            string text = module(name) ?? throw new ScriptException($"There is no script module {name}");
            // A module that requires itself gets this placeholder.
            loaded[name] = true;
            var result = environment.Do(text, name);
            return loaded[name] = result.Type == LuaValueType.Nil ? true : result;
        });
        global["load"] = Function("load", arguments =>
            arguments[0].TryRead<string>(out string? text) && !text.StartsWith('\e') && text.Length <= MaxChunkLength
                ? environment.Main.Load(text, arguments.Length > 1 ? arguments[1].ToString() : "=load",
                    arguments.Length > 3 && arguments[3].TryRead<LuaTable>(out var own) ? own : global)
                : throw new ScriptException($"load takes text, at most {MaxChunkLength} letters"));
    }

    static LuaValue Game(string name)
    {
        object? found = name switch
        {
            nameof(UIEventManager) => Events(),
            nameof(UIEM) => new LuaTable { ["instance"] = Events() },
            nameof(UIEMEX) => EventExtensions(),
            nameof(GatewayClient) => Gateway(),
            _ => ScriptClass.Named(name),
        };
        return ScriptValue.FromAny(found is LuaTable table
            ? (LuaValue)table
            : found ?? throw new ScriptException($"Scripts know no class {name}"));
    }

    static LuaTable Gateway() => new()
    {
        ["Send"] = Function("Send", static arguments =>
        {
            GatewayClient.Inst.Send(ScriptValue.To<IMessage>(arguments[^1]));
            return LuaValue.Nil;
        }),
        ["AddEventListener"] = Function("AddEventListener", static arguments =>
            ListenToBytes(arguments, GatewayClient.Inst.SocketEvent.AddEventListener)),
        ["RemoveEventListener"] = Function("RemoveEventListener", static arguments =>
            ListenToBytes(arguments, GatewayClient.Inst.SocketEvent.RemoveEventListener)),
    };

    /// <summary>Only for messages without a handler: event 32006 brings the others, and hides their secrets.
    /// Replies to the login hold keys.</summary>
    static LuaValue ListenToBytes(ReadOnlySpan<LuaValue> arguments, Action<int, Action<byte[]?>> change)
    {
        int id = ScriptValue.To<int>(arguments[^2]);
        if (id < FirstGameMessage || GatewayClient.Inst.RouteOf(id) is not null)
            throw new ScriptException($"Scripts do not hear the bytes of message {id}");
        change(id, ScriptValue.To<Action<byte[]?>>(arguments[^1]));
        return LuaValue.Nil;
    }

    /// <summary>The third argument of `AddEvent` says how many values the event carries; none if it is left out.</summary>
    static LuaTable Events()
    {
        var table = new LuaTable();
        Add("OnEvent", static arguments =>
        {
            UIEventManager.instance.ByNumber.OnEventAny((int)arguments[0].Read<double>(),
                [.. arguments[1..].ToArray().Select(ScriptValue.To<object?>)]);
            return LuaValue.Nil;
        });
        Add("AddEvent", static arguments => Listen(arguments, add: true));
        Add("RemoveEvent", static arguments => Listen(arguments, add: false));
        return table;

        // A call with a colon has the bus in front.
        void Add(string name, Body body) => table[name] =
            Function(name, arguments => body(arguments is [{ Type: LuaValueType.Table }, ..] ? arguments[1..] : arguments));
    }

    /// <summary>Each takes the bus first, as `game.UIEM.instance` gives it; with nil nothing happens.</summary>
    static LuaTable EventExtensions()
    {
        var table = new LuaTable();
        Add(nameof(UIEMEX.AddEventAtInt), static (bus, id, rest) => bus.AddEventAtInt(id, ScriptValue.To<Action<int>>(rest[0])));
        Add(nameof(UIEMEX.RemoveEventAtInt), static (bus, id, rest) => bus.RemoveEventAtInt(id, ScriptValue.To<Action<int>>(rest[0])));
        Add(nameof(UIEMEX.AddEventAny), static (bus, id, rest) => bus.AddEventAny(id, ScriptValue.To<UIEMEX.AnyEventAction>(rest[0])));
        Add(nameof(UIEMEX.RemoveEventAny), static (bus, id, rest) =>
            bus.RemoveEventAny(id, ScriptValue.To<UIEMEX.AnyEventAction>(rest[0])));
        Add(nameof(UIEMEX.OnEventAtInt), static (bus, id, rest) => bus.OnEventAtInt(id, ScriptValue.To<int>(rest[0])));
        Add(nameof(UIEMEX.OnEventAny), static (bus, id, rest) => UIEMEX.OnEventAny(bus, id, [.. rest.Select(ScriptValue.To<object?>)]));
        return table;

        void Add(string name, Action<UIEventManager?, int, LuaValue[]> call) => table[name] = Function(name, arguments =>
        {
            call(arguments[0].Type == LuaValueType.Nil ? null : UIEventManager.instance, ScriptValue.To<int>(arguments[1]),
                arguments[2..].ToArray());
            return LuaValue.Nil;
        });
    }

    static LuaValue Listen(ReadOnlySpan<LuaValue> arguments, bool add)
    {
        int id = (int)arguments[0].Read<double>();
        Delegate handler = (arguments.Length > 2 ? ScriptValue.To<int>(arguments[2]) : 0) switch
        {
            <= 0 => ScriptValue.To<Action>(arguments[1]),
            1 => ScriptValue.To<Action<object?>>(arguments[1]),
            2 => ScriptValue.To<Action<object?, object?>>(arguments[1]),
            3 => ScriptValue.To<Action<object?, object?, object?>>(arguments[1]),
            _ => ScriptValue.To<Action<object?, object?, object?, object?>>(arguments[1]),
        };
        if (add)
            UIEventManager.instance.ByNumber.Add(id, handler);
        else
            UIEventManager.instance.ByNumber.Remove(id, handler);
        return LuaValue.Nil;
    }

    static LuaTable Patches(ScriptEnvironment environment) => new()
    {
        ["set"] = Function("set", arguments =>
        {
            PatchTable.Set(arguments[0].ToString(), arguments[1].ToString(),
                new ScriptPatch(environment, arguments[2].Read<LuaFunction>()));
            return LuaValue.Nil;
        }),
        ["clear"] = Function("clear", static arguments =>
        {
            PatchTable.Set(arguments[0].ToString(), arguments[1].ToString(), null);
            return LuaValue.Nil;
        }),
    };

    /// <summary>An empty table whose reads go to a lookup function.</summary>
    static LuaTable Table(string name, Body read) =>
        new() { Metatable = new LuaTable { ["__index"] = Function(name, read), ["__metatable"] = false } };
}
