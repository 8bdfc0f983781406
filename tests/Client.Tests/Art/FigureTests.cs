using System.Text;
using System.Xml.Linq;
using Willowgate.ContentBuilder;
using Willowgate.ContentBuilder.Art;
using Willowgate.ContentBuilder.Art.Figures;
using Willowgate.ContentBuilder.Art.Props;
using Clip = Willowgate.ContentBuilder.Art.Figures.Clip;
using FigurePose = Willowgate.ContentBuilder.Art.Figures.Pose;
using Skeleton = Willowgate.ContentBuilder.Art.Figures.Skeleton;

namespace Willowgate.Tests.Art;

public sealed class FigureTests : IDisposable
{
    static readonly string s_art = Path.Combine(Repository.Folder, "content", "art");

    readonly string _folder = Directory.CreateTempSubdirectory("willowgate").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    static Colours Colours() => new(Path.Combine(s_art, "figures", "colours.txt"), Tokens.Read(Path.Combine(s_art, "tokens.txt")));

    static IEnumerable<Recipe> Texts(string kind) => Directory.GetFiles(Path.Combine(s_art, "figures", kind), "*.txt").Select(file => new Recipe(file));

    [Fact]
    public void No_figure_exceeds_the_triangle_budget()
    {
        var colours = Colours();
        Assert.All(Texts("people"), text => Assert.InRange(People.Make(text, colours, FigureStep.World).Mesh.Triangles, 500, 6500));
        Assert.All([.. Texts("beasts"), .. Texts("mounts")], text =>
            Assert.InRange(Beasts.Make(text, colours, FigureStep.World).Figure.Mesh.Triangles, 500, 3000));
        Assert.All(Texts("weapons"), text => Assert.InRange(Weapons.Make(text, colours, FigureStep.Small).Triangles, 100, 500));
    }

    /// <summary>Every figure that moves on the maps, with its speed from the tables, in model units per second.</summary>
    static IEnumerable<(string Figure, string State, float Pace)> Movers()
    {
        float person = float.Parse(Rows("PlayerPropertyDef").First()["m_speed"]) / 100;
        foreach (var mount in Rows("ChibangDef").Where(row => row["m_type"] == "2").Append(new() { ["m_meshName"] = "warrior_man_1", ["m_speed"] = "0" }))
        {
            float pace = person * (1 + float.Parse(mount["m_speed"]) / 100);
            yield return (mount["m_meshName"], "run", pace);
            yield return (mount["m_meshName"], "walk", pace / 2);
        }
        foreach (var monster in Rows("MonsterPropertyDef").Where(row => row["m_patrol_radius"] != "0"))
            yield return (monster["m_body_id"], "run", float.Parse(monster["m_speed"]) / 100 / float.Parse(monster["m_scale"]));
    }

    static IEnumerable<Dictionary<string, string>> Rows(string table)
    {
        var source = ContentBuilder.Tables.TablesStep.ReadOne(Path.Combine(s_art, "..", "tables"), table);
        var columns = source.Schema.Columns.Select(column => column.Name);
        return source.Rows.Select(row => columns.Zip(row.Select(cell => cell.Text == "" ? "0" : cell.Text)).ToDictionary());
    }

    [Fact]
    public void Feet_that_touch_the_ground_do_not_slide() => Assert.All(Movers(), static mover =>
    {
        const int Moments = 96;
        const float Touches = .006f, Slides = .35f;
        var (skeleton, clip, speed, feet, sole) = Gait(mover.Figure, mover.State);
        float moment = clip.Seconds / speed / Moments, stood = 0;
        foreach (var (joint, point) in feet)
            for (int i = 0; i < Moments; i++)
            {
                var (now, next) = (Sole(i), Sole(i + 1));
                Assert.True(now.Y > -.002f, $"{joint} sinks into the ground by {-now.Y}");
                if (now.Y > Touches || next.Y > Touches)
                    continue;
                stood += moment;
                Assert.InRange((next.Z - now.Z) / moment, -mover.Pace - Slides, -mover.Pace + Slides);

                Vector3 Sole(int at)
                {
                    var pose = new FigurePose(skeleton);
                    clip.Shape(pose, at % Moments / (float)Moments);
                    return Vector3.Transform(point, pose.Worlds()[skeleton[joint]]) - new Vector3(0, sole, 0);
                }
            }
        Assert.True(stood > .2f * clip.Seconds / speed, "all feet are always in the air");
    });

    /// <summary>A gait: its clip, playback speed, and the points that touch the ground or hover at that height.</summary>
    static (Skeleton Skeleton, Clip Clip, float Speed, (string Joint, Vector3 Point)[] Feet, float Sole) Gait(string figure, string state)
    {
        if (Texts("people").FirstOrDefault(text => text.Name == figure) is not { } person)
        {
            var beast = Beast.Read(Texts("beasts").Concat(Texts("mounts")).First(text => text.Name == figure));
            return (beast.Skeleton(), BeastClips.For(beast).First(clip => clip.Name == state), 1,
                [.. ((string[])["foreLowL", "foreLowR", "hindLowL", "hindLowR"]).Select(leg => (leg, beast.Foot(leg.StartsWith('f'))))], Beast.Sole);
        }
        var clips = PersonClips.For(People.GripOf(person));
        var played = XElement.Parse(Encoding.UTF8.GetString(Animators.ForPeople("clips", clips, person.Number("speed", PersonClips.RunSpeed))))
            .Elements("state").First(one => (string?)one.Attribute("name") == state);
        return (Skeleton.Person, clips.First(clip => clip.Name == (string?)played.Attribute("clip")), (float?)played.Attribute("speed") ?? 1,
            [.. from foot in (string[])["footL", "footR"] from end in (float[])[-.04f, .11f] select (foot, new Vector3(0, -.052f, end))], .008f);
    }

    /// <summary>A ten-line recipe gives a figure that the game can show, with every pose that the game uses.</summary>
    [Fact]
    public void A_new_recipe_gives_a_person_with_all_animations()
    {
        Write("art/figures/people/monk.txt", "build man\nwears robe short straw\nright cane\nmain #A06A3C\ntrim gold\n");
        foreach (string list in (string[])["art/tokens.txt", "art/figures/colours.txt", "art/props/colours.txt"])
            Write(list, File.ReadAllText(Path.Combine(s_art, "..", list)));
        string built = Path.Combine(_folder, "built"), again = Path.Combine(_folder, "again");
        foreach (string target in (string[])[built, again])
            Assert.Equal(0, FigureStep.Make(new Build(_folder, target), Path.Combine(_folder, "art", "tokens.txt")));
        Assert.All(Directory.GetFiles(Path.Combine(built, "models"), "*", SearchOption.AllDirectories),
            file => Assert.Equal(File.ReadAllBytes(file), File.ReadAllBytes(file.Replace(built, again))));

        // Until it has an alias, no table can name it.
        Assert.False(new ContentBuilder.Tables.Assets(built).Has("model", "monk"));

        Write("built/templates/Shared/Person.xml", File.ReadAllText(Path.Combine(s_art, "..", "templates", "Shared", "Person.xml")));
        App.Start(new() { Headless = true, ContentFolder = built, DataFolder = _folder, Assemblies = [typeof(Listener).Assembly] });
        try
        {
            var monk = Assets.Load<Template>("people/monk")!.Clone();
            Obeys(monk.Get<Animator>()!, monk.Add<Listener>().Heard);
        }
        finally
        {
            App.Reset();
            App.Start(new() { Headless = true });       // other tests read the usual content
        }
    }

    [Theory]
    [InlineData("shape forge\nheight 3", "oven.txt: 'height' means nothing here")]
    [InlineData("shape forge\nsize 1,2", "oven.txt: The input string '1,2' was not in a correct format.")]
    [InlineData("shape forge\nflame amber 30%", "oven.txt: 'flame amber 30%' is incomplete")]
    [InlineData("like kiln", "kiln.txt'.")]
    [InlineData("like oven", "oven.txt: 'like oven' leads back to oven")]
    public void A_fault_in_a_prop_is_reported_with_its_name(string text, string fault)
    {
        Write("props/things/oven.txt", text);
        Write("props/colours.txt", File.ReadAllText(Path.Combine(s_art, "props", "colours.txt")));
        var props = new PropLibrary(Path.Combine(_folder, "props"), Path.Combine(s_art, "tokens.txt"), scale: 100);
        Assert.EndsWith(fault, Assert.Throws<FormatException>(() => props.Shape("oven", 0)).Message);
    }

    [Theory]
    [InlineData("brass metal")]
    [InlineData("brass shiny #EEBB52")]
    [InlineData("brass metal golden")]
    public void A_fault_in_a_list_of_colours_is_reported_with_its_line(string line)
    {
        Write("colours.txt", "gold metal #EEBB52\n" + line);
        string list = Path.Combine(_folder, "colours.txt");
        Assert.StartsWith(list + "(2): ", Assert.Throws<FormatException>(() => new Colours(list, new())).Message);
    }

    /// <summary>The part removed from an animator, and the builder's error message.</summary>
    [Theory]
    [InlineData("state", "name", "grow", "\"grow\"")]
    [InlineData("rule", "to", "ride.cast", "\"cast in the saddle\"")]
    [InlineData("event", "text", "SkillCast", "\"SkillCast\"")]
    public void A_figure_that_lacks_an_animation_fails_the_build(string element, string attribute, string value, string named)
    {
        var animator = XElement.Parse(Encoding.UTF8.GetString(Animators.ForPeople("clips", PersonClips.For(Grip.Blade))));
        PoseCheck.Run("people", "monk", animator);
        animator.Descendants(element).Where(one => (string?)one.Attribute(attribute) == value).Remove();
        string told = Assert.Throws<FormatException>(() => PoseCheck.Run("people", "monk", animator)).Message;
        Assert.StartsWith("people/monk", told);
        Assert.Contains(named, told);
    }

    void Write(string path, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(_folder, path))!);
        File.WriteAllText(Path.Combine(_folder, path), text);
    }

    sealed class Listener : Component, IClipEvents
    {
        public readonly List<string> Heard = [];
        public void OnClipEvent(string call, string text) => Heard.Add(call == "OnEvent" ? text : call);
    }

    /// <summary>Flags, numbers and amounts that a pose sets while it clears all others, the state they lead to, and the events raised there.</summary>
    static readonly (string Pose, string State, string Heard)[] s_poses =
    [
        ("move:50", "walk", "Sound Sound"), ("move:100", "run", "Sound Sound"), ("idle", "idle", ""),
        ("skill skillType=1", "cast1", "SkillCast Hit EnterFightIdle"), ("skill skillType=2", "cast2", "SkillCast Hit EnterFightIdle"),
        ("skill skillType=3", "cast3", "SkillCast Hit EnterFightIdle"), ("skill skillType=4", "cast4", "SkillCast Hit EnterFightIdle"),
        ("skill skillType=-1", "ride.cast", "SkillCast Hit EnterFightIdle"),
        ("hit", "hit", "HitOver"), ("grow", "grow", ""), ("dead", "dead", "DeadOver"), ("shangma", "shangma", "OnMountOver"),
        ("zuo_qi_idle", "ride", ""), ("zuo_qi_walk", "ride.walk", ""), ("zuo_qi_run", "ride.run", ""), ("uiidle", "uiidle", ""),
        ("intimate_state_open intimate=1", "gesture1", ""), ("intimate_state_open intimate=4", "gesture4", "HugAnimPlay"),
        ("intimate_state_open intimate=5", "gesture5", "PrincessHugAnimPlay"), ("intimate_state_open intimate=6", "gesture6", "KissAnimPlay"),
        ("intimate_state_open_two intimateType:1", "hug", ""), ("intimate_state_open_two intimateType:3", "kiss", ""),
    ];

    static void Obeys(Animator animator, List<string> heard)
    {
        foreach (var (pose, state, events) in s_poses)
        {
            foreach (string word in s_poses.SelectMany(row => row.Pose.Split(' ')))
                Set(animator, word, false);
            foreach (string word in pose.Split(' '))
                Set(animator, word, true);
            App.Step();
            Assert.Equal((pose, state), (pose, animator.State));
            heard.Clear();
            for (double passed = 0; passed < animator.StateLength - .001; passed += 1 / 60.0)
            {
                App.Step();
                Assert.Equal((pose, state), (pose, animator.State));
            }
            Assert.Equal((pose, events), (pose, string.Join(' ', heard)));
        }
        foreach (string state in (string[])["ZS01_FightIdle", "qima_fight_idle", "dead", "uiidle"])
        {
            animator.Play(state);
            Assert.Equal(state, animator.State);
        }
    }

    static void Set(Animator animator, string word, bool on)
    {
        if (word.Split('=') is [var number, var value])
            animator.Set(number, on ? int.Parse(value) : 0);
        else if (word.Split(':') is [var amount, var much])
            animator.Set(amount, on ? float.Parse(much) : 0f);
        else
            animator.Set(word, on);
    }
}
