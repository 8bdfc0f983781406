namespace Willowgate.Tests.Combat;

/// Components and operations that only templates and scripts use.
public sealed class OptionalPartsTests : InFight
{
    const int Fireball = 120201;

    static SceneObject NewObject() => new("part", EffectManager.instance.root);

    [Fact]
    public void Effect_components_run_and_end()
    {
        Enter(SampleRole.Mage);
        var book = NewObject();
        bool hasEnded = false;
        TextureAnimation.Play(book, 0, [null, null, null, null], loop: false, autoDestroy: true, () => hasEnded = true);
        var tiles = NewObject().Add<MeshRenderer>();
        tiles.Shared = [new Material()];
        var sheet = tiles.Owner.Add<AnimationUV>();
        (sheet.uvAnimationTileX, sheet.Hidewhenstopplaying) = (4, true);
        tiles.Owner.Add<ParticleRenderQueue>();
        var icon = NewObject().Add<MovePicEffect>();
        icon.StartMove("");
        var timed = NewObject().Add<Tool_Effect>();
        timed.delaySeconds = 0.2f;
        var role = NewObject().Add<RoleEffectController>();
        role.roleEffect = NewObject();
        GameEntry.Event.CommonEvent.Dispatch((int)CommonEventEnum.OpensOrCloseRoleEffect, false);
        var poison = EffectManager.instance.Play<DirEffect>("ds_dzs_hurt")!;
        poison.IsPoisoning();
        var sparks = poison.Owner.Below<Particles>()!;
        var size = sparks.StartSize;
        poison.Owner.Add<ParticleScaleControl>().SetSize(2);
        var texts = NewObject().Add<HUDEntryList>();
        var (older, newer) = (texts.Create(), texts.Create());
        NewObject().Add<SkillEffectMgr>();
        NewObject().Add<Trap>().SetInfo(1, 0, 1, 0);

        Wait(0.5);
        Assert.True(hasEnded);
        Assert.False(book.IsAlive || icon.IsAlive || timed.IsAlive || tiles.Enabled || role.roleEffect.Active);
        Assert.Equal(0.75f, tiles.Own[0].TextureOffset.X);
        Assert.Equal(size * 2, sparks.StartSize);
        Assert.True(older.label.Owner.Position.Y > newer.label.Owner.Position.Y);
        Wait(3);
        Assert.False(texts.isVisible);
    }

    [Fact]
    public void An_effect_group_flies_towards_its_point_and_ends_with_its_anchor()
    {
        Enter(SampleRole.Mage);
        var anchor = NewObject();
        var group = EffectManager.instance.Play<EffectGroup3>(SkillDefManager.GetDataByID(Fireball)!.m_skillres)!;
        group.Action(anchor, new(5, 0, 0), 2, isBound: false);
        SkillEffect.Play(anchor, Fireball, null, isCaster: false);
        Wait(0.1);
        Assert.InRange(group.Owner.WorldPosition.X, 0.1f, 0.3f);
        anchor.Active = false;
        Step();
        Assert.False(group.Owner.Active);
    }

    [Fact]
    public void Operations_on_skills_and_the_hero_do_their_work()
    {
        EnterWastes(SampleRole.Warrior);
        var dummy = GameGlobalData.instance.mSeleteCharacter = Spawn(Dummy);
        var skill = Skills.GetSlotSkill(SlotOf(1104))!;
        Press(Button(skill.m_slotIndexAllShow));
        Skills.SetAllCDToOver();
        Assert.Equal(0, skill.GetCD());
        Assert.Contains(dummy, TargetChoice.SkillsToJudge(Hero));
        Assert.Equal(Hero.Owner.Position - new Vector3(2, 0, 0), TargetChoice.AssassinationOrientation(Hero, dummy.Owner.Position));

        Find(Button(skill.m_slotIndexAllShow)).Get<SkillItem>()!.LockSkill();
        Until(() => skill.IsLocked, 1);
        Skills.RemoveSkill(skill.m_info.Group);
        Assert.Null(Skills.Find(skill.m_info.m_id));
        Assert.Equal(100254, MainCharacterSkills.GetOccupationSkillId(1, 3));

        Wait(1);
        Hero.FsmMachine.NextState(HeroPoseState.MountedIdle());
        Wait(1.2);
        Assert.True(Hero.FsmMachine.Is(CharacterStateType.IDLE_STATE));
        Hero.FsmMachine.NextState(HeroPoseState.Stunt());
        Step();
        Hero.OnEvent("OnMountOver");
        Step();
        Assert.True(Hero.FsmMachine.Is(CharacterStateType.IDLE_STATE));

        LocallySaveFile.instance.ScreenDefinition = 2;
        new FrameRateGuard().CheckPlayerShadowShow(fps: 19, seconds: 3);
        Assert.Equal(1, LocallySaveFile.instance.ScreenDefinition);
    }
}
