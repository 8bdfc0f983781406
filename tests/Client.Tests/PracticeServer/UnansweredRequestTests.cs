using Willowgate.PracticeServer;

namespace Willowgate.Tests.PracticeServers;

public sealed class UnansweredRequestTests
{
    [Fact]
    public void Every_request_of_the_client_is_handled()
    {
        using var server = Server.Start(new() { Port = 0, ClockByHand = true });
        var requests = File.ReadLines(Path.Combine(Repository.Folder, "src", "Protocol", "messages.txt"))
            .Select(line => line.Split(' '))
            .Where(words => words is [_, _, _, "sent" or "question" or "repeatable" or "streamed"])
            .ToDictionary(words => int.Parse(words[0]), words => words[2]);
        Assert.NotEmpty(requests);

        string Names(IEnumerable<int> ids) => string.Join(", ", ids.Select(id => $"{id} {requests.GetValueOrDefault(id)}"));
        string unhandled = Names(requests.Keys.Except(server.HandledRequests));
        Assert.True(unhandled == "", $"No feature of the practice server handles: {unhandled}");
    }
}
