using System.Globalization;

namespace Willowgate.PracticeServer;

/// <summary>The donation board, on which a dozen neighbours stand.</summary>
sealed class DonationFeature : IServerFeature
{
    const int ActivityId = 55, BoardKind = 13, Donors = 12, HighestAmount = 3000, AmountStep = 240;
    const string BonusSource = "donation";

    /// <summary>Just short of the last place with a prize.</summary>
    const int SampleAmount = 800;

    sealed class Donated
    {
        public int Amount { get; set; }
    }

    public void Register(Server server)
    {
        server.Shared<Boards>().Sources[BoardKind] = BoardOf;
        server.Furnishing += static (session, sample) => session.Of<Donated>().Amount = sample == SampleRole.New ? 0 : SampleAmount;
        server.OnNpcOperation(NpcOperation.Donate, Take);
    }

    static void Take(Session session, string content)
    {
        if (Cells.Numbers(ActivityDefManager.GetDataByID(ActivityId)?.m_args ?? "") is not [[var currency], [var least]]
            || !int.TryParse(content, CultureInfo.InvariantCulture, out int amount) || amount < least
            || !session.TryPay(new Goods(currency, amount)))
        {
            session.AnswerNpc(NpcResult.CostNotEnough);
            return;
        }
        session.Of<Donated>().Amount += amount;
        session.Server.Shared<Boards>().Send(session, BoardKind);
        GrantPrize(session);
    }

    /// <summary>The attributes of the role's band replace those of the band that it held before.</summary>
    static void GrantPrize(Session session)
    {
        int place = BoardOf(session).Rows.First(row => row.player_id == session.Role).rank;
        var band = Cells.Numbers(ActivityDefManager.GetDataByID(ActivityId)!.m_reward)
            .Select(id => ActivityPrizeDefManager.GetDataByID(id[0])!)
            .FirstOrDefault(row => row.m_param1 <= place && place <= row.m_condition);
        var isOfSkill = Cells.Numbers(band?.m_awardItems ?? "", least: 3).ToLookup(entry => entry[0] == SkillBook.DamageAttribute);
        session.Of<Progress>().SetBonus(BonusSource, isOfSkill[false].Select(entry => (entry[0], entry[1])));
        session.Of<SkillBook>().SetDamageBonus(BonusSource, isOfSkill[true].Select(entry => (entry[1], entry[2])));
    }

    /// <summary>On this board the role's place holds its amount, and the total the sum of all amounts.</summary>
    static Board BoardOf(Session session)
    {
        int own = session.Of<Donated>().Amount;
        var amounts = session.Server.Neighbours.Take(Donors).Select(neighbour => (neighbour, HighestAmount - neighbour.Index * AmountStep));
        var rows = session.Server.Shared<Boards>().RankByValue(session, own, amounts).Rows;
        return new(rows, own, rows.Sum(row => (long)row.num));
    }
}
