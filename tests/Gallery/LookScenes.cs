/*
 * Shows figures in the world, or as windows draw them, with differing clips, gear, surfaces and
 * states. The world scenes of gear and surfaces work alike: they call UnitScenes.Begin, put a
 * numbered player in each place of a grid, leave its look to a Delay and write a name at the same
 * cell. The window scene instead gives a PlayerModel its whole equipment at once. Tables hold the
 * cases, so a new row gives a new figure.
 */
namespace Willowgate.Gallery;

/// <summary>What figures wear, and their surfaces.</summary>
static class LookScenes
{
    /// <summary>Every pose, with the events of its clip as they come.</summary>
    [Scene("figure-poses", World = true, Seconds = 2.5f)]
    static void Poses(SceneObject stage) => UnitScenes.ShowPoses(stage, static (unit, words) =>
    {
        (words.Size, words.Pivot) = (17, Pivot.Bottom);
        unit.MeshController!.AddEventListener(heard =>
        {
            // An event that comes again adds no second line. The test looks through the whole
            // text, so a name contained in one already listed adds none either.
            if (!words.Text.Contains(heard, StringComparison.Ordinal))
                words.Text += $"\n{heard}";
        });
    });

    /// <summary>
    /// The first three rows differ in one value at a time: 7 to 8 in strength, then 9 to 10 in
    /// stars.
    /// </summary>
    static readonly (string Weapon, int Strong, int Stars, int Wing, int Mount)[] s_parts =
    [
        ("sabre", 7, 9, 0, 0), ("sabre", 8, 9, 0, 0), ("sabre", 7, 10, 0, 0), ("staff", 7, 0, 0, 0), ("moon_staff", 8, 10, 0, 0),
        ("whisk", 8, 0, 101, 0), ("sword", 9, 12, 102, 0), ("broadsword", 8, 0, 0, 201), ("fan", 0, 0, 101, 201),
    ];

    /// <summary>Weapons just below and above the thresholds for the glow and for the second material; wings; mounts.</summary>
    [Scene("figure-parts", World = true, Seconds = 1.5f)]
    static void Parts(SceneObject stage)
    {
        UnitScenes.Begin();
        for (int i = 0; i < s_parts.Length; i++)
        {
            var (weapon, strong, stars, wing, mount) = s_parts[i];
            // Five to a row, centred on x: i = 7 gives x = 2 * 5 - 10 = 0 and z = 1 * 9 - 4 = 5.
            int x = i % 5 * 5 - 10, z = i / 5 * 9 - 4;
            var unit = UnitScenes.Player(stage, i + 1, x, z, i % 3 + 1, i % 2, mount, wing);
            // The weapon follows 0.3 seconds after the player. The variables belong to this pass
            // of the loop, so each delayed call keeps its own row.
            stage.GetOrAdd<Delay>().Do(0.3f, () => unit.MeshController?.SetWeapon(weapon, strong, stars));
            Put.Name(stage, $"{weapon} +{strong} ★{stars}", x, z);
        }
    }

    static readonly (string Name, long Bits)[] s_conditions = [("", 0), ("中毒", GameDefaultSet.greenPosion), ("石化", GameDefaultSet.PARALYSIS_STATE)];

    /// <summary>Each surface as it is, poisoned and petrified.</summary>
    [Scene("figure-surfaces", World = true, Seconds = 1.5f)]
    static void Surfaces(SceneObject stage)
    {
        UnitScenes.Begin();
        // Three surfaces by three conditions: i = 5 is surface 1 with condition 2, petrified.
        for (int i = 0; i < 9; i++)
        {
            var surface = (Surface)(i / 3);
            var (name, bits) = s_conditions[i % 3];
            int x = i % 5 * 5 - 10, z = i / 5 * 9 - 4;
            // Only the last two, 7 and 8, get a mount, so the third surface is also seen on
            // riders, poisoned and petrified.
            var unit = UnitScenes.Player(stage, i + 1, x, z, i % 3 + 1, i % 2, mount: i > 6 ? 1000 : 0);
            stage.GetOrAdd<Delay>().Do(0.3f, () =>
            {
                unit.SwitchState(bits);
                unit.MeshController?.SwitchMaterial(surface != Surface.Own, again: false, (int)surface);
            });
            Put.Name(stage, $"{surface} {name}", x, z);
        }
    }

    static readonly (int Sex, int Clothes, int Weapon, int Strong, int Wing)[] s_dresses =
        [(1, 0, 0, 0, 0), (0, 0, 0, 0, 0), (1, 10111, 10212, 8, 0), (0, 10122, 10222, 0, 101), (1, 10132, 10232, 7, 102), (0, 10112, 10213, 9, 0)];

    /// <summary>Figures as windows show them: bare bodies of both sexes, then dressed ones.</summary>
    [Scene("figure-window", Seconds = 1)]
    static void Windows(SceneObject stage)
    {
        for (int i = 0; i < s_dresses.Length; i++)
        {
            var (sex, clothes, weapon, strong, wing) = s_dresses[i];
            // Six places 310 apart, from -775 to 775, lie evenly about the middle.
            var place = new SceneObject("place", stage) { Position = new(i * 310 - 775, -230, -300), Angles = new(0, 180, 0), Scale = new(160) };
            new SceneObject("figure", place).Add<PlayerModel>().SetEquipment(sex, clothes, weapon, strong, wing, 0);
        }
    }
}
