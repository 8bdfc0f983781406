namespace Willowgate;

/// <summary>The shoe beside the auto-walk sign: flies to the end of the route.</summary>
public sealed class UIFlyButton : Component
{
    const int FlySound = 4032;

    [Field] Box m_collider = null!;
    [Field] SceneObject view = null!;
    [Field] Label m_num = null!;

    static AutoRealize Auto => AutoRealize.instance;

    /// <summary>Only a route to something that the server knows can be flown, and none in the castle war.</summary>
    static bool IsUsable => (Auto.UseType != 0 || Auto.UseId != 0) && IMapRules.Current.Type != Map_Type.SandCityWar;

    /// <summary>From a VIP level or a level on, no shoe is needed.</summary>
    static bool IsFree => Helpers.globalVariable?.m_flyshoe.Split(',', ';') is [var vip, var level]
        && (Helpers.playerData.m_vipLevel >= NumberOf(vip) || Helpers.level >= NumberOf(level));

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.ItemCountChanged, ShoeRef);
        ShoeRef(Travel.ShoeItem, 0);
    }

    protected override void OnFrame() => m_collider.Enabled = view.Active = IsUsable;

    static int NumberOf(string text) => int.TryParse(text, out int number) ? number : 0;

    void ShoeRef(int item, int change)
    {
        if (item == Travel.ShoeItem)
            m_num.Text = $"x{Travel.Shoes}";
    }

    async void Fly()
    {
        if (Auto.Target is { TargetPos: var cell } target && (IsFree || Travel.CheckShoes(1))
            && await Travel.ConfirmLeaving(target.TargetUuid) && Auto.Target == target
            && Travel.Fly(target.TargetUuid, cell.X, cell.Z, Auto.UseType, Auto.UseId))
            AudioPlayHelper.PlaySFX(FlySound);
    }
}
