namespace Willowgate;

/// <summary>The drift direction of a number while it rises.</summary>
public enum HUDMoveDirectionType { LEFT, RIGHT, RIGHTLITTLE, MIDDLE }

/// <summary>The looks of floating numbers, in the order of the labels in their template.</summary>
public enum HitNumberStyle { Damage, OwnDamage, Critical, Heal, Dodge, Cut, Poison, Freeze }

/// <summary>A floating combat number over a unit's head.</summary>
public readonly record struct HitNumber(string Text, HitNumberStyle Style, HUDMoveDirectionType Direction)
{
    /// <summary>Null for the kinds that show nothing.</summary>
    public static HitNumber? Of(Effect_Type kind, int amount, bool isHero) => amount < 1 ? Miss(isHero) : kind switch
    {
        Effect_Type.Elude => new("闪躲", HitNumberStyle.Dodge, HUDMoveDirectionType.MIDDLE),
        Effect_Type.Rebound => new($"反伤 -{amount}", HitNumberStyle.Damage, HUDMoveDirectionType.MIDDLE),
        Effect_Type.Boom_Hit => new($"暴击 -{amount}", HitNumberStyle.Critical, HUDMoveDirectionType.RIGHT),
        Effect_Type.Cut => new($"切割 -{amount}", HitNumberStyle.Cut, HUDMoveDirectionType.LEFT),
        Effect_Type.Role_Effect_du => new($"中毒 -{amount}", HitNumberStyle.Poison, HUDMoveDirectionType.LEFT),
        Effect_Type.Role_Effect_bingdong => new($"冰冻 -{amount}", HitNumberStyle.Freeze, HUDMoveDirectionType.LEFT),
        _ => null,
    };

    public static HitNumber Damage(int amount, bool isHero, bool isPlayer) =>
        amount < 0 ? Miss(isHero) : Miss(isHero) with { Text = amount == 0 && isPlayer ? "吸收" : $"-{amount}" };

    public static HitNumber Heal(int amount, bool isHero) =>
        amount < 1 ? Miss(isHero) : new($"+{amount}", HitNumberStyle.Heal, HUDMoveDirectionType.RIGHT);

    static HitNumber Miss(bool isHero) =>
        new("miss", isHero ? HitNumberStyle.OwnDamage : HitNumberStyle.Damage, HUDMoveDirectionType.RIGHT);
}
