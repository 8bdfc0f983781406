namespace Willowgate;

/// The hero's part in each change of map, and at the end of the world.
public static class HeroStages
{
    /// Seconds after the change before a way to another map goes on.
    const float GoesOn = 0.5f;

    const string Joystick = "run_Control";

    /// Once, at the start of the game.
    public static void Register()
    {
        IHeroUnit.Current = new HeroUnit();
        SceneHelper.At(Stage.Clear, static () => AutoRealize.instance.Work = false);
        SceneHelper.At(Stage.Hero, Make);
        SceneHelper.At(Stage.Things, SafeAreas.SetSafeAreaInfo);
        SceneHelper.At(Stage.Over, Begin);
        SceneHelper.At(Stage.Close, Continue);
        WorldReset.Register(ResetStep.Stop, static () => AutoRealize.instance.CloseReset());
        WorldReset.Register(ResetStep.Hero, Remove);
        Road.Returned += static () => HeroProbe.SendStopMessage(MainCharacter.instance?.controller);
        UIManager.WorldTaps += static on => ClickCheck.instance.NeedCheck = on;
    }

    /// Another hero takes the place of the one who stood on the old map.
    static void Make()
    {
        Remove();
        var hero = GameUnitCreater.CreateGameUnit<MainCharacterController>();
        hero.Owner.Persistent = true;
        hero.Owner.Add<MainCharacter>();
        SceneHelper.Follow(hero.Owner);
    }

    static void Remove()
    {
        if (MainCharacter.instance is { } hero)
            hero.Owner.DestroyNow();
    }

    static void Begin()
    {
        _ = ClickCheck.instance;
        AutoRealize.instance.Work = true;
        if (SceneObject.Find($"{Joystick}(Clone)") is null && UIRootInstrance.instance[UIAnchorEnum.BottomLeft] is { } corner && corner.Child($"{Joystick}(Clone)") is null)
            Assets.Load<Template>("UI/" + Joystick)?.Clone(corner);
    }

    static void Continue()
    {
        if (MainCharacter.instance?.controller is not { } hero)
            return;
        hero.OnInit();
        hero.After(GoesOn, hero.FindNextWay);
    }
}
