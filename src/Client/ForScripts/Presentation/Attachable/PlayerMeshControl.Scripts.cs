using System.Globalization;

namespace Willowgate;

/// <summary>Members that only scripts use.</summary>
public sealed partial class PlayerMeshControl
{
    /// <summary>A dying model is not tilted.</summary>
    public void UpdateRotate(float x, float z) =>
        Owner.Angles = Animator?.Clip == "death" ? new(0, Owner.Angles.Y, 0) : new(x, Owner.Angles.Y, z);
    public void UpdateRotateX(float x) => Owner.Angles = Owner.Angles with { X = x };
    public void UpdateRotateZ(float z) => Owner.Angles = Owner.Angles with { Z = z };
    public void UpdateScale(float value) => Owner.Scale = new(value);

    /// <summary>-1 for a non-player.</summary>
    public int GetGender() =>
        Owner.Parent?.Get<CharacterBase>() is (PlayerBase or MainCharacterController) and var unit ? unit.m_info.m_sex : -1;

    /// <summary>Whether it is the hero's.</summary>
    public bool GetZhuJueState() => Owner.Parent?.Get<MainCharacterController>() is not null;

    /// <summary>See-through while it is behind an occluder.</summary>
    public void TriggerShadow(Collider collider, bool show)
    {
        if (collider.Owner.Name.Contains("occlusion", StringComparison.OrdinalIgnoreCase))
            SwitchMaterial(show, again: false, kind: 1);
    }

    /// <summary>The whole part of a number with an exponent; -1 for any other text.</summary>
    public int ChangeDataToD(string text) =>
        text.Contains('E') && double.TryParse(text, CultureInfo.InvariantCulture, out double number) ? (int)number : -1;
}
