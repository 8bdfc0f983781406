namespace Willowgate;

/// <summary>In the order in which prizes are listed.</summary>
public enum ActivityPrizeState_Type { Can, Not, Yet }

/// <summary>An `ItemCell` with the labels that a template may put around it: name and price.</summary>
public sealed partial class ItemUI : Component
{
    internal const int PointsText = 940703;

    [Field] ItemCell cell = null!;
    [Field] Label? nameLab = null;
    [Field] Label? monneyLab = null;

    Action<ItemUI>? _selected;

    [Own] public ItemDef? CurrentItem => cell.Item?.info;

    public static ItemUI CreateOne(ItemUI template, SceneObject parent)
    {
        var copy = template.Owner.Clone(parent);
        copy.ResetPose();
        return copy.Get<ItemUI>()!;
    }

    public void SetData(Item item, bool isShowName, bool isShowNum, Action<ItemUI>? selected)
    {
        cell.Show(item);
        cell.CountText = isShowNum ? $"{item.Number}" : "";
        nameLab?.Text = isShowName ? $"{item.Name}X{item.Number}" : "";
        _selected = selected;
    }

    /// <summary>With `iscrore` the count is a score.</summary>
    public void SetData(int id, int count, bool iscrore = false, int price = 0)
    {
        SetData(new PropData(id, count));
        if (iscrore)
            cell.CountText = string.Format(null, Helpers.Language(PointsText), count);
        if (price > 0)
            monneyLab?.Text = $"{price}";
    }

    public void SetData(PropData prize)
    {
        cell.Show(prize);
        nameLab?.Text = prize.prop?.ColouredName ?? "";
    }

    /// <summary>A ring around a prize that may be taken, a tick on one that was.</summary>
    public void UpdateGou(ActivityPrizeState_Type state)
    {
        cell.IsTicked = state == ActivityPrizeState_Type.Yet;
        cell.IsSelected = state == ActivityPrizeState_Type.Can;
    }

    public void SetIcon(bool isColoured) => cell.IsGrey = !isColoured;

    public void SelectCurItem()
    {
        _selected?.Invoke(this);
        cell.IsSelected = true;
    }

    public void OpenItemTip() => cell.OpenTip();
    public void OpenBaoXiangUI() => cell.OpenBaoXiangUI();
}
