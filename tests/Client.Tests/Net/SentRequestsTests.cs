namespace Willowgate.Tests.Net;

/// <summary>Stories of requests and answers. The second text says of each request whether it was "sent" or "held" back, and of each answer to which
/// request it was taken to belong.</summary>
public sealed class SentRequestsTests : ClientTest
{
    [Theory]
    // Two alike wait for each other, two others do not. An answer that nobody waits for belongs to nothing.
    [InlineData("buy 1, buy 1, answer, buy 1, answer, answer", "sent held 1 sent 1 -")]
    [InlineData("buy 1, buy 2, answer, answer", "sent sent 1 2")]
    // A purchase that is never answered holds its button for five seconds. The next answer settles both attempts.
    [InlineData("buy 1, wait 4, buy 1, wait 1, buy 1, answer, buy 2, answer", "sent held sent 1 sent 2")]
    // The answer to another one that came late may also have been this one's: its button works again.
    [InlineData("buy 1, wait 5, buy 2, buy 2, answer, buy 2", "sent sent held 1 sent")]
    // An answer is counted for a lost one. Once the second is overdue too, the next answer belongs to the third.
    [InlineData("buy 1, wait 5, buy 2, answer, wait 5, buy 3, answer", "sent sent 1 sent 3")]
    // A refusal in words names no request: all may be sent again.
    [InlineData("buy 1, buy 2, refuse, buy 1, buy 2, answer, answer", "sent sent sent sent 1 2")]
    // The same of two operations that are answered alike.
    [InlineData("operation 41, refuse, operation 34, answer operation, operation 34", "sent sent 34 sent")]
    // What was sent on a lost line is never answered.
    [InlineData("buy 1, lose, answer, buy 1, answer", "sent - sent 1")]
    // Questions never wait, and are answered in their order.
    [InlineData("ask 1, ask 1, ask 2, answer list, answer list, answer list", "sent sent sent 1 1 2")]
    // An equal answer that nobody waits for is the copy of the last one.
    [InlineData("ask 1, answer list, answer list, answer list", "sent 1 1 -")]
    [InlineData("ask 1, lose, answer list, ask 2, answer list", "sent - sent 2")]
    [InlineData("buy 1, ask 2, answer list, answer", "sent sent 2 1")]
    public void Each_answer_belongs_to_its_request(string story, string told)
    {
        ClientSession.State = SessionState.Playing;
        Assert.Equal(told, string.Join(' ', story.Split(", ").Select(Tell).Where(static word => word.Length > 0)));
    }

    static string Tell(string step)
    {
        switch (step.Split(' '))
        {
            case ["buy", var offer]:
                return Send(new c2gs_shop_buy { shop_id = int.Parse(offer) });
            case ["operation", var number]:
                return Send(new c2gs_npc_operator { operator_type = int.Parse(number), content = "" });
            case ["ask", var type]:
                return Send(new c2gs_team_info_list { type = int.Parse(type) });
            case ["answer"]:
                return Receive(new gs2c_money_changed());
            case ["answer", "list"]:
                return Receive(new gs2c_team_info_list());
            case ["answer", "operation"]:
                return Receive(new gs2c_zhuan_sheng { ret_code = (int)NpcResult.Synthesized });
            case ["wait", var seconds]:
                App.Step(double.Parse(seconds));
                return "";
            case ["refuse"]:
                SentRequests.Refuse();
                return "";
            default:
                SentRequests.Clear();
                return "";
        }
    }

    static string Send(IMessage request) => SentRequests.TryAdd(request) ? "sent" : "held";

    static string Receive(IMessage answer)
    {
        SentRequests.Receive(answer);
        string told = SentRequests.Answered switch
        {
            c2gs_shop_buy purchase => $"{purchase.shop_id}",
            c2gs_npc_operator operation => $"{operation.operator_type}",
            c2gs_team_info_list question => $"{question.type}",
            _ => "-",
        };
        SentRequests.EndReceive();
        return told;
    }
}
