namespace Willowgate.Tests.ForScripts;

/// <summary>Tools for scripts and templates that the game itself does not call.</summary>
public sealed class ScriptToolTests : ClientTest
{
    static void Pass(double seconds) => App.RunUntil(() => false, seconds);

    static void Near(Vector3 expected, Vector3 actual) => Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"{actual} is not {expected}");

    [Theory]
    [InlineData("move")]
    [InlineData("rotate")]
    [InlineData("scale")]
    [InlineData("look")]
    public void A_tween_by_speed_takes_the_way_divided_by_it(string kind)
    {
        var thing = new SceneObject("thing");
        double began = Clock.Time, took = 0;
        void Done() => took = Clock.Time - began;
        (Action Begin, Func<Vector3> Read, Vector3 Goal) tween = kind switch
        {
            "move" => (() => TweenHelper.MoveBy(thing, 3, 4, 0, 2.5f, isLocal: true, 0, Done), () => thing.Position, new(3, 4, 0)),
            "rotate" => (() => TweenHelper.RotateBy(thing, 0, 80, 0, 40, 0, Done), () => thing.Angles, new(0, 80, 0)),
            "scale" => (() => TweenHelper.ScaleBy(thing, 5, 1, 1, 2, 0, Done), () => thing.Scale, new(5, 1, 1)),
            _ => (() => TweenHelper.LookBy(thing, 7, 0, 0, 45, 0, Done), () => thing.Forward, Vector3.UnitX),
        };
        tween.Begin();
        Pass(2.5);
        Assert.Equal(2, took, 0.1);
        Near(tween.Goal, tween.Read());
    }

    [Fact]
    public void Three_shakes_run_together_and_leave_the_object_as_it_was()
    {
        var thing = new SceneObject("thing") { Position = new(1, 2, 3) };
        int calls = 0;
        TweenHelper.Shake(thing, Vector3.One, new(20), Vector3.One, 1, isLocal: false, 0, () => calls++);
        Assert.True(App.RunUntil(() => thing.Position != new Vector3(1, 2, 3) && thing.Angles != default && thing.Scale != Vector3.One, 0.5));
        Pass(1.2);
        Near(new(1, 2, 3), thing.Position);
        Near(Vector3.UnitZ, thing.Forward);
        Near(Vector3.One, thing.Scale);
        Assert.Equal(1, calls);
    }

    [Fact]
    public void The_follow_camera_zooms_only_in_its_first_view_and_shakes_for_a_time()
    {
        var follow = new SceneObject("camera").Add<CameraFollow>();
        follow.SetTag(new("target"));
        Pass(0.1);
        Near(GameDefaultSet.s_cameraDir * 4, follow.Owner.Position);
        Assert.Equal(-0.5f, follow.Owner.Child("nameCamera")!.Get<Camera>()!.Order);
        Tap(Key.C);
        Near(GameDefaultSet.s_cameraDir * 2 - new Vector3(0, 3, 0), follow.Owner.Position);
        Tap(Key.B);
        Tap(Key.C);
        var high = GameDefaultSet.s_cameraDir * 4 + new Vector3(0, 4, 0);
        Near(high, follow.Owner.Position);

        follow.ShakeStart(300, 10000);
        follow.Gray(true);
        Assert.True(App.RunUntil(() => Vector3.Distance(high, follow.Owner.Position) > 0.1f, 0.25));
        Pass(0.4);
        Near(high, follow.Owner.Position);
        Assert.Equal(0, follow.Owner.Get<Camera>()!.Saturation);

        static void Tap(Key key)
        {
            Fake.Hold(key, true);
            App.Step();
            Fake.Hold(key, false);
            App.Step();
        }
    }

    [Fact]
    public void A_sprite_animation_turns_round_at_the_picture_that_is_shown()
    {
        var sprite = new SceneObject("sprite").Add<Sprite>();
        sprite.Atlas = Assets.Load<Atlas>("Items");
        var animator = sprite.Owner.Add<UISpriteAnimator>();
        animator.m_sprite = sprite;
        animator.m_group = [.. sprite.Atlas!.Pictures.Take(6).Select(picture => picture.Name)];
        int Shown() => animator.m_group.IndexOf(sprite.Picture);

        animator.Play(restart: false);
        Assert.Equal(0, Shown());
        Pass(0.25);
        animator.Play(restart: false);
        animator.Reverse(restart: false);
        Assert.Equal(2, Shown());
        Pass(0.15);
        Assert.Equal(1, Shown());
        animator.Reverse(restart: true);
        Assert.Equal(4, Shown());
    }

    [Fact]
    public void Another_language_has_no_fall_back_to_chinese()
    {
        var row = LanguageDefManager.data.Values.First(row => row.m_chinese.Length > 0);
        LanguageManager.instance.SetLanguage(LanguageManager.GetLanguageType(""));
        Assert.Equal(row.m_english, Helpers.Language(row.m_languageID));
        LanguageManager.instance.SetLanguage(LanguageManager.GetLanguageType("unknown"));
        Assert.Equal(row.m_chinese, Helpers.Language(row.m_languageID));
    }

    [Fact]
    public void The_low_cost_switch_renames_only_the_effects_of_the_careers()
    {
        GameStart.isUseLowLevelVfx = true;
        SkillDefManager.Load([.. "zs_cut a_fs_b healds ZS_cut bite".Split(' ').Select((effect, id) => new SkillDef { m_id = id, m_skillres = effect })]);
        GameStart.isUseLowLevelVfx = false;
        Assert.Equal("zs_cut_old a_fs_b_old healds_old ZS_cut bite", string.Join(' ', SkillDefManager.data.Values.Select(row => row.m_skillres)));
    }

    [Fact]
    public void An_update_that_removes_itself_or_throws_skips_no_other()
    {
        AllowErrors("fourth");
        List<int> calls = [];
        for (int id = 1; id <= 3; id++)
            GameEntry.RegisterUpdateComponent(new Updated(id, calls));
        GameEntry.RegisterUpdateComponent(new Thrower());
        GameEntry.RegisterUpdateComponent(new Updated(5, calls));
        App.Step();
        App.Step();
        Assert.Equal([1, 2, 3, 5, 1, 3, 5], calls);
    }

    sealed class Thrower : IUpdateComponent
    {
        public int InstanceId => 4;
        public void OnUpdate() => throw new InvalidOperationException("fourth");
    }

    [Fact]
    public void Titled_lines_and_events_without_a_value_arrive_too()
    {
        Viviri.LogError("表", "没有列：移动速度");
        Assert.Contains(Lines, static line => line.Contains("移动速度", StringComparison.Ordinal));
        string? got = "";
        var thing = new SceneObject("thing");
        EventPumpHelper.AddEventListen<string?>(thing, "told", value => got = value);
        EventPumpHelper.DispatchEvent(thing, "told", null);
        App.Step();
        Assert.Null(got);
    }

    [Fact]
    public void A_debug_file_ends_with_the_line_that_takes_it_past_its_size()
    {
        for (int line = 0; line < 3; line++)
            DebugSaveFileManager.instance.AddLog(new('x', 3000));
        DebugSaveFileManager.instance.Save();
        string run = Assert.Single(Helpers.GetSubDirectorys($"file://{Files.Data}/debug"));
        Assert.Equal([2, 1], Helpers.GetSubFiles(run).Select(file => File.ReadAllLines(file).Length));
    }

    sealed record Updated(int InstanceId, List<int> Calls) : IUpdateComponent
    {
        public void OnUpdate()
        {
            Calls.Add(InstanceId);
            if (InstanceId == 2)
                GameEntry.RemoveUpdateComponent(this);
        }
    }
}

public sealed class ScriptToolsInGameTests : InGame
{
    [Fact]
    public void A_window_slides_out_and_in_again()
    {
        Enter();
        var window = Open<UIGMPanel>();
        var moved = window.GetSceneObject();
        UIManager.instance.ShowLeftRigthToSlide(window, moved, IsRight: true, isopen: false);
        Wait(0.25);
        Assert.InRange(moved.Position.X, 500, 1400);
        Wait(0.4);
        Assert.False(IsOpen<UIGMPanel>());
        UIManager.instance.ShowTopDownToSlide(window, moved, IsTop: false, isopen: true);
        Assert.Equal(-1080, moved.Position.Y);
        Wait(0.6);
        Assert.Equal((Vector3.Zero, true), (moved.Position, Sees("UIGMPanel/升到一百级")));
    }

    [Fact]
    public void A_broken_line_is_restored_and_a_change_of_server_without_automatic_login_ends_at_the_login()
    {
        Enter();
        var before = Session;
        GatewayClient.Inst.BreakLineNewWork();
        Assert.False(GatewayClient.Inst.IsConnected);
        Until(() => GatewayClient.Inst.IsAccepted);
        Wait(2);
        Assert.NotSame(before, Session);

        Game.MAutoLoginState = false;
        NetworkHelper.ChangeServer();
        Until(IsOpen<UILogin>);
    }

    [Fact]
    public void A_script_asks_the_hero_and_shows_a_template_and_a_long_pause_ends_the_session()
    {
        Enter();
        Define.ModeType = "Dev";
        LuaComponent.instance.DoString("""
            function probe(hero, model)
              model:UpdateScale(2)
              game.LuaUIManager.instance:OpenCreateUI("SpinMouse")
              return model:GetZhuJueState() and not hero:IsRoleMove() and not hero:RepetitionPos(game.Cell(1, 2)) and model:GetGender() or -5
            end
            """);
        var model = Hero.Owner.Below<PlayerMeshControl>()!;
        int sex = LuaComponent.instance.Global!.Get<Func<MainCharacterController, PlayerMeshControl, int>>("probe")!(Hero, model);
        Assert.Equal((Hero.m_info.m_sex, 2), (sex, model.Owner.Scale.X));
        Assert.NotNull(UIRootInstrance.instance[UIAnchorEnum.Center]!.Below<SpinWithMouse>());

        Game.SGame!.OnResume(60);
        Assert.True(GatewayClient.Inst.IsConnected);
        Game.SGame.OnResume(61);
        Until(() => Sees("网络异常，重新登录"));
        Wait(0.5);
        Press("确定");
        Until(IsOpen<UILogin>);
    }
}
