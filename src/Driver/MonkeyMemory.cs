namespace Willowgate.Driving;

/// <summary>What the monkeys of one run have tried. It leads them to the targets that were pressed least, also
/// through the buttons in front of those.</summary>
public sealed class MonkeyMemory
{
    /// <summary>The share of a target's score that goes to the target whose press made it appear.</summary>
    const double Discount = 0.7;

    sealed class Record
    {
        public int Presses;

        /// <summary>The discounted score of the best target that appeared after its last press.</summary>
        public double Promise;

        public double Priority => Math.Max(1.0 / (1 + Presses), Promise);
    }

    readonly Dictionary<string, Record> _records = [];
    HashSet<string> _lastSeen = [];
    Record? _lastPressed;

    public WindowCoverage Windows { get; } = new();

    public int PressedTargets => _records.Values.Count(record => record.Presses > 0);

    internal (MonkeyTarget Target, Vector2 Point)? Choose(List<MonkeyTarget> targets, Func<MonkeyTarget, Vector2?> pointOn, Random random)
    {
        // A target keeps a high score only while the targets that it reveals have one.
        var best = targets.Where(target => !_lastSeen.Contains(target.Name)).OrderByDescending(target => RecordOf(target).Priority)
            .FirstOrDefault(target => pointOn(target) is not null);
        _lastPressed?.Promise = best is null ? 0 : Discount * RecordOf(best).Priority;
        _lastSeen = [.. targets.Select(target => target.Name)];
        _lastPressed = null;
        foreach (var target in targets.OrderByDescending(target => RecordOf(target).Priority * (0.3 + random.NextDouble())))
            if (pointOn(target) is { } point)
            {
                _lastPressed = RecordOf(target);
                _lastPressed.Presses++;
                return (target, point);
            }
        return null;
    }

    Record RecordOf(MonkeyTarget target) => _records.TryGetValue(target.Name, out var record) ? record : _records[target.Name] = new();
}
