namespace Willowgate.Gallery;

static class AutoFightScenes
{
    [Scene("settings-auto-skills")]
    static void Skills(Driver game) => OpenPage(game, SampleRole.Taoist, "挂机");

    [Scene("settings-auto-skills-empty")]
    static void NoSkills(Driver game)
    {
        OpenPage(game, SampleRole.New, "挂机");
        MainCharacterSkills.instance.SetAllShowSlot(1, -1);
    }

    [Scene("settings-battle-empty")]
    static void NoAutomaticSkills(Driver game) => OpenPage(game, SampleRole.New, "战斗");

    [Scene("settings-pickup")]
    static void Pickup(Driver game)
    {
        OpenPage(game, SampleRole.Warrior, "拾取");
        game.Press("UISetting/白绿装备/selected");
        game.Press("UISetting/金红装备/slectedRedName");
    }

    [Scene("settings-pickup-items")]
    static void PickupItems(Driver game)
    {
        Pickup(game);
        game.Press("UISetting/金红装备/openTypeBtn");
    }

    static void OpenPage(Driver game, SampleRole role, string tab)
    {
        game.Enter(role);
        game.Open<UISetting>();
        game.Press($"UISetting/{tab}");
    }
}
