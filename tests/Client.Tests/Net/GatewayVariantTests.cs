using System.Net;
using System.Net.Sockets;
using System.Text;
using Willowgate.PracticeServer;

namespace Willowgate.Tests.Net;

/// <summary>The forms of gateway and web request that the game itself does not use.</summary>
public sealed class GatewayVariantTests : WithServer
{
    [Fact]
    public void A_single_gateway_gets_its_label_back_and_may_ask_for_a_new_login()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        GatewayClient.Inst.IsMultiGateway = false;

        // The client presents the label it was given last, so each call returns the newLabel of
        // the call before; the first has none to present.
        Assert.Equal("", Identify("first", needsLogin: 0));
        Assert.Equal("first", Identify("second", needsLogin: 0));
        Assert.Equal("second", Identify("third", needsLogin: 1));
        // Three connections leave only two answers, and needsLogin: 1 gives the true one.
        Assert.Equal([false, true], FakeLogin.SingleGatewayAnswers);

        // Plays the gateway for one connection, and returns the label that the client has sent.
        string Identify(string newLabel, short needsLogin)
        {
            Assert.True(Result(GatewayClient.Inst.ConnectAsync("127.0.0.1", ((IPEndPoint)listener.LocalEndpoint).Port)));
            using var peer = listener.AcceptSocket();
            // Not awaited here: the reply can be written only after the client's request has been
            // read, so waiting now would block both sides.
            var accepted = GatewayClient.Inst.IdentifyAsync(new WhoAmIMessage(Game.version, 0, 1, 1));
            string label = new MMO_MemoryStream(ReadBody(peer)).ReadUTF8String();
            var reply = new MMO_MemoryStream();
            reply.WriteUTF8String(newLabel);
            reply.WriteShort(needsLogin);
            peer.Send(Frame.Write(FrameCommand.InformationAck, []));
            peer.Send(Frame.Write(FrameCommand.BufferAck, (int)GameCode.CMD_W2C_ASSUGN_IDENTITY, reply.ToArray()));
            Assert.True(Result(accepted));
            // The label must be stored before the link is cut, since the next connection has to
            // present it.
            Until(() => GatewayClient.Inst.IdentifyLabel == newLabel);
            GatewayClient.Inst.Disconnect();
            return label;
        }
    }

    [Fact]
    public void Web_requests_carry_their_cookie_and_fields_and_report_failure()
    {
        // The page returns method, cookie and body, so each expected text shows what was really
        // sent.
        Server.Invoke(() => Server.Http("/echo", request => $"{request.Method} {request.Headers["Cookie"]}{Encoding.UTF8.GetString(request.Body)}"));
        string echo = Server.Address + "/echo", missing = Server.Address + "/missing";
        Dictionary<string, string> form = new() { ["empty"] = "" };

        Assert.Equal("GET id=7", Answer(done => WebRequests.PostWithHeader(echo, "id=7", done)));
        // The form goes out as multipart: a boundary that starts with 17 hyphens, an empty value
        // between its line breaks, and a closing boundary.
        Assert.Matches("(?s)^POST -{17}.*name=\"empty\"\r\n\r\n\r\n.*--\r\n$", Answer(done => WebRequests.HTTPEx(echo, form, done, null)));
        Assert.Equal("failed", Answer(done => WebRequests.HTTPEx(missing, form, done, () => done("failed"))));
        Assert.Equal("True POST empty=", Answer(done => Worker().SetPostInfo(echo, form, (call, ok) => done($"{ok} {call!.Text}"))));
        Assert.Equal("False", Answer(done => Worker().SetGetInfo(missing, (_, ok) => done($"{ok}"))));
        // An empty address still has to call back; a null call prints as nothing, which leaves
        // just False.
        Assert.Equal("False", Answer(done => Worker().SetGetInfo("", (call, ok) => done($"{ok}{call}"))));
        Assert.Equal("GET ", Answer(done => Viviri.Network.HttpGetText(echo, (text, error) => done(text + error))));
        Assert.EndsWith("404", Answer(done => Viviri.Network.HttpGetBytes(missing, (_, error) => done(error!))));

        static HttpWorker Worker() => new SceneObject("worker").Add<HttpWorker>();
    }

    [Fact]
    public void A_ping_without_an_address_shows_as_failed()
    {
        Game.IP = "";
        var label = PingTime.instance.Owner.Add<Label>();
        Until(() => label.Text.Length > 0, pace: 0.01);
        Assert.Equal("[ff0000]ping : 9999", label.Text);
    }

    /// <summary>
    /// Blocks until one whole frame has arrived. A count of zero means that the peer has closed,
    /// and without the check the loop would then never end. Bytes behind the frame are lost with
    /// the reader.
    /// </summary>
    static byte[] ReadBody(Socket peer)
    {
        var reader = new FrameReader(Frame.LargestRequest);
        byte[] piece = new byte[256];
        Frame frame;
        while (!reader.Next(out frame))
        {
            int count = peer.Receive(piece);
            Assert.NotEqual(0, count);
            reader.Add(piece.AsSpan(0, count));
        }
        return frame.Body.ToArray();
    }

    /// <summary>
    /// SetResult throws when it is called a second time, so a request may report only once.
    /// </summary>
    string Answer(Action<Action<string>> request)
    {
        var answer = new TaskCompletionSource<string>();
        request(answer.SetResult);
        return Result(answer.Task);
    }
}
