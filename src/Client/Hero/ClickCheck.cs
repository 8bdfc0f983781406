namespace Willowgate;

/// <summary>Handles presses on the world: selects a unit, aims a ground skill, or walks in that direction.</summary>
public sealed class ClickCheck : MonoSingleInstance<ClickCheck>
{
    /// <summary>Interface units at both sides of the screen where thumbs rest. Touch input there does
    /// not move the hero; the mouse does.</summary>
    const float ThumbMargin = 540;

    /// <summary>Range in cells of a skill whose row gives none.</summary>
    const int DefaultReach = 6;

    const float RayLength = 500;
    const int Units = 1 << LayerDefault.CharacterLayer | 1 << LayerDefault.NpcLayer | 1 << LayerDefault.PetLayer,
        Loot = 1 << LayerDefault.UILayer;

    readonly List<Box> _covered = [];
    int _pressId = -1;
    bool _isSuspended;

    /// <summary>Off while a window covers the world, and while the guide shows a step.</summary>
    [Own] public bool NeedCheck { get => field && !_isSuspended; set; } = true;

    /// <summary>The cell that was chosen for a spell.</summary>
    [Own] public Cell clickMapPos { get; set; }

    /// <summary>Where the finger or pointer is that has pressed the ground; null when it is up.</summary>
    [Own] internal Vector2? HeldPlace { get; private set; }

    /// <summary>For the guide: closing a window does not switch the taps on again.</summary>
    public void SetCheck(bool on) => _isSuspended = !on;

    protected override void OnCreated()
    {
        base.OnCreated();
        ListenAlways(SceneEventManager.instance, SceneEventEnum.CloseClickScreen, EndPress);
    }

    protected override void OnFrame()
    {
        for (int i = 0; i < Input.TouchCount; i++)
        {
            var touch = Input.Touch(i);
            if (touch.Phase == TouchPhase.Began && NeedCheck)
                Begin(touch);
            else if (touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled && touch.Id == _pressId)
                EndPress();
            else if (touch.Phase == TouchPhase.Moved && touch.Id == _pressId)
                HeldPlace = touch.Position;
        }
    }

    void Begin(Touch touch)
    {
        int slot = IHeroCasts.Current?.WaitingSlot ?? 0;
        _covered.Clear();
        Ui.Hits(touch.Position, ~0, _covered);
        // A spell may be aimed at the ground under the joystick.
        if (slot > 0)
            _covered.RemoveAll(static box => box.Owner.Get<ControlKey>() is not null);
        if (_covered.Count > 0 || !Ui.TakesPress(touch.Position) || Camera.Main is not { } camera)
            return;
        var ray = camera.Ray(touch.Position);
        var unit = Rays.First(ray, RayLength, Units, out var hit) ? hit.Object.Get<MessageCharacterController>() : null;
        if (slot > 0)
        {
            // A spell aimed at a body goes to the cell on which it stands, not to the ground behind it.
            if (unit is not null)
                Aim(slot, MainCharacterController.Round(unit.m_info.m_pos));
            else if (Rays.Ground(ray, out var place))
                Aim(slot, CellAt(place));
        }
        else if (unit is not null)
        {
            EndPress();
            GameGlobalData.instance.mSeleteCharacter = unit;
            unit.OnClick();
        }
        else if (Rays.First(ray, RayLength, Loot, out hit))
            UIEventManager.instance.OnEvent(UIEventEnum.LootTapped, hit.Object);
        else
            Press(touch);
    }

    void Press(Touch touch)
    {
        float side = ThumbMargin / Math.Max(Ui.Root?.UnitsPerPixel ?? 1, 1e-3f);
        bool isRestingThumb = Input.HasFingers && (touch.Position.X <= side || touch.Position.X >= Screen.Width - side);
        if (AutoRealize.instance.AutoFightState || isRestingThumb)
            return;
        (_pressId, HeldPlace) = (touch.Id, touch.Position);
        UIEventManager.instance.OnEvent(UIEventEnum.ScreenPress, true, touch.Position);
    }

    void EndPress()
    {
        if (_pressId < 0)
            return;
        (_pressId, HeldPlace) = (-1, null);
        UIEventManager.instance.OnEvent(UIEventEnum.ScreenPress, false, Vector2.Zero);
    }

    /// <summary>The nearest cell; exactly between two, the lower one.</summary>
    internal static Cell CellAt(Vector3 place) =>
        new((int)MathF.Ceiling(place.X / Define.MapGridX - 0.5f), (int)MathF.Ceiling(place.Z / Define.MapGridZ - 0.5f));

    // Ground skills

    void Aim(int slot, Cell cell)
    {
        if (MainCharacter.instance?.controller is not { } hero)
            return;
        bool isNear = IsWithin(hero.At, cell, IHeroCasts.Current!.Reach(slot)), isFree = MapControl.Instance.IsWalkOrRun(cell.X, cell.Z);
        if (!isNear)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "已超过技能释放范围");
        if (!isFree)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "该位置无法释放技能");
        if (!isNear || !isFree)
            return;
        clickMapPos = cell;
        UIEventManager.instance.OnEvent(UIEventEnum.PlaceChosen);
    }

    internal static bool IsWithin(Cell from, Cell to, int reach) =>
        from.StepsTo(to) <= GroundReach(reach);

    /// <summary>The range in cells of a ground skill whose row specifies that value.</summary>
    internal static int GroundReach(int distance) => distance == 0 ? DefaultReach : distance;
}
