using System.Numerics;

namespace Willowgate.Tests.World;

/// <summary>Watches a simulated player of the practice server in every frame of a full round.</summary>
public sealed class RemotePlayerRoundTests : InGame
{
    const double Round = 65, Frame = 1 / 30.0;

    /// <summary>Frames of walking on the spot that are tolerated.</summary>
    const int FewFrames = 7;

    /// <summary>The distance in one frame that counts as a teleport.</summary>
    const float Jump = 0.4f;

    static bool IsStranger(PlayerBase player) => player.m_info.m_name == "远行客";

    static bool Walks(PoseKind pose) => pose is PoseKind.Walk or PoseKind.Run;

    [Fact]
    public void A_remote_player_neither_runs_on_the_spot_nor_slides_and_halts_on_cells()
    {
        Enter();
        Command("stranger");
        Command("place 57 50");
        PlayerBase? stranger = null;
        Until(() => (stranger = PlayerManager.instance.All.FirstOrDefault(IsStranger)) is not null);

        var faults = new List<string>();
        var shown = new HashSet<PoseKind>();
        var last = default(Vector3);
        int onTheSpot = 0, stands = 0, halts = 0;
        for (double now = 0; now < Round; now += Frame)
        {
            Step(Frame);
            if (PlayerManager.instance.All.FirstOrDefault(IsStranger) is not { } seen)
                continue;
            var place = seen.Owner.Position;
            var pose = seen.Pose.Kind;
            float way = seen == stranger ? Vector3.Distance(place, last) : 0;
            bool moves = way > 1e-4f;
            (stranger, last) = (seen, place);
            shown.Add(pose);
            if (pose == PoseKind.Stand && stands > 0 && moves && way < Jump)
                faults.Add($"{now:0.00} slides to {place}");
            onTheSpot = Walks(pose) && !moves ? onTheSpot + 1 : 0;
            stands = pose == PoseKind.Stand && !moves ? stands + 1 : 0;
            if (onTheSpot > FewFrames)
                faults.Add($"{now:0.00} runs on the spot");
            if (stands != 2)
                continue;
            halts++;
            Vector2 cell = new(place.X / Define.MapGridX, place.Z / Define.MapGridZ);
            if (Vector2.Distance(cell, new(MathF.Round(cell.X), MathF.Round(cell.Y))) > 0.001f)
                faults.Add($"{now:0.00} halts between two cells: {cell}");
        }
        Assert.Equal([], faults);
        Assert.True(halts > 10, $"{halts} halts");
        Assert.Superset(new HashSet<PoseKind> { PoseKind.Stand, PoseKind.Walk, PoseKind.Run, PoseKind.Cast,
            PoseKind.Flinch, PoseKind.Gesture, PoseKind.Fall }, shown);
    }
}
