namespace Willowgate;

/// A separate pool for short-lived units. `PoolManager`, by contrast, pools units by resource name.
public sealed class GameUnitBasePool<T>(string name = "") : UnitPool<T>("", new(typeof(T).FullName + name)) where T : UnitBase, new();
