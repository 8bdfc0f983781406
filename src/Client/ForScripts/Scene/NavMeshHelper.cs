namespace Willowgate;

/// <summary>Walks a scripted actor to a point along the map's cells, or straight where there is no grid, and calls back
/// when it has arrived or is stuck.</summary>
public sealed class NavMeshHelper : Component
{
    /// <summary>World units and degrees a second.</summary>
    const float Speed = 5, AngularSpeed = 360;

    const float SameDistance = 0.01f;
    const int StuckFrames = 20;

    /// <summary>The points still to reach, the next one last.</summary>
    readonly List<Vector3> _corners = [];
    readonly List<Cell> _route = [];
    Vector3 _lastPosition;
    int _stillCount;

    [Own] public bool Moving { get; private set; }
    [Own] public Vector3 Target { get; private set; }

    /// <summary>Where the last move ended.</summary>
    [Own] public Vector3 LastTarget { get; private set; }
    [Own] public Action? Callback { get; private set; }

    public Vector3 Position => Owner.WorldPosition;

    public static void MoveTo(SceneObject actor, Vector3 point, Action? callback) =>
        actor.GetOrAdd<NavMeshHelper>().MoveTo(point, callback);

    public static void MoveTo<T>(SceneObject actor, Vector3 point, Action<T> callback, T argument) =>
        MoveTo(actor, point, () => callback(argument));

    public static void Stop(SceneObject actor) => actor.Get<NavMeshHelper>()?.Stop();

    public static bool IsSamePosition(Vector3 a, Vector3 b) => Math.Abs(a.X - b.X) < SameDistance && Math.Abs(a.Z - b.Z) < SameDistance;

    public void MoveTo(Vector3 point, Action? callback)
    {
        (Target, Moving, Callback, _stillCount, _lastPosition) = (point, true, callback, 0, Position);
        if (IsSamePosition(Position, point))
            Finish();
        else
            Plan();
    }

    /// <summary>No callback is called.</summary>
    public void Stop()
    {
        (Moving, Callback, _stillCount) = (false, null, 0);
        Target = LastTarget = Position;
    }

    protected override void OnFrame()
    {
        if (!Moving)
            return;
        Advance(Speed * Clock.Delta);
        if (IsSamePosition(Position, Target))
            Finish();
        else if (!IsSamePosition(Position, _lastPosition))
            (_stillCount, _lastPosition) = (0, Position);
        else if (++_stillCount >= StuckFrames)
            Finish();
    }

    /// <summary>Without a route the actor stands, and so counts as stuck.</summary>
    void Plan()
    {
        _corners.Clear();
        _route.Clear();
        var (from, to) = (Define.WorldToCell(Position), Define.WorldToCell(Target));
        if (from != to && MapControl.Instance.Finder is { } finder && finder.Grid.Has(from.X, from.Z) && !finder.Find(from, to, _route))
            return;
        _corners.Add(Target);
        for (int i = 1; i < _route.Count - 1; i++)
            _corners.Add(Define.CellToWorld(_route[i]));
    }

    void Advance(float distance)
    {
        while (distance > 0 && _corners.Count > 0)
        {
            var way = (_corners[^1] - Position) with { Y = 0 };
            float length = way.Length();
            if (length > 0)
            {
                TurnToward(way);
                Owner.WorldPosition += way * (Math.Min(distance, length) / length);
            }
            if (length <= distance)
                _corners.RemoveAt(_corners.Count - 1);
            distance -= length;
        }
    }

    void TurnToward(Vector3 way)
    {
        float yaw = Owner.WorldAngles.Y, most = AngularSpeed * Clock.Delta;
        float turn = float.Ieee754Remainder(float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)) - yaw, 360);
        Owner.WorldAngles = new(0, yaw + Math.Clamp(turn, -most, most), 0);
    }

    void Finish()
    {
        Logging.Text("Update::play_navmesh_move-over");
        var callback = Callback;
        (Moving, Callback, _stillCount, LastTarget) = (false, null, 0, Position);
        callback?.Invoke();
    }
}

/// <summary>Chases an object, and may take the main camera along.</summary>
public sealed class Tool_NavMesh_Move : Component
{
    public SceneObject? target;
    public bool cameraFlowMe;

    Vector3 _distance;
    NavMeshHelper _nma = null!;

    protected override void OnStart()
    {
        _nma = Owner.GetOrAdd<NavMeshHelper>();
        _distance = Owner.WorldPosition - (Camera.Main?.Owner.WorldPosition ?? default);
    }

    protected override void OnFrame()
    {
        if (target.Live() is { } chased && !NavMeshHelper.IsSamePosition(chased.WorldPosition, _nma.Target))
            _nma.MoveTo(chased.WorldPosition, null);
        if (cameraFlowMe)
            Camera.Main?.Owner.WorldPosition = Owner.WorldPosition - _distance;
    }
}
