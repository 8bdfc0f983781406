using System.Text.RegularExpressions;
using Lua;
using Lua.Runtime;

namespace Willowgate;

/// <summary>One Lua state, and the only way for the game to call scripts. Any failure of theirs becomes a `ScriptException`.</summary>
sealed partial class ScriptEnvironment : IDisposable
{
    /// <summary>A text that is joined to itself grows a thousandfold in forty steps, so the hook must run
    /// this often, though it costs time.</summary>
    const int MaxHostCallDepth = 100, MaxScriptCallDepth = 200, HookInterval = 20;

    /// <summary>Iterations of the library's internal loops between two limit checks.</summary>
    const int Steps = 5000;

    /// <summary>What the game allocates on a script's behalf does not count.</summary>
    const long MaxMemoryBytes = 32 << 20;

    /// <summary>Coroutines have stacks of their own: this is the running one.</summary>
    LuaState _state;
    LuaValue[] _results = new LuaValue[8];
    int _count, _depth, _spent;
    long _memory;
    ScriptTimeLimit _time;

    public ScriptEnvironment()
    {
        _state = LuaState.Create();
        _state.MaxCallDepth = MaxScriptCallDepth;
        _state.SetHook(new LuaFunction("limit", Limit), "", HookInterval);
    }

    public LuaState Main => _state.MainThread ?? _state;
    public LuaTable Global => Main.Environment;

    /// <summary>Disposed: its functions must not be called any more.</summary>
    public bool IsOver { get; private set; }

    /// <summary>Runs source text; the name appears in error messages. Its globals are those of `environment`, if given.</summary>
    public LuaValue Do(string text, string name, LuaTable? environment = null)
    {
        LuaFunction chunk;
        try
        {
            chunk = Main.Load(text, name.Length > 0 ? $"@{name}" : "=", environment ?? Global);
        }
        catch (Exception e) when (e is LuaCompileException or LuaParseException or LuaRuntimeException)
        {
            throw new ScriptException(e.Message, e);
        }
        return Call(chunk);
    }

    public LuaValue Call(LuaFunction function, params ReadOnlySpan<LuaValue> arguments)
    {
        int at = Push(function);
        foreach (var argument in arguments)
            Push(argument);
        Run(at);
        return Result(0);
    }

    /// <summary>Pushes the function and returns the call's stack base.</summary>
    public int Push(LuaFunction function)
    {
        int at = _state.Stack.Count;
        _state.Push(function);
        return at;
    }

    public void Push(LuaValue argument) => _state.Push(argument);

    /// <summary>Nil where the function returned fewer values.</summary>
    public LuaValue Result(int index) => index < _count ? _results[index] : LuaValue.Nil;

    /// <summary>Calls the function and arguments pushed from that stack base on.</summary>
    public void Run(int at)
    {
        var state = _state;
        if (IsOver || _depth >= MaxHostCallDepth)
        {
            state.Stack.PopUntil(at);
            throw new ScriptException(IsOver ? "The scripts have ended" : "Game and scripts call each other without end");
        }
        if (_depth++ == 0)
            (_time, _memory) = (new(), GC.GetAllocatedBytesForCurrentThread() + MaxMemoryBytes);
        try
        {
            var call = state.CallAsync(at, at);
            if (!call.IsCompleted)
                throw new ScriptException("A function that the game calls cannot wait");
            Keep(state.Stack.AsSpan().Slice(at, call.GetAwaiter().GetResult()));
        }
        catch (OperationCanceledException e)
        {
            throw Failure("The script took too much time or memory", (e as LuaCanceledException)?.LuaTraceback, e);
        }
        catch (Exception e) when (e is LuaRuntimeException or LuaStackOverflowException)
        {
            throw Failure(e.Message, (e as LuaRuntimeException)?.LuaTraceback, e);
        }
        finally
        {
            _state = state;
            _depth--;
            state.Stack.PopUntil(at);
        }
    }

    /// <summary>Whatever a host function calls runs on the stack of the script that called it. Returns the previous state.</summary>
    public LuaState Enter(LuaState state)
    {
        var before = _state;
        _state = state;
        return before;
    }

    /// <summary>Excludes what the game has allocated since then from the scripts' memory limit.</summary>
    public void ExemptAllocations(long allocated) => _memory += GC.GetAllocatedBytesForCurrentThread() - allocated;

    /// <summary>Counts steps of the library's internal loops, which the hook does not interrupt.</summary>
    public void Spend(int steps)
    {
        _spent += steps;
        if (_spent < Steps)
            return;
        _spent = 0;
        CheckLimits();
    }

    /// <summary>Only this kind of exception cannot be caught by a script.</summary>
    public void CheckLimits()
    {
        if (_time.IsExceeded() || GC.GetAllocatedBytesForCurrentThread() > _memory)
            throw new OperationCanceledException();
    }

    /// <summary>The limits, and the errors of what a script calls in the game, do not name its module and line themselves.</summary>
    static ScriptException Failure(string message, Traceback? trace, Exception cause)
    {
        string place = Place().Match($"{trace}").Value;
        return new(message.Contains(place, StringComparison.Ordinal) ? message : $"{place} {message}", cause);
    }

    [GeneratedRegex(@"\S+:\d+:")]
    private static partial Regex Place();

    void Keep(ReadOnlySpan<LuaValue> results)
    {
        if (results.Length > _results.Length)
            _results = new LuaValue[results.Length];
        results.CopyTo(_results);
        _count = results.Length;
    }

    ValueTask<int> Limit(LuaFunctionExecutionContext context, CancellationToken cancel)
    {
        CheckLimits();
        return new(0);
    }

    public void Dispose() => IsOver = true;
}
