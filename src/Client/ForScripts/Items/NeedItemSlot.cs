namespace Willowgate;

/// <summary>The count of a needed material.</summary>
public sealed class NeedItemSlot : Component
{
    public void SetInfo(string number, string name = "") => Owner.Get<ItemCell>()!.CountText = number;
}
