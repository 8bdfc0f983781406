namespace Willowgate;

/// <summary>A separate pool for short-lived units. `PoolManager`, by contrast, pools units by resource name.</summary>
public sealed class GameUnitBasePool<T>(string name = "") : UnitPool<T>("", new(typeof(T).FullName + name)) where T : UnitBase, new();
