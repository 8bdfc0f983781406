namespace Willowgate;

/// <summary>`Shared/CostLine`: a cell for each entry of a cost, with what the role has of it. It follows bag and purse by itself.</summary>
public sealed class CostLine : Component
{
    [Field] CostEntry entry = null!;

    /// <summary>The cells stand around the line's place; otherwise the first one stands on it.</summary>
    [Field] bool isCentred = true;

    List<PropData> _cost = [];

    [Own] public bool IsAffordable => _cost.TrueForAll(part => ItemManager.instance.GetPackageIDItemNum(part.id) >= part.number);

    /// <summary>"id,count[,bound];…"</summary>
    public void Show(string costCell) => Show(PropData.Parse(costCell));

    public void Show(List<PropData> cost)
    {
        _cost = cost;
        entry.Owner.Parent!.Get<Grid>()!.IsCentred = isCentred;
        Draw();
    }

    protected override void OnEnabled()
    {
        ListenLate(UIEventEnum.BagChanged, Draw);
        Listen(() => ref EventDeleManager.instance.player_data, _ => RedrawLate(Draw));
        Draw();
    }

    void Draw() => Rows.Fill(entry, _cost, static (entry, part) => entry.Show(part));
}

/// <summary>One entry of a `CostLine`.</summary>
public sealed class CostEntry : Component
{
    [Field] ItemCell cell = null!;
    [Field] Label amount = null!;
    [Field] Vector4 enoughColor = Vector4.One;
    [Field] Vector4 lackingColor = Vector4.One;
    [Field] bool hidesOwnedCoins = false;

    public void Show(PropData part)
    {
        int owned = ItemManager.instance.GetPackageIDItemNum(part.id);
        string needed = UIHelper.MoneyTransform(part.number, true);
        cell.Show(part.prop);
        amount.Text = hidesOwnedCoins && part.id == (int)Currency_Type.Coin ? needed : $"{UIHelper.MoneyTransform(owned, true)}/{needed}";
        amount.Color = owned >= part.number ? enoughColor : lackingColor;
    }
}
