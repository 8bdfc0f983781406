using Willowgate.PracticeServer;
using Willowgate.Tests.Art;

namespace Willowgate.Tests;

public sealed class UnansweredRequestTests
{
    [Fact]
    public void Every_request_of_the_client_is_either_handled_or_listed_as_a_gap()
    {
        using var server = Server.Start(new() { Port = 0, ClockByHand = true });
        var requests = File.ReadLines(Path.Combine(FigureTests.Repository(), "src", "Protocol", "messages.txt"))
            .Select(line => line.Split(' '))
            .Where(words => words is [_, _, _, "sent"])
            .ToDictionary(words => int.Parse(words[0]), words => words[2]);
        Assert.NotEmpty(requests);

        string Names(IEnumerable<int> ids) => string.Join(", ", ids.Select(id => $"{id} {requests.GetValueOrDefault(id)}"));
        string unhandled = Names(requests.Keys.Except(server.HandledRequests).Except(UnansweredRequests.Known));
        Assert.True(unhandled == "", $"No feature of the practice server handles: {unhandled}");
        string stale = Names(UnansweredRequests.Known.Intersect(server.HandledRequests));
        Assert.True(stale == "", $"These are handled now; delete their lines in UnansweredRequests.txt: {stale}");
    }
}
