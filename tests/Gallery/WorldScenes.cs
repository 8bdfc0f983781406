/*
 * Places figures, signs, ground marks and particle emitters in the world, mostly through Put, and
 * frames them by setting the size of the main camera. The scenes are independent of each other,
 * but they change statics such as Camera.Main and Screen.Drawn. Most of them walk through a table
 * of tuples and derive the position from the index, so the order of the entries decides who stands
 * where. The signs scene adds a second camera, and the last scene moves its figure with a
 * component of its own.
 */
using SkiaSharp;

namespace Willowgate.Gallery;

/// <summary>Figures, ground marks and particles in the world.</summary>
static class WorldScenes
{
    /// <summary>Expected: TOP reads upright, heads above feet, x3 to the right, z3 below, signs upright and not mirrored.</summary>
    [Scene("axes", World = true)]
    static void Axes(SceneObject stage)
    {
        Camera.Main!.Size = 2.3f;
        // Skia measures from the top left corner with y downwards, so a baseline at 104 puts the
        // word near the upper edge of the picture. That makes a flipped or turned tile easy to
        // notice.
        var tile = Put.Picture(512, 512, static canvas =>
        {
            using var paint = new SKPaint { Color = new(0xffe9d6ad), IsAntialias = true };
            using var font = new SKFont(SKTypeface.Default, 84) { Embolden = true };
            canvas.DrawRoundRect(4, 4, 504, 504, 26, 26, paint);
            paint.Color = new(0xffc9a978);
            paint.IsStroke = true;
            paint.StrokeWidth = 5;
            canvas.DrawRoundRect(14, 14, 484, 484, 20, 20, paint);
            // The same paint draws the filled tile, the border and the word. Without this reset
            // the letters would be drawn as outlines 5 wide.
            paint.IsStroke = false;
            paint.Color = new(0xff8d6f5a);
            canvas.DrawText("TOP", 256, 104, SKTextAlign.Center, font, paint);
        });
        Put.Mark(stage, tile, 0, -1.5f, 4.2f, 5.6f);
        Put.Figure(stage, "people/warrior_man_1", 0, 0, animator: "people/blade");
        // One sign stands 3 along x and the other 3 along z, each captioned with its own position,
        // so swapped or reversed axes show at once.
        foreach (var (text, x, z) in new[] { ("x3", 3, 0), ("z3", 0, 3) })
        {
            var sign = Put.Sign(stage, x, z, 0);
            Make.Picture(sign, "hud", 0, 0, 84, 52);
            Make.Text(sign, text, 0, 0, 28, Pivot.Centre, Make.Cream);
        }
    }

    [Scene("looks", World = true)]
    static void Looks(SceneObject stage)
    {
        Camera.Main!.Size = 2;
        (string Who, MaterialKind Kind, string Color, float Alpha)[] all =
        [
            ("people/warrior_man_1", MaterialKind.Lit, "#ffffff", 1), ("people/mage_woman_1", MaterialKind.SeeThrough, "#ffffff", 0.5f),
            ("people/taoist_man_1", MaterialKind.Rim, "#9AD8FF", 1), ("people/guard", MaterialKind.Additive, "#5a4a30", 1),
            ("people/elder", MaterialKind.Flat, "#F6EDE0", 1), ("people/warrior_woman_1", MaterialKind.Lit, "#a8e08a", 1),
        ];
        for (int i = 0; i < all.Length; i++)
        {
            // Six figures are centred about zero: (0 - 2.5) * 2.4 = -6 for the first and 6 for the
            // last. Another entry in the table needs a new middle, or the row is no longer
            // centred.
            float x = (i - 2.5f) * 2.4f;
            var figure = Put.Figure(stage, all[i].Who, x, 1, animator: "people/blade", kind: all[i].Kind);
            // Colour and alpha are set on the material after Put.Figure has been given the kind,
            // so the table can show one kind with different tints.
            var material = figure.Below<MeshRenderer>()!.Shared[0];
            (material.Color, material.Alpha) = (Maths.Color(all[i].Color), all[i].Alpha);
            // Lit occurs twice, so the last figure gets a caption of its own. It is chosen by
            // index and must move along if the table is reordered.
            Put.Name(stage, i == 5 ? "Lit, poisoned" : $"{all[i].Kind}", x, 1);
        }
    }

    [Scene("walking figures", World = true, Seconds = 1.3f)]
    static void Walking(SceneObject stage)
    {
        // In the table, Moves names the animator and State what it plays, so a state must exist in
        // the animator beside it. An empty weapon means that nothing is hung on the figure.
        Camera.Main!.Size = 2.4f;
        (string Who, string Moves, string State, string Weapon)[] front =
        [
            ("warrior_man_1", "blade", "run", "sword"), ("mage_woman_1", "pole", "walk", "flame_staff"), ("taoist_man_1", "whisk", "cast2", "whisk"),
            ("warrior_woman_2", "blade", "cast1", "broadsword"), ("mage_man_2", "pole", "ZS01_FightIdle", "moon_staff"),
            ("plain_woman", "empty", "gesture3", ""),
        ];
        for (int i = 0; i < front.Length; i++)
        {
            var (who, moves, state, weapon) = front[i];
            // The figures stand 2.5 apart from -6.25 to 6.25, and each is turned 45 degrees
            // further than the one before, from -60 to 165, so the models are seen from several
            // sides.
            var figure = Put.Figure(stage, "people/" + who, (i - 2.5f) * 2.5f, 4, yaw: i * 45 - 60, animator: "people/" + moves, state: state);
            if (weapon.Length > 0)
                Put.Hang(figure, "weapon", "weapons/" + weapon);
            if (i == 4)
                Put.Hang(figure, "back", "wings/phoenix");
        }
        string[] beasts = ["grey_wolf", "pale_wolf", "wolf_cub"];
        // The beasts stand at -6, -3 and 0, which leaves the right side free for the horse at 4.5.
        for (int i = 0; i < beasts.Length; i++)
            Put.Figure(stage, "beasts/" + beasts[i], i * 3 - 6, -0.5f, yaw: 100 - i * 70, animator: "beasts", state: i == 1 ? "run" : "walk");

        var horse = Put.Figure(stage, "mounts/horse", 4.5f, -0.5f, yaw: 60, animator: "beasts", state: "walk");
        // The rider is not attached to the horse. The two only share position and yaw, so a change
        // to one has to be made to the other as well.
        Put.Figure(stage, "people/warrior_man_2", 4.5f, -0.5f, yaw: 60, animator: "people/blade", state: "ride.walk");
        horse.Name = "horse";
    }

    [Scene("many-figures", World = true, Seconds = 0.05f)]
    static void Crowd(SceneObject stage)
    {
        Camera.Main!.Size = 4.5f;
        // The walkers come from the frame benchmark, so a change to its Walker method changes this
        // picture too.
        for (int i = 0; i < 160; i++)
            FrameBenchmarks.Walker(stage, i);
    }

    /// <summary>Names, bars and guilds stay readable in front of all models, the nearer ones on top.</summary>
    [Scene("signs over heads", World = true)]
    static void Signs(SceneObject stage)
    {
        Camera.Main!.Size = 2.6f;
        // Layer 5 is taken away from the main camera and given to a second one that draws later.
        // That camera clears only the depth, so the models stay in the picture but can no longer
        // hide a sign.
        Camera.Main.Mask = ~(1 << 5);
        var eye = new SceneObject("signs", Camera.Main.Owner).Add<Camera>();
        // The copy comes first, because the values set next must replace the copied ones. The main
        // camera's size is already set by then.
        eye.CopyFrom(Camera.Main);
        (eye.Clear, eye.Mask, eye.Order) = (Clear.Depth, 1 << 5, 1);

        (string Who, string Name, string Guild, bool Friend, float Health)[] all =
        [
            ("people/warrior_man_1", "柳青山", "听雨楼", true, 1), ("people/mage_woman_1", "Moonlight", "", true, 0.6f), ("beasts/grey_wolf", "灰狼", "", false, 0.8f),
            ("people/bone_digger", "Bone Digger", "", false, 0.25f), ("people/taoist_man_2", "清风", "Willow Gate", true, 0.9f),
            ("beasts/pale_wolf", "白狼王", "Boss", false, 0.5f),
        ];
        for (int i = 0; i < all.Length; i++)
        {
            var (who, name, guild, friend, health) = all[i];
            bool beast = who.StartsWith("beasts", StringComparison.Ordinal);
            // Three figures to a row. Both i / 3 are integer divisions, so they give the row: i =
            // 4 has x = 0 * 4.5 + 1 = 1 and z = 1 * 3.4 + 1.5 = 4.9. The shift by 1 keeps the
            // second row from standing exactly behind the first.
            float x = (i % 3 - 1) * 4.5f + i / 3, z = i / 3 * 3.4f + 1.5f;
            Put.Figure(stage, who, x, z, yaw: i * 20 - 40, animator: beast ? "beasts" : "people/blade");
            var sign = Put.Sign(stage, x, z, beast ? 1.1f : 1.5f);
            // The pieces of the bar are painted twice as high.
            var half = new SceneObject("bar", sign) { Scale = new(0.5f) };
            // Under the scale of one half, the trough of 192 by 28 takes up 96 by 14 of the sign.
            // The bar is 8 smaller both ways, which leaves an even rim.
            Make.Picture(half, "trough", 0, 0, 192, 28);
            var bar = Make.Picture(half, friend ? "fill.friend" : "fill.health", 0, 0, 184, 20, depth: 1);
            bar.Fill = health;
            Make.Text(sign, name, 0, 20, 20, Pivot.Centre, friend ? Make.Cream : Maths.Color("#FFB09A")).Outline = Maths.Color("#2B2233");
            if (guild.Length > 0)
                Make.Text(sign, guild, 0, 44, 18, Pivot.Centre, Maths.Color("#FFE7A3")).Outline = Maths.Color("#2B2233");
            // The layer is set once the bar and the texts have been added. Anything left on
            // another layer would be drawn by the main camera and could vanish behind a model.
            sign.SetLayer(5);
        }
    }

    /// <summary>
    /// The 1.6 seconds are longer than the longest life in the fire (0.9), the fountain (1.2) and
    /// the burst (0.8), while a leaf may live for up to 2.
    /// </summary>
    [Scene("particles", World = true, Seconds = 1.6f)]
    static void Effects(SceneObject stage)
    {
        Camera.Main!.Size = 2.2f;
        // Sets what the emitters have in common: place, atlas, picture, blending, colours and
        // caption. The caller then fills in rate, life, size and speed on the emitter returned.
        Particles Emit(string name, string picture, float x, float z, bool light, string from, string to)
        {
            var emitter = new SceneObject(name, stage) { Position = Space.Raise(Put.Cell(x, z), 0.1f), Angles = new(180, 180, 0) }.Add<Particles>();
            (emitter.Atlas, emitter.Picture, emitter.Additive) = (Assets.Load<Atlas>("Effects"), picture, light);
            (emitter.ColorStart, emitter.ColorEnd) = (Maths.Color(from), Maths.Color(to));
            Put.Name(stage, name, x, z);
            return emitter;
        }
        // Two emitters at the same spot make up the fire: first the puffs with normal blending,
        // then the additive glow with other colours.
        foreach (bool light in (bool[])[false, true])
        {
            var fire = Emit("fire", light ? "glow" : "puff", -6, 1, light, light ? "#FF9A3A90" : "#F0583AFF", light ? "#FF502000" : "#FFC04000");
            fire.Rate = 30;
            fire.Life = new(0.5f, 0.9f);
            fire.StartSize = new(0.25f, 0.45f);
            fire.StartSpeed = new(0.8f, 1.4f);
            fire.SizeEnd = 0.3f;
        }
        var fountain = Emit("gravity", "spark", -2, 1, true, "#9AE0FFFF", "#3F8FE300");
        fountain.Rate = 60;
        fountain.Life = new(1, 1.2f);
        fountain.StartSize = new(0.08f, 0.16f);
        fountain.StartSpeed = new(2.2f, 2.8f);
        fountain.Gravity = 4;
        var leaves = Emit("spin", "leaf", 2, 1, false, "#F2A8B8FF", "#F2A8B800");
        leaves.Shape = EmitterShape.Sphere;
        leaves.Rate = 14;
        leaves.Life = new(1.5f, 2);
        leaves.StartSize = new(0.14f, 0.22f);
        leaves.StartSpeed = new(0.1f, 0.4f);
        leaves.Spin = new(-180, 180);
        var burst = Emit("burst", "star", 6, 1, true, "#FFE7A3FF", "#F0973A00");
        burst.Burst = 24;
        // With a rate of 0 there is no steady stream, and the 24 stars of the burst are all that
        // this emitter shows.
        burst.Rate = 0;
        burst.Duration = 0.8f;
        burst.Shape = EmitterShape.Disc;
        burst.Life = new(0.7f, 0.8f);
        burst.StartSize = new(0.2f, 0.3f);
        burst.StartSpeed = new(1.2f, 1.4f);
    }

    [Scene("after images", World = true, Seconds = 0.8f)]
    static void AfterImages(SceneObject stage)
    {
        Camera.Main!.Size = 2;
        // An image is taken when it is first drawn.
        Screen.Drawn = true;
        // The yaw of 90 turns the figure along x, the way that Runner pushes it. From -3 it covers
        // about 3 * 0.8 = 2.4 during the scene and ends near -0.6, with its images behind it.
        var runner = Put.Figure(stage, "people/taoist_woman_1", -3, 2, yaw: 90, animator: "people/whisk", state: "run");
        Put.Hang(runner, "weapon", "weapons/whisk");
        runner.Add<AfterImages>();
        runner.Add<Runner>();
    }

    sealed class Runner : Component
    {
        /// <summary>
        /// The step is scaled by the time of the frame, so the speed stays at 3 units a second
        /// whatever the frame rate.
        /// </summary>
        protected override void OnFrame() => Owner.Position += new Vector3(3 * Clock.Delta, 0, 0);
    }
}
