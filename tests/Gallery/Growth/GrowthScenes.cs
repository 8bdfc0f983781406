using Willowgate.PracticeServer;
using Page = Willowgate.CharacterDetailPanelType;

namespace Willowgate.Gallery;

static class GrowthScenes
{
    [Scene("growth-sixiang")]
    static void Sixiang(Driver game) => ShowPage(game, SampleRole.Warrior, Page.sixiang);

    [Scene("growth-sixiang-tip")]
    static void SixiangTip(Driver game) => ShowPage(game, SampleRole.Warrior, Page.sixiang, "line_2");

    [Scene("growth-blessing")]
    static void Blessing(Driver game) => ShowPage(game, SampleRole.Warrior, Page.godBlessing);

    [Scene("growth-titles")]
    static void Titles(Driver game) => ShowPage(game, SampleRole.Warrior, Page.titlePanel);

    [Scene("growth-looks")]
    static void Looks(Driver game) => ShowPage(game, SampleRole.Warrior, Page.fashionPanel);

    [Scene("growth-looks-weapon")]
    static void LooksWeapon(Driver game) => ShowPage(game, SampleRole.Warrior, Page.fashionPanel, "兵器");

    [Scene("growth-looks-suit")]
    static void LooksSuit(Driver game) => ShowPage(game, SampleRole.Warrior, Page.fashionPanel, "套装", "玄夜统领");

    [Scene("growth-rebirth")]
    static void Rebirth(Driver game) => ShowPage(game, SampleRole.Warrior, Page.reincation);

    [Scene("growth-rebirth-new")]
    static void RebirthNew(Driver game) => ShowPage(game, SampleRole.New, Page.reincation);

    [Scene("growth-devils")]
    static void Devils(Driver game) => ShowPage(game, SampleRole.Warrior, Page.evoil);

    [Scene("growth-inner-power")]
    static void InnerPower(Driver game) => ShowPage(game, SampleRole.Warrior, Page.neigong);

    [Scene("growth-inner-power-top")]
    static void InnerPowerTop(Driver game)
    {
        ShowPage(game, SampleRole.Warrior, Page.neigong);
        game.Command("grow 26 10");
    }

    [Scene("growth-ring")]
    static void Ring(Driver game) => ShowPage(game, SampleRole.Warrior, Page.baoji);

    [Scene("growth-ring-top")]
    static void RingTop(Driver game) => ShowPage(game, SampleRole.Warrior, Page.hongmo);

    [Scene("growth-ring-item")]
    static void RingItem(Driver game) => ShowPage(game, SampleRole.Warrior, Page.mabi);

    [Scene("growth-souls")]
    static void Souls(Driver game) => ShowPage(game, SampleRole.Warrior, Page.binghun);

    [Scene("growth-souls-tip")]
    static void SoulsTip(Driver game) => ShowPage(game, SampleRole.Warrior, Page.binghun, "line_1");

    [Scene("growth-zijue")]
    static void Zijue(Driver game) => ShowPage(game, SampleRole.Warrior, Page.zijue);

    [Scene("growth-zijue-new")]
    static void ZijueNew(Driver game) => ShowPage(game, SampleRole.New, Page.zijue);

    [Scene("growth-rank")]
    static void Rank(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIJob");

    [Scene("growth-rank-new")]
    static void RankNew(Driver game) => ShowWindow(game, SampleRole.New, "UIJob");

    [Scene("growth-sixiang-window")]
    static void SixiangWindow(Driver game) => ShowWindow(game, SampleRole.Warrior, "UISiXiang", "白虎");

    [Scene("growth-zijue-window")]
    static void ZijueWindow(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIZijue", "下字诀");

    [Scene("growth-soul-stage")]
    static void SoulStage(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIBinghun");

    [Scene("growth-soul-level")]
    static void SoulLevel(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIBinghun", "pageTabs/tab_2", "血盾");

    [Scene("growth-soul-star")]
    static void SoulStar(Driver game)
    {
        ShowWindow(game, SampleRole.Warrior, "UIBinghun", "pageTabs/tab_3");
        game.Command("grow 37 7");
    }

    [Scene("growth-soul-refine")]
    static void SoulRefine(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIBinghun", "pageTabs/tab_4", "action", "changeBtn", "action", "limits");

    [Scene("growth-devil-training")]
    static void DevilTraining(Driver game) => ShowWindow(game, SampleRole.Warrior, "UINewDevil");

    [Scene("growth-devil-target")]
    static void DevilTarget(Driver game) => ShowWindow(game, SampleRole.Warrior, "UINewDevil", "devil_1/auto");

    [Scene("growth-devil-milestones")]
    static void DevilMilestones(Driver game) => ShowWindow(game, SampleRole.Warrior, "UINewDevil", "加成");

    [Scene("growth-devil-title")]
    static void DevilTitle(Driver game) => ShowWindow(game, SampleRole.Warrior, "UINewDevil", "sideTabs/tab_3");

    [Scene("growth-wings")]
    static void Wings(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIWing 1");

    [Scene("growth-wings-last")]
    static void WingsLast(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIWing 1", "right", "right");

    [Scene("growth-wings-new")]
    static void WingsNew(Driver game) => ShowWindow(game, SampleRole.New, "UIWing 1");

    [Scene("growth-mount")]
    static void Mount(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIWing 2");

    [Scene("growth-mount-last")]
    static void MountLast(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIWing 2", "right", "right");

    [Scene("growth-rage")]
    static void Rage(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIKuangbao");

    [Scene("growth-exchange")]
    static void Exchange(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIQieGe");

    [Scene("growth-donation")]
    static void Donation(Driver game) => ShowWindow(game, SampleRole.Warrior, "UICastleDonate");

    [Scene("growth-level-break")]
    static void LevelBreak(Driver game) => ShowWindow(game, SampleRole.Warrior, "UILevelBreak");

    [Scene("growth-services")]
    static void Services(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIAllService");

    [Scene("growth-services-career")]
    static void ServicesCareer(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIAllService 2");

    [Scene("growth-services-confirm")]
    static void ServicesConfirm(Driver game) => ShowWindow(game, SampleRole.Warrior, "UIAllService 1", "woman");

    [Scene("growth-other-rebirth")]
    static void OtherRebirth(Driver game) => ShowOther(game, Page.reincation);

    [Scene("growth-other-looks")]
    static void OtherLooks(Driver game) => ShowOther(game, Page.fashionPanel);

    [Scene("growth-other-titles")]
    static void OtherTitles(Driver game) => ShowOther(game, Page.titlePanel);

    [Scene("growth-other-devils")]
    static void OtherDevils(Driver game) => ShowOther(game, Page.evoil);

    [Scene("growth-holy-pets")]
    static void HolyPets(Driver game) => ShowPage(game, SampleRole.Warrior, Page.shengchong);

    [Scene("growth-holy-pets-new")]
    static void HolyPetsNew(Driver game) => ShowPage(game, SampleRole.New, Page.shengchong, "碧玉麒麟");

    [Scene("growth-inner-power-equipment")]
    static void InnerPowerEquipment(Driver game) => ShowPage(game, SampleRole.Warrior, Page.neigong, "内功装备");

    [Scene("growth-success")]
    static void Success(Driver game) => ShowPage(game, SampleRole.Warrior, Page.neigong, "action");

    [Scene("growth-world")]
    static void World(Driver game)
    {
        game.Enter(SampleRole.Taoist);
        game.Command("pet 40001");
        Willowgate.HolyPets.Summon(40021);
        QieGe.SendNpcOptMsg(NpcOperation.Ride, "1013");
        game.Wait(2.5);
    }

    [Scene("growth-title-gained")]
    static void TitleGained(Driver game)
    {
        game.Enter();
        game.Command("title 4");
    }

    [Scene("growth-line")]
    static void Line(Driver game)
    {
        game.Enter();
        var window = game.Open<UIJob>().Owner.Below<Job>()!.Owner;
        foreach (string part in (string[])["stage", "body"])
            window.Child(part)!.Active = false;
        var page = Assets.Load<Template>("Growth/LinePage")!.Clone(window);
        page.SetLayer(window.Layer);
        page.Get<NpcFuncUpLevCommon>()!.SetFunctionId(28);
    }

    static void ShowPage(Driver game, SampleRole role, Page page, params string[] presses) =>
        ShowWindow(game, role, $"UICharacter {UICharacter.TabOf(page)};{page}", presses);

    /// <summary>`window` is a name, and after a space a command.</summary>
    static void ShowWindow(Driver game, SampleRole role, string window, params string[] presses)
    {
        string[] words = window.Split(' ');
        game.Enter(role);
        game.Command("task none");
        game.Open(words[0]);
        if (words.Length > 1)
            UIManager.instance.OpenUI(words[0])!.SetCommand(words[1]);
        game.Wait(0.3);
        foreach (string path in presses)
            game.Press($"{words[0]}/{path}");
    }

    static void ShowOther(Driver game, Page page)
    {
        ShowPage(game, SampleRole.Warrior, page);
        var other = game.Server.Neighbours[4];
        UICharacter.LookPlayerInfo = game.OnServer(_ => other.Of<GrowthState>().Describe(new gs2c_rank_look { name = other.Name, career = other.Career }));
        game.Wait(0.5);
    }
}
