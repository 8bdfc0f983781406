using System.Numerics;

namespace Willowgate.Tests.World;

public sealed class LookTests : InWorld
{
    static (PlayerBase Unit, CharacterMeshController Figure) Dressed(long id = 2)
    {
        LocallySaveFile.instance.GetAcc("looks");
        var unit = PlayerManager.instance.Create(id, Player(id, 10, 10))!;
        Run(0.2);
        return (unit, unit.MeshController!);
    }

    static Material SkinOf(CharacterMeshController figure) => figure.Owner.Child("body")!.Get<MeshRenderer>()!.Shared[0];

    /// What happens, in order: "faint", "outline", "plain" from outside; a condition begins or ends.
    [Theory]
    [InlineData("faint +stone", Look.SeeThrough, true)]
    [InlineData("+stone faint -stone", Look.SeeThrough, false)]
    [InlineData("faint +stone plain", Look.Lit, true)]
    [InlineData("outline +stone plain -stone", Look.Lit, false)]
    [InlineData("+lucency faint plain", Look.SeeThrough, false)]
    [InlineData("+lucency outline -lucency plain", Look.Lit, false)]
    public void A_skin_follows_from_all_that_is_true_of_a_figure(string story, Look look, bool isStone)
    {
        var (unit, figure) = Dressed();
        var own = SkinOf(figure);
        long bits = 0;
        foreach (string step in story.Split(' '))
        {
            if (step[0] is '+' or '-')
                unit.SwitchState(bits ^= step[1..] == "stone" ? GameDefaultSet.PARALYSIS_STATE : GameDefaultSet.Lucency_STATE);
            else
                figure.SwitchMaterial(step != "plain", again: false, step == "faint" ? 1 : 2);
        }
        Assert.Equal((look, isStone), (SkinOf(figure).Look, SkinOf(figure).Texture is null));
        if (look == Look.Lit && !isStone)
            Assert.Same(own, SkinOf(figure));
    }

    [Theory]
    [InlineData(7, 9, false, false)]
    [InlineData(8, 9, true, false)]
    [InlineData(7, 10, false, true)]
    public void A_strong_weapon_glows_and_a_precious_one_is_painted_anew(int strong, int stars, bool glows, bool isPrecious)
    {
        var (_, figure) = Dressed();
        figure.SetWeapon("sabre", 0, 0);
        figure.SetWeapon("sabre", strong, stars);
        var weapon = figure.Owner.Below<Weapon>()!.resObj!;
        Assert.Equal((glows, isPrecious), (weapon.Child("glow")!.Active, weapon.Get<MeshRenderer>()!.Shared[0].Name.EndsWith("01", StringComparison.Ordinal)));

        LocallySaveFile.instance.ShieldingEffect = true;
        Assert.False(weapon.Child("glow")!.Active);
        LocallySaveFile.instance.ShieldingEffect = false;
        Assert.Equal(glows, weapon.Child("glow")!.Active);
    }

    [Fact]
    public void What_the_settings_hide_goes_at_once_and_comes_back_as_it_was()
    {
        var (_, figure) = Dressed();
        figure.SetWing("heron", true);
        var wings = figure.Owner.Below<Wing>()!.resObj!;
        var scale = figure.Owner.Scale;
        var body = figure.Owner.Child("body")!.Get<MeshRenderer>()!;

        (LocallySaveFile.instance.SeeWings, LocallySaveFile.instance.ShieldingPlayer) = (false, true);
        Assert.Equal((false, false), (wings.Active, body.Enabled));
        (LocallySaveFile.instance.SeeWings, LocallySaveFile.instance.ShieldingPlayer) = (true, false);
        Assert.Equal((true, true, scale), (wings.Active, body.Enabled, figure.Owner.Scale));
    }

    [Fact]
    public void A_hundred_changes_of_dress_leave_nothing_behind()
    {
        var (unit, _) = Dressed();
        int afterTwo = 0;
        var skins = new HashSet<Material>();
        for (int i = 0; i < 100; i++)
        {
            unit.SetClothes(i % 2 == 0 ? "mage_man_1" : "warrior_man_1", null, 1, 0);
            unit.MeshController!.SetWeapon(i % 2 == 0 ? "staff" : "sabre", 8, i % 2 * 12);
            unit.MeshController.SetMount(i % 2 == 0 ? "horse" : "");
            unit.MeshController.SwitchMaterial(on: true, again: false, 1);
            skins.Add(SkinOf(unit.MeshController));
            Run(0.02);
            if (i == 1)
                afterTwo = ObjectsBelow(unit.Owner);
        }
        Assert.Equal((afterTwo, 2), (ObjectsBelow(unit.Owner), skins.Count));
    }

    static int ObjectsBelow(SceneObject owner)
    {
        var all = new List<Component>();
        owner.AllBelow(all);
        return all.Count;
    }
}
