using Willowgate.Tests.Combat;

namespace Willowgate.Tests.ForScripts;

/// <summary>Components and operations that only templates and scripts use.</summary>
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
    public void Standing_effects_a_trap_and_the_learning_page_do_their_work()
    {
        const int FireWallTrap = 1;
        Enter(SampleRole.Mage);
        var (book, holder, anchor) = (NewObject().Add<Tool_TextureAnimation>(), NewObject(), NewObject());
        (book.loop, book.textures, book.destroyObject) = (false, [null, null], holder);
        var tilted = NewObject().Add<EffectUpdateRotate>().Owner;
        string flame = SkillDefManager.GetDataByID(Fireball)!.m_skillres;
        var (standing, ahead) = (EffectManager.instance.Play<EffectGroup0>(flame)!, EffectManager.instance.Play<EffectGroup2>(flame)!);
        anchor.Position = new(3, 0, 0);
        standing.Action(anchor, isBound: false);
        ahead.Action(anchor, 2, isBound: false);
        anchor.Position = default;
        var trap = NewObject().Add<Trap>();
        trap.SetInfo(1, 0, 1, FireWallTrap);
        Wait(0.1);
        Assert.Equal((new Vector3(3, 0, 0), new Vector3(3, 0, 2)), (standing.Owner.WorldPosition, ahead.Owner.WorldPosition));
        Assert.NotEqual(Quaternion.Identity, tilted.Rotation);
        anchor.Destroy();
        Wait(0.3);
        Assert.False(book.IsAlive || holder.IsAlive || standing.Owner.Active || ahead.Owner.Active);
        Assert.NotNull(trap.Owner.Below<Particles>());

        var page = NewObject().Add<LearnFace>();
        var face = page.m_face = NewObject();
        page.Close();
        Assert.False(face.Active);
        page.Open();
        Assert.True(face.Active);

        int slot = SlotOf(Fireball / 100), id = Skills.AllShowSlot[slot];
        Skills.SetAllShowSlot(slot, -1);
        Skills.AutoSetSkill(id);
        Assert.Equal(id, Skills.AllShowSlot[slot]);
    }

    [Fact]
    public void Optional_operations_of_auto_fight_and_loot_do_their_work()
    {
        const int Field = 1002, FocusMonster = 2006;
        Enter(SampleRole.Taoist);
        Command($"map {Field}");
        Spawn(FocusMonster);
        FocusManager.instance.ChangeBtnState();
        Assert.True(FocusManager.instance.m_btnShow);
        FocusManager.instance.Check(Wastes);
        FocusManager.instance.ChangeBtnState();
        Assert.False(FocusManager.instance.m_btnShow);

        BarSkill Ready(int family) => new(SlotOf(family), Skills.GetSlotSkill(SlotOf(family))!.m_info) { IsReady = true };
        var now = new SkillSituation { Career = CommonEnum.Career_Type.Taoist, Skills = [Ready(1307), Ready(1303)], Distance = 1, Enemies = 1 };
        int NextSlot() => RoundRobinSkillChoice.instance.DisSkillDsIndex(now);
        Assert.Equal([SlotOf(1303), SlotOf(1307), SlotOf(1303)], [NextSlot(), NextSlot(), NextSlot()]);
        UIEventManager.instance.OnEvent(UIEventEnum.ControlKey_Stop, -1f, -1f);
        Assert.Equal(SlotOf(1303), NextSlot());

        Assert.True(AutoFight.IsCanMpUseSkill(SlotOf(1307)));
        Command("mana 0");
        Assert.False(AutoFight.IsCanMpUseSkill(SlotOf(1307)));
        var routes = AutoRealize.instance;
        Assert.True(routes.WalkTo(new(Field, Hero.At with { X = Hero.At.X + 1 })));
        routes.ResetInitData();
        Assert.True(routes is { IsAutoMove: false, Target: null });
        SkillSettingSaveFile.instance.CreateFile();
        Assert.True(File.Exists(SkillSettingSaveFile.cur_path));
        Assert.DoesNotContain(DropItem.SwitchColorIndex(-1), Enumerable.Range(0, 7).Select(DropItem.SwitchColorIndex));
        Helpers.PlayerInfo.curBuff = 0;
        Assert.True(DropItemManager.instance.IsPickDelay);

        int clicks = 0;
        var button = NewObject().Add<SkillSettingItem>();
        button.OnOpenSkillSetting();
        button.ModuleUpdate(() => clicks++);
        button.OnOpenSkillSetting();
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Parts_and_records_of_activities_do_their_work()
    {
        Enter(SampleRole.Mage);
        var (part, adjust, clicks) = (NewObject(), NewObject().Add<AdjustActivity>(), 0);
        adjust.Open(part, _ => clicks++);
        adjust.CloseOnClick();
        adjust.Close(part);
        Assert.Equal((1, false), (clicks, part.Active));

        var other = new OtherActivityDataBase(ActivityDefManager.GetDataByID(24)!);
        other.RewardStateChange(3, ActivityPrizeState_Type.Can);
        other.prize[0].ResetProp();
        Assert.Equal((1, 5, null), (other.prize[0].prizeIndex, other.prize[0].props.Count, other.GetLuaField("any")));

        var offer = new ExchangeData(new() { exchange_item_id = 80001 });
        Assert.Contains("转盘券", offer.exName, StringComparison.Ordinal);
        Assert.Null(offer.payDef);
    }

    [Fact]
    public void Operations_on_skills_and_the_hero_do_their_work()
    {
        EnterWastes(SampleRole.Warrior);
        SwitchOffRepeats();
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
        Assert.NotEqual(Dummy, MainCharacterSkills.GetOccupationSkillId(Dummy, form: 8));
        Assert.Equal(Dummy, MainCharacterSkills.GetOccupationSkillId(Dummy, form: 9));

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
