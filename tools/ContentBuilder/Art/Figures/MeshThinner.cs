namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Removes triangles from a mesh by collapsing edges, those first whose loss changes its shape least. What is left of the surface keeps
/// its places, colours and joints.</summary>
sealed class MeshThinner
{
    /// <summary>Eyes, mouths and buttons are separate shells no larger than this. They stay, or faces would lose them.</summary>
    const float SmallShell = .11f;

    /// <summary>So do larger ornaments that are thin: with fewer points they would sink into what they lie on.</summary>
    const float Ornament = .135f, ThinShell = .035f;

    /// <summary>How much the line of a border, or between two colours, counts against the surface beside it.</summary>
    const float LineWeight = 2;

    /// <summary>Among equally flat places the shorter edge goes first.</summary>
    const float LengthWeight = 1e-10f;

    /// <summary>How far two joints may carry a vertex apart: legs would come through a skirt that follows them less closely.</summary>
    const float Sway = .03f;

    /// <summary>How far a triangle may turn when one of its points moves: the least cosine of that angle.</summary>
    const float LeastCosine = .3f;

    readonly Dictionary<Vector3, Point> _points = [];
    readonly List<Triangle> _triangles = [];
    readonly PriorityQueue<Collapse, float> _queue = new();
    int _count;

    /// <summary>All vertices at one place.</summary>
    sealed class Point(Vector3 place)
    {
        public readonly Vector3 Place = place;
        public readonly List<Vertex> Vertices = [];
        public readonly List<Triangle> Triangles = [];

        /// <summary>The surfaces and lines that meet here, or did so where a neighbour was.</summary>
        public readonly List<(Plane Plane, float Weight)> Planes = [];

        /// <summary>Changes with its surroundings; a queued collapse of an earlier version is void.</summary>
        public int Version;

        public bool IsFixed, IsGone;
    }

    sealed class Triangle(Point[] points, Vertex[] corners)
    {
        public readonly Point[] Points = points;
        public readonly Vertex[] Corners = corners;
        public bool IsGone;
    }

    readonly record struct Collapse(Point From, Point To, int Version);

    MeshThinner(List<Vertex> vertices)
    {
        for (int i = 0; i < vertices.Count; i += 3)
        {
            Vertex[] corners = [vertices[i], vertices[i + 1], vertices[i + 2]];
            var points = Array.ConvertAll(corners, PointOf);
            if (points.Distinct().Count() < 3)
                continue;
            var triangle = new Triangle(points, corners);
            _triangles.Add(triangle);
            foreach (var point in points)
                point.Triangles.Add(triangle);
        }
        _count = _triangles.Count;
    }

    /// <summary>Leaves so many triangles, or a few more where no other can go.</summary>
    public static MeshBuilder Thin(MeshBuilder mesh, int triangles)
    {
        var thinner = new MeshThinner(mesh.Vertices);
        thinner.FixSmallShells();
        thinner.Measure();
        thinner.CollapseUntil(triangles);
        mesh.Vertices.Clear();
        foreach (var triangle in thinner._triangles)
            if (!triangle.IsGone)
                mesh.Vertices.AddRange(triangle.Corners);
        return mesh;
    }

    Point PointOf(Vertex vertex)
    {
        const float PerUnit = 5000;
        var key = Vector3.Round(vertex.Place * PerUnit);
        if (!_points.TryGetValue(key, out var point))
            _points[key] = point = new(vertex.Place);
        point.Vertices.Add(vertex);
        return point;
    }

    static IEnumerable<Point> Neighbours(Point point) =>
        point.Triangles.Where(triangle => !triangle.IsGone).SelectMany(triangle => triangle.Points).Where(other => other != point).Distinct();

    void FixSmallShells()
    {
        var seen = new HashSet<Point>();
        foreach (var first in _points.Values)
        {
            if (!seen.Add(first))
                continue;
            List<Point> shell = [first];
            for (int i = 0; i < shell.Count; i++)
                shell.AddRange(Neighbours(shell[i]).Where(seen.Add));
            var low = shell.Aggregate(first.Place, (least, point) => Vector3.Min(least, point.Place));
            var high = shell.Aggregate(first.Place, (most, point) => Vector3.Max(most, point.Place));
            var size = high - low;
            bool isThin = MathF.Min(size.X, MathF.Min(size.Y, size.Z)) < ThinShell;
            foreach (var point in shell)
                point.IsFixed = size.Length() < (isThin ? Ornament : SmallShell);
        }
    }

    /// <summary>Collects the planes of all points, and queues their edges.</summary>
    void Measure()
    {
        foreach (var triangle in _triangles)
        {
            var (a, b, c) = (triangle.Points[0], triangle.Points[1], triangle.Points[2]);
            var normal = NormalOf(triangle, null, default);
            // By its width, not its area: ears and fingers count for more than their small surface.
            Add(PlaneThrough(a, normal), MathF.Sqrt(normal.Length()), a, b, c);
            foreach (var (from, to) in (ReadOnlySpan<(Point, Point)>)[(a, b), (b, c), (c, a)])
            {
                var sharing = from.Triangles.FindAll(other => other.Points.Contains(to));
                if (sharing.Count == 2 && sharing[0].Corners[0].Cell == sharing[1].Corners[0].Cell)
                    continue;
                var along = to.Place - from.Place;
                Add(PlaneThrough(from, Vector3.Cross(normal, along)), along.Length() * LineWeight, from, to);
            }
        }
        foreach (var point in _points.Values)
            foreach (var other in Neighbours(point))
                Offer(point, other);

        static Plane PlaneThrough(Point point, Vector3 normal)
        {
            normal = Vector3.Normalize(normal);
            return new(normal, -Vector3.Dot(normal, point.Place));
        }

        static void Add(Plane plane, float weight, params ReadOnlySpan<Point> points)
        {
            foreach (var point in points)
                point.Planes.Add((plane, weight));
        }
    }

    void Offer(Point from, Point to)
    {
        if (from.IsFixed)
            return;
        float sway = Sway * JointDifference(from.Vertices[0], to.Vertices[0]);
        float cost = Vector3.Distance(from.Place, to.Place) * (LengthWeight + sway * sway);
        foreach (var (plane, weight) in from.Planes.Concat(to.Planes))
            cost += weight * MathF.Pow(Plane.DotCoordinate(plane, to.Place), 2);
        _queue.Enqueue(new(from, to, from.Version + to.Version), cost);
    }

    static float JointDifference(Vertex a, Vertex b) => (a.Joint, a.Second) == (b.Joint, b.Second) ? MathF.Abs(a.Share - b.Share) : 1;

    void CollapseUntil(int wanted)
    {
        while (_count > wanted && _queue.TryDequeue(out var next, out _))
        {
            var (from, to, version) = next;
            if (from.IsGone || to.IsGone || from.Version + to.Version != version || Folds(from, to)
                || from.Triangles.Exists(triangle => Flips(triangle, from, to)))
                continue;
            Move(from, to);
            foreach (var point in Neighbours(to))
            {
                Offer(to, point);
                Offer(point, to);
            }
        }
    }

    /// <summary>Whether two triangles would come to lie on each other, as when an ear becomes flat.</summary>
    static bool Folds(Point from, Point to) =>
        Neighbours(from).Intersect(Neighbours(to)).Count() > from.Triangles.Count(triangle => !triangle.IsGone && triangle.Points.Contains(to));

    static bool Flips(Triangle triangle, Point from, Point to)
    {
        if (triangle.IsGone || triangle.Points.Contains(to))
            return false;
        Vector3 before = NormalOf(triangle, null, default), after = NormalOf(triangle, from, to.Place);
        return Vector3.Dot(before, after) <= LeastCosine * before.Length() * after.Length();
    }

    /// <summary>Perpendicular to the triangle, and twice as long as its area; with one of its points moved elsewhere.</summary>
    static Vector3 NormalOf(Triangle triangle, Point? moved, Vector3 to)
    {
        Vector3 a = PlaceOf(0), b = PlaceOf(1), c = PlaceOf(2);
        return Vector3.Cross(b - a, c - a);

        Vector3 PlaceOf(int corner) => triangle.Points[corner] == moved ? to : triangle.Points[corner].Place;
    }

    void Move(Point from, Point to)
    {
        foreach (var triangle in from.Triangles.Where(triangle => !triangle.IsGone))
        {
            if (triangle.Points.Contains(to))
            {
                triangle.IsGone = true;
                _count--;
                continue;
            }
            int corner = Array.IndexOf(triangle.Points, from);
            triangle.Points[corner] = to;
            triangle.Corners[corner] = VertexAt(to, triangle.Corners[corner]);
            to.Triangles.Add(triangle);
        }
        to.Planes.AddRange(from.Planes);
        to.Version++;
        from.IsGone = true;
    }

    /// <summary>The vertex there whose normal is most like the old one's.</summary>
    static Vertex VertexAt(Point point, Vertex old) => point.Vertices.MaxBy(vertex => Vector3.Dot(vertex.Normal, old.Normal)) with { Cell = old.Cell };
}
