using System.Drawing;
using Willowgate.Story;

namespace Willowgate;

/// <summary>A story script: actors and a graph of steps. It can be built, saved, loaded and played.</summary>
public sealed partial class StoryFile
{
    const float CanvasOrigin = 45000, NodeWidth = 210, NodeHeight = 180, GapBelow = 10, GapBeside = 15;

    StoryInfo _info = new() { x = -CanvasOrigin, y = -CanvasOrigin, whoList = [new() { name = "MainCamera", create = false }] };
    Dictionary<int, Todo> _steps = new() { [0] = new() { type = TweenStep, x = CanvasOrigin, y = CanvasOrigin } };

    public string name { get => _info.name; set => _info.name = value; }

    /// <summary>The canvas's horizontal scroll offset.</summary>
    public float x { get => _info.x; set => _info.x = value; }

    /// <summary>The canvas's vertical scroll offset.</summary>
    public float y { get => _info.y; set => _info.y = value; }

    /// <summary>An actor's index is its id; the first is the camera.</summary>
    public List<Who> whoList => _info.whoList;

    public IReadOnlyDictionary<int, Todo> mapTodoList => _steps;
    public Dictionary<int, RectangleF> mapTodoRect =>
        _steps.ToDictionary(step => step.Key, step => new RectangleF(step.Value.x, step.Value.y, NodeWidth, NodeHeight));
    public Todo root => _steps[0];

    public int GenActorID() => whoList.Count;

    /// <summary>A loaded script may have gaps in its ids.</summary>
    public int GenTodoID()
    {
        int id = _steps.Count;
        while (_steps.ContainsKey(id))
            id++;
        return id;
    }

    public Todo? get_todo_by_id(int id) => _steps.GetValueOrDefault(id);

    public Who? get_who_by_id(int index) => whoList.ElementAtOrDefault(index);

    public byte[] ToByteArray()
    {
        _info.todoList = [.. _steps.Values];
        var writer = new WireWriter();
        _info.WriteTo(ref writer);
        byte[] bytes = writer.Written.ToArray();
        writer.Dispose();
        return bytes;
    }

    /// <summary>Replaces the script and fills in the actors' names. A broken file is logged, and the script stays as it was.</summary>
    public bool LoadInfo(byte[] bytes, List<string> actorNames)
    {
        var info = new StoryInfo();
        try
        {
            info.ReadFrom(bytes);
        }
        catch (WireException e)
        {
            return Refuse(e.Message);
        }
        var steps = new Dictionary<int, Todo>();
        if (!info.todoList.TrueForAll(step => steps.TryAdd(step.todoId, step)))
            return Refuse("two steps have one id");
        if (!steps.ContainsKey(0))
            return Refuse("there is no step 0");
        (_info, _steps) = (info, steps);
        actorNames.Clear();
        actorNames.AddRange(whoList.Select(actor => actor.name));
        return true;
    }

    /// <summary>Adds a step that begins together with its parent. Returns its id, or -1 without that parent.</summary>
    public int add_todo_right(int parentId, int actor, int type, int what)
    {
        if (get_todo_by_id(parentId) is not { } parent)
            return -1;
        return parent.right =
            Add(new() { whoOrder = actor, type = type, what = what, left = parentId, x = parent.x, y = parent.y + NodeHeight + GapBelow });
    }

    /// <summary>Adds a step that begins when its parent has finished. Returns its id, or -1 without that parent.</summary>
    public int add_todo_next(int parentId, int actor, int type, int what)
    {
        if (get_todo_by_id(parentId) is not { } parent)
            return -1;
        return parent.next =
            Add(new() { whoOrder = actor, type = type, what = what, prev = parentId, x = parent.x + NodeWidth + GapBeside, y = parent.y });
    }

    int Add(Todo step)
    {
        step.todoId = GenTodoID();
        _steps.Add(step.todoId, step);
        return step.todoId;
    }

    static bool Refuse(string reason)
    {
        Log.Error($"The story cannot be loaded: {reason}.");
        return false;
    }
}
