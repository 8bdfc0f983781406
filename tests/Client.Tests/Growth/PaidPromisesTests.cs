using Willowgate.PracticeServer;
using RoleProgress = Willowgate.PracticeServer.Progress;

namespace Willowgate.Tests.Growth;

/// <summary>Whatever costs something or promises an attribute gives what its page names, at once.</summary>
public sealed class PaidPromisesTests : InGame
{
    const int Health = RoleProgress.MaxHealthId, Attack = 7, IgnoreDefence = 20, Leech = 22, CriticalDamage = 27;

    /// <summary>For all careers; a warrior sees them as his own.</summary>
    const int AnyLowerAttack = 96, AnyUpperAttack = 97;

    /// <summary>`Promised` are the least gains: attributes by their ids, or what `Reads` measures.</summary>
    sealed record Deal(string Name, string Cost, Action Do, IEnumerable<(int Id, int Gain)> Promised, Func<Session, int, long>? Reads = null);

    [Fact]
    public void All_growth_services_suits_and_devils_give_what_they_promise()
    {
        Enter();
        foreach (string line in (string[])["task none", "level 100", "roll win"])
            Command(line);
        List<string> broken = [];
        foreach (var deal in GrowthLines().Concat(Ladders()).Concat(Devils()).Concat(Services()).Concat(Suits()))
        {
            var read = deal.Reads ?? AttributeOf;
            OnServer(session => session.Give(deal.Cost));
            long[] before = Read();
            deal.Do();
            Flush();
            broken.AddRange(deal.Promised.Zip(before, Read())
                .Where(static entry => entry.Third - entry.Second < entry.First.Gain)
                .Select(entry => $"{deal.Name}: {entry.First}, but {entry.Second} became {entry.Third}"));

            long[] Read() => OnServer(session => deal.Promised.Select(entry => read(session, entry.Id)).ToArray());
        }
        Assert.True(broken.Count == 0, string.Join('\n', broken));
    }

    static long AttributeOf(Session session, int id) =>
        session.Of<RoleProgress>().Attributes.GetValueOrDefault(id switch { AnyLowerAttack => 6, AnyUpperAttack => 7, _ => id });

    static (int, int)[] Cell(string cell) => [.. Cells.Numbers(cell, least: 2).Select(static entry => (entry[0], entry[1]))];

    static void Ask(NpcOperation operation, string content = "") => Assert.True(QieGe.SendNpcOptMsg(operation, content), $"{operation} {content}");

    /// <summary>The first step of each line, and a refining.</summary>
    IEnumerable<Deal> GrowthLines()
    {
        const int InnerPower = 26, FirstSoul = 35, LastSoul = 46, FirstRefining = 51;
        foreach (var row in Attribute_summaryDefManager.data.Values.Where(static row => row.m_level == 1 && row.m_rpg_add.Length > 0))
        {
            OnServer(session =>
            {
                session.Of<GrowthState>().SetLevel(row.m_tipy, 0);
                GrowthState.Recount(session);
            });
            // A soul has three lines: stage, level and stars.
            int line = row.m_tipy - FirstSoul;
            var (operation, content) = row.m_tipy switch
            {
                InnerPower => (NpcOperation.RaiseInnerPower, $"{row.m_id}"),
                >= FirstSoul and <= LastSoul => (NpcOperation.RaiseSoulStage + line % 3, $"{line / 3 + 1};{row.m_id}"),
                _ => (NpcOperation.RaiseLine, $"{row.m_id}"),
            };
            if (operation == NpcOperation.RaiseSoulStar)
                Command($"grow {row.m_tipy - 2} 3");
            yield return new($"line {row.m_tipy}", row.m_consume, () => Ask(operation, content), Cell(row.m_rpg_add));
        }
        var refining = Attribute_summaryDefManager.GetData(FirstRefining, 1)!;
        Command($"grow {FirstSoul} 3");
        yield return new("refining", refining.m_consume, () =>
        {
            Ask(NpcOperation.RefineSoul, $"1;{refining.m_id}");
            Flush();
            Ask(NpcOperation.RefineSoul, "1;-1");
        }, [(Health, 50), (Attack, 2)]);
    }

    IEnumerable<Deal> Ladders()
    {
        OnServer(static session =>
        {
            var state = session.Of<GrowthState>();
            state.Wings = state.Mount = 0;
            GrowthState.Recount(session);
        });
        (NpcOperation, int, int)[] looks = [(NpcOperation.ActivateWings, 1, 100), (NpcOperation.ActivateMount, 2, 1000)];
        foreach (var (activation, type, first) in looks)
        {
            var (row, next) = (ChibangDefManager.GetDataByID(first)!, ChibangDefManager.GetDataByID(first + 1)!);
            yield return new($"{activation}", "", () => Ask(activation), Cell(row.m_rpg_add));
            yield return new($"{activation}, then training", row.m_cost_item, () => Ask(NpcOperation.TrainLook, $"{type}"),
                Cell(next.m_rpg_add).Zip(Cell(row.m_rpg_add), static (after, before) => (after.Item1, after.Item2 - before.Item2)));
        }
        Command("grow rank 1");
        var rank = OfficialtitleDefManager.GetDataByID(2)!;
        yield return new("rank", rank.m_consume, () => GatewayClient.Inst.Send(new c2gs_zhuan_sheng { type = (int)NpcValue.Rank }),
            Cell(rank.m_rpg_add).Select(static entry => (entry.Item1, entry.Item2 * 3 / 4)));
        var rebirth = ReincarnationDefManager.GetDataByID(2)!;
        yield return new("rebirth, at the same level", rebirth.m_consume, () =>
        {
            GatewayClient.Inst.Send(new c2gs_zhuan_sheng { type = (int)NpcValue.Rebirth });
            Flush();
            Command("level 100");
        }, Cell(rebirth.m_add).Select(static entry => (entry.Item1, entry.Item2 / 2)));
        foreach (var title in TitleDefManager.data.Values.Where(title => !OnServer(session => session.Of<GrowthState>().Titles.Contains(title.m_id))))
            yield return new(title.m_name, "", () => Command($"title {title.m_id}"), Cell(title.m_attribute));
    }

    IEnumerable<Deal> Devils()
    {
        string cost = GlobalVariableDefManager.GetDataByID(1)!.m_ghost;
        (int, int)[] gains = [(Leech, 100), (CriticalDamage, 200), (Attack, 1), (Health, 20), (IgnoreDefence, 200)];
        OnServer(static session =>
        {
            Array.Clear(session.Of<GrowthState>().DevilLevels);
            GrowthState.Recount(session);
        });
        foreach (var (index, gain) in gains.Index())
            yield return new($"devil {index + 1}", cost, () => Ask(NpcOperation.TrainDevil, $"{index + 1}"), [gain]);
        yield return new("the great devil", "2,20", () => Ask(NpcOperation.TrainDevil, "6"), [(Health, 100)]);
        // A failure pays ten times the 40; the insurance costs half of that.
        yield return new("insurance", "2,1000", () =>
        {
            Ask(NpcOperation.InsureTen);
            Command("roll lose");
            Ask(NpcOperation.TrainDevil, "6");
            Flush();
            Command("roll win");
        }, [(Purse.Gold, 160)], static (session, id) => session.CountOf(id));
    }

    IEnumerable<Deal> Services()
    {
        var rage = Rage_powerDefManager.GetDataByID(1)!;
        yield return new("rage", rage.m_consume, () => Ask(NpcOperation.BuyRage), Cell(rage.m_rpg_add));
        yield return new("the break", "2,300", () => Ask(NpcOperation.EndBreak), [(Health, 500)]);
        yield return new("exchange", "2,300", () => Ask(NpcOperation.ExchangeGold), [(40015, 80)], static (session, id) => session.CountOf(id));
    }

    /// <summary>The last of the four pieces brings the suit's share, too.</summary>
    IEnumerable<Deal> Suits()
    {
        const int Mask = 38, SharePercent = 3;
        var piece = OnServer(static session => session.Of<WornItems>().TakeOff(Mask))!;
        int own = piece.@base.Where(static entry => entry.id == Health).Sum(static entry => entry.value);
        int share = OnServer(static session => session.Of<RoleProgress>().MaxHealth) * SharePercent / 100;
        yield return new("the suit", "", () => OnServer(session => session.Of<WornItems>().Wear(piece)), [(Health, own + share)]);
    }
}
