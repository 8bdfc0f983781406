namespace Willowgate;

/// The count of a needed material.
public sealed class NeedItemSlot : Component
{
    public void SetInfo(string number, string name = "") => Owner.Get<ItemCell>()!.CountText = number;
}
