namespace Willowgate;

public enum PoseKind { None, Stand, Walk, Run, Stance, Cast, Flinch, Fall, Grow, Gesture, Embrace, Mounting, Window }

/// <summary>What a figure's animator shows. The number selects the cast, gesture or embrace.</summary>
public readonly record struct Pose(PoseKind Kind, int Number = 0)
{
    public static readonly Pose Stand = new(PoseKind.Stand), Walk = new(PoseKind.Walk), Run = new(PoseKind.Run),
    Stance = new(PoseKind.Stance),
        Flinch = new(PoseKind.Flinch), Fall = new(PoseKind.Fall), Grow = new(PoseKind.Grow), Mounting = new(PoseKind.Mounting),
        Window = new(PoseKind.Window);

    public static Pose Cast(int number) => new(PoseKind.Cast, number);
    public static Pose Gesture(int number) => new(PoseKind.Gesture, number);
    public static Pose Embrace(int number) => new(PoseKind.Embrace, number);
}

/// <summary>The animator parameters of each pose. Only one pose's values are set at a time; two together would flicker.</summary>
static class Poses
{
    /// <summary>The bool, int and float parameter that a pose sets, the state that it plays by name,
    /// and the poses of mount and cloak.</summary>
    readonly record struct Row(string Flag = "", string Number = "", string Amount = "", float Value = 0, string State = "",
        string Mount = "", string Cloak = "");

    static readonly string[] s_flags =
    [
        "idle", "skill", "hit", "dead", "grow", "uiidle", "intimate_state_open", "intimate_state_open_two", "shangma",
        "zuo_qi_idle", "zuo_qi_walk", "zuo_qi_run",
    ];
    static readonly (string Name, int Idle)[] s_numbers = [("skillType", 0), ("intimate", -1)];
    static readonly string[] s_amounts = ["move", "intimateType"];

    static Row Of(Pose pose, bool isMounted) => (pose.Kind, isMounted) switch
    {
        (PoseKind.Walk, false) => new(Amount: "move", Value: 50, Cloak: "walk"),
        (PoseKind.Walk, true) => new("zuo_qi_walk", Mount: "walk", Cloak: "walk"),
        (PoseKind.Run, false) => new(Amount: "move", Value: 100, Cloak: "run"),
        (PoseKind.Run, true) => new("zuo_qi_run", Mount: "run", Cloak: "run"),
        (PoseKind.Stance, false) => new(State: "ZS01_FightIdle", Cloak: "attack_idle"),
        (PoseKind.Stance, true) => new(State: "qima_fight_idle", Mount: "idle"),
        (PoseKind.Cast, false) => new("skill", Number: "skillType", Value: pose.Number),
        (PoseKind.Cast, true) => new("skill", Number: "skillType", Value: -1, Mount: "idle"),
        (PoseKind.Flinch, _) => new("hit", Mount: "idle", Cloak: "hit"),
        (PoseKind.Fall, _) => new("dead", Mount: "idle", Cloak: "dead"),
        (PoseKind.Grow, _) => new("grow"),
        (PoseKind.Gesture, _) => new("intimate_state_open", Number: "intimate", Value: pose.Number),
        (PoseKind.Embrace, _) => new("intimate_state_open_two", Amount: "intimateType", Value: pose.Number),
        (PoseKind.Mounting, _) => new("shangma"),
        (PoseKind.Window, _) => new("uiidle", State: "uiidle"),
        (_, true) => new("zuo_qi_idle", Mount: "idle", Cloak: "idle"),
        _ => new("idle", Cloak: "idle"),
    };

    public static void Show(CharacterMeshController figure, Pose pose)
    {
        var row = Of(pose, figure.IsMounted);
        foreach (string name in s_flags)
            figure.SetAnimator(name, name == row.Flag);
        foreach (var (name, idle) in s_numbers)
            figure.SetAnimator(name, name == row.Number ? (int)row.Value : idle);
        foreach (string name in s_amounts)
            figure.SetFloat(name, name == row.Amount ? row.Value : 0);
        if (row.State.Length > 0)
            figure.Play(row.State, 0, 0);
        if (row.Cloak.Length > 0)
            figure.UpdatePiFengAnim(row.Cloak);
        figure.PoseWings(pose.Kind switch { PoseKind.Walk => 50, PoseKind.Run => 100, _ => 0 });
        if (figure.IsMounted && row.Mount.Length > 0)
            figure.PoseMount(row.Mount);
    }
}
