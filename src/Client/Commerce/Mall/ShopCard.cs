namespace Willowgate;

/// <summary>`Commerce/ShopCard`: one offer of the mall or the discount shop.</summary>
public abstract class ShopCard : Component
{
    protected const int TenThousand = 10_000;

    [Field] ItemCell cell = null!;
    [Field] Label m_name = null!;
    [Field] PriceTag price = null!;
    [Field] SceneObject m_bought = null!;

    protected void Draw(int itemId, int amount, Currency_Type currency, string unitPrice, bool isBought)
    {
        cell.Show(itemId, amount);
        cell.CountText = amount > 1 ? Short(amount, 10 * TenThousand) : "";
        m_name.Text = cell.Item?.ColouredName ?? "";
        price.Show(currency, unitPrice);
        price.Owner.Active = !isBought;
        m_bought.Active = isBought;
    }

    /// <summary>In whole ten-thousands, once the number has reached `from`.</summary>
    protected static string Short(int number, int from) => number >= from ? $"{number / TenThousand}万" : $"{number}";
}

/// <summary>On a `Shared/MoneyLine`: what the player has of one currency.</summary>
public sealed class MoneyHeld : Component
{
    [Field] Currency_Type currency = Currency_Type.Gold;
    [Field] bool isShortForm = true;
    [Field] Sprite icon = null!;
    [Field] Label count = null!;

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.player_data, _ => Draw());
        icon.Picture = ItemManager.GetMonneySpriteByType(currency);
        Draw();
    }

    void Draw() => count.Text = UIHelper.MoneyTransform(ItemManager.instance.GetMonneyNumberByType(currency), isShortForm);
}
