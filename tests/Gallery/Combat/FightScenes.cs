namespace Willowgate.Gallery;

/// <summary>The bar, the book and the dialog of death, in the running game.</summary>
static class FightScenes
{
    static void EnterWastes(Driver game, SampleRole role)
    {
        game.Enter(role);
        LocallySaveFile.instance.ShowAutoBeatBack = false;
        game.Command("map 30001");
        game.Until(() => GameGlobalData.instance.mapData.m_mapID == 30001 && !SceneHelper.bIsChangeScene);
    }

    /// <summary>In the middle of a critical blow, with buffs and a slot that cools down.</summary>
    [Scene("fight")]
    static void Fight(Driver game)
    {
        EnterWastes(game, SampleRole.Warrior);
        Array.ForEach(["buff 30121", "buff 30124", "buff 12011", "place 50 20"], game.Command);
        game.Press("SkillBar/slot5");
        game.Wait(0.5);
        game.Command("spawn 30007");
        game.Command("place 49 20");
        // The server's own blow would be critical only by chance.
        game.Command("lag 5000");
        game.Wait(0.2);
        game.PressDown("SkillBar/attack");
        game.Until(() => Driver.Hero.Pose.Kind == PoseKind.Cast);
        game.Flush();
        var cast = game.Sent<c2gs_use_skill>()[^1];
        var blow = new role_effect_info { effect_type = (int)Tables.Effect_Type.Boom_Hit, data = 668 };
        game.Push(new gs2c_skill_effect
        {
            casterid = Driver.Hero.m_info.m_ID, skillid = cast.skill_id, time = cast.time,
            effectList = { new skill_effect { targetid = GameGlobalData.instance.seleteCharacter!.m_info.m_ID, effects = { blow } } },
        });
        game.Wait(0.19);
    }

    /// <summary>A ground skill waits for its place, and a buff is held.</summary>
    [Scene("fight-aim")]
    static void Aim(Driver game)
    {
        EnterWastes(game, SampleRole.Mage);
        game.Press("SkillBar/slot3");
        game.Press("SkillBar/slot4");
        game.PressDown("Buffs/main/buff");
        game.Wait(0.3);
    }

    /// <summary>The wheel, the marked cells, and the list of players.</summary>
    [Scene("fight-wheel")]
    static void Wheel(Driver game)
    {
        EnterWastes(game, SampleRole.Taoist);
        Array.ForEach(["prop 15 4", "partner", "mana 20"], game.Command);
        var skills = MainCharacterSkills.instance;
        for (int slot = 1; slot <= MainCharacterSkills.ButtonCount; slot++)
            skills.SetRotateSlot(slot, skills.AllShowSlot[slot]);
        Assets.Load<Template>("Hud/SkillWheel")!.Clone(UIRootInstrance.instance[UIAnchorEnum.Bottom]).Position = new(530, 670, 0);
        Driver.Hero.Owner.Add<SkillMapReleaseGrid>().OnOpenScopeGrid(Driver.Hero.At);
        game.Drag("SkillWheel/slot2", 60, -60);
        game.Press("SkillBar/changePlayerBtn");
        game.Press("target(Button)");
        game.Wait(0.3);
    }

    [Scene("fight-death")]
    static void Death(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Command("task none");
        game.Command("die");
        game.Wait(1);
    }

    [Scene("skill-book")]
    static void Book(Driver game)
    {
        game.Enter(SampleRole.Taoist);
        game.Open<UISkill>();
        game.Press("UISkill/allShowKuang_3/icon");
    }

    [Scene("skill-book-empty")]
    static void EmptyBook(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Command("task none");
        game.Open<UISkill>();
        game.Press("UISkill/被动");
    }
}
