namespace Willowgate;

/// Draws `Shared/ItemCell`.
public sealed class ItemCell : Component
{
    [Field] Sprite icon = null!;
    [Field] Label count = null!;
    [Field] SceneObject bound = null!;

    /// An item without a row leaves the cell empty.
    public void Show(int itemId, int amount, bool isBound)
    {
        var row = ItemDefManager.GetDataByID(itemId);
        Owner.Get<Sprite>()!.Picture = row is null ? "slot" : $"quality{Math.Clamp(row.m_quality, 1, 7) - 1}";
        icon.Picture = row?.m_bagicon ?? "";
        count.Text = amount > 1 ? $"{amount}" : "";
        bound.Active = isBound;
    }
}
