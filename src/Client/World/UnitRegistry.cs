using System.Diagnostics.CodeAnalysis;

namespace Willowgate;

/// <summary>Units of one kind that are in sight, by the server's ids.</summary>
public interface IUnits
{
    IEnumerable<MessageCharacterController> Everyone { get; }

    MessageCharacterController? Find(long id);

    /// <summary>False when it has no such unit.</summary>
    bool Del(long id);
    void Clear();
}

public abstract class UnitRegistry<T> : IUnits where T : MessageCharacterController, new()
{
    readonly Dictionary<long, T> _units = [];

    /// <summary>Enumerating it does not allocate.</summary>
    public Dictionary<long, T>.ValueCollection All => _units.Values;
    private protected Dictionary<long, T> Units => _units;

    IEnumerable<MessageCharacterController> IUnits.Everyone => All;

    public T? Find(long id) => _units.GetValueOrDefault(id);
    MessageCharacterController? IUnits.Find(long id) => Find(id);

    /// <summary>Makes a unit whose record is still empty; false when the id is taken.</summary>
    private protected bool TryCreate(long id, [NotNullWhen(true)] out T? unit)
    {
        unit = null;
        if (_units.ContainsKey(id))
            return false;
        unit = GameUnitCreater.CreateGameUnit<T>();
        _units.Add(id, unit);
        return true;
    }

    /// <summary>Call it once the record is filled. The unit is active at once; its model is queued.</summary>
    private protected void Place(T unit)
    {
        unit.Place();
        OnCreated(unit);
    }

    private protected virtual void OnCreated(T unit) => UnitRoot.instance.QueueModelLoad(unit);

    public bool Del(long id)
    {
        if (!_units.Remove(id, out var unit))
            return false;
        unit.Deselect();
        CharacterManager.instance.RaiseRemoved(unit);
        OnRemoved(unit);
        unit.Destroy();
        return true;
    }

    private protected virtual void OnRemoved(T unit) { }

    public virtual void Clear()
    {
        T[] gone = [.. _units.Values];
        _units.Clear();
        foreach (var unit in gone)
        {
            unit.Deselect();
            CharacterManager.instance.RaiseRemoved(unit);
            unit.Destroy();
        }
    }
}
