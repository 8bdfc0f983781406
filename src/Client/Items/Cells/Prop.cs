namespace Willowgate;

/// <summary>A reward in the `ItemCell` of the same object.</summary>
public class Prop : Component
{
    [Own] public PropData? prop { get; private set; }

    protected ItemCell Cell => Owner.Get<ItemCell>()!;

    public virtual void Set(PropData? data)
    {
        prop = data;
        Cell.Show(data ?? new PropData());
        Owner.Active = true;
    }

    public virtual void SetNumber(string text) => Cell.CountText = text;
    public virtual void Reset() => Owner.Active = false;
    public virtual void ButtonOnClick() => Cell.OpenTip();
}

/// <summary>The same with a line that names it.</summary>
public sealed class BagItem : Prop
{
    [Field] Label? numTxt = null;

    public override void Set(PropData? data)
    {
        base.Set(data);
        numTxt?.Text = data is { def: { } row, number: > 0 }
            ? Helpers.instance.GetStringByQuality($"{row.m_name}X{data.number}", row.m_quality, 0, 0)
            : "";
    }
}
