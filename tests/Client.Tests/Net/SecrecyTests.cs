/*
 * Sends known secrets through the client in both directions with message logging on, then searches
 * the log for them. SecretsFeature makes the practice server answer with the same constants, and
 * Ask sends one request and waits until its answer has been logged. The test goes through the
 * login server, the game server and a reconnect, because each has its own messages with secrets.
 */
using Willowgate.PracticeServer;

namespace Willowgate.Tests.Net;

public class SecrecyTests() : WithServer(new SecretsFeature())
{
    const string Account = "huangdi77", Sign = "5f4dcc3b5aa7", Safe = "geheim-88", Words = "晚上八点桥下见", Letter = "我把钥匙放在门口";
    const long Key = 8153726495017;

    /// <summary>Replies with every secret field filled.</summary>
    sealed class SecretsFeature : IServerFeature
    {
        public void Register(Server server)
        {
            // Accepted without an answer, as the test needs none.
            server.On<c2ls_announcement>((_, _) => { });
            server.On<c2ls_register_test>((session, request) =>
                session.Send(new ls2c_register_ret { account = request.account, sign = request.sign }));
            server.On<c2ls_login_test>((session, _) => session.Send(new ls2c_login_ret { account = Account }));
            server.On<c2ls_request_sel_gameserver>((session, _) => session.Send(new ls2c_sel_gameserver_ret { sign = Sign }));
            server.On<c2gs_login>((session, _) =>
            {
                // The key goes before the mails, so when the test has seen the mails, the key has
                // been logged too.
                session.Send(new gs2c_reconnect_key { key = Key });
                session.Send(new gs2c_all_mails { mails = { new mail_info { title = "post", content = Letter } } });
            });
            server.On<c2gs_reconnect>((session, _) => session.Send(new gs2c_reconnect()));
            server.On<c2gs_chat_private_by_name>((session, request) =>
            {
                session.Send(new gs2c_chat_private_to_sender { recver_name = request.recver_name, msg = request.msg });
                session.Send(new gs2c_chat_private_to_recver { sender_name = "me", msg = request.msg });
            });
        }
    }

    [Fact]
    public void No_secret_reaches_the_log()
    {
        // Must be on before the first message, or the search below would prove nothing. It is
        // static and would stay on for later tests, so it is switched off after the last request.
        GatewayClient.LogsMessages = true;
        Assert.True(Result(FakeLogin.Reach(0)));
        Ask(new c2ls_register_test { account = Account, sign = Sign, safe_password = Safe, device_imei = Device.Id, idfa = Device.Id }, ls2c_register_ret.Id);
        Ask(new c2ls_login_test { account = Account, sign = Sign, device_imei = Device.Id }, ls2c_login_ret.Id);
        Ask(new c2ls_request_sel_gameserver { server_id = 1 }, ls2c_sel_gameserver_ret.Id);
        Assert.True(Result(FakeLogin.Reach(1)));
        Ask(new c2gs_login { sign = Sign }, gs2c_all_mails.Id);
        Ask(new c2gs_chat_private_by_name { recver_name = "you", msg = Words }, gs2c_chat_private_to_recver.Id);
        // The loss must be noticed before the wait for a found server, which could otherwise be
        // met by the old connection.
        Server.Command("drop 0");
        Until(() => FakeLogin.Losses > 0);
        Until(() => FakeLogin.IsFound);
        Ask(new c2gs_reconnect { player_id = 1, key = Key }, gs2c_reconnect.Id);
        GatewayClient.LogsMessages = false;

        var log = string.Join('\n', Lines);
        // These two show that the messages were logged with their secrets masked; an empty log
        // would pass the last check as well.
        Assert.Contains("recver_name: \"you\", msg: ***", log);
        Assert.Contains("content: ***", log);
        Assert.All([Account, Sign, Safe, Words, Letter, $"{Key}", Device.Id], secret => Assert.DoesNotContain(secret, log));
    }

    /// <summary>Sends and waits until the answer is in the log.</summary>
    void Ask(IMessage request, int answer)
    {
        GatewayClient.Inst.Send(request);
        // The space after the id keeps a longer number with the same beginning from matching.
        // Lines also holds earlier output, so an answer with this id from before would end the
        // wait at once.
        Until(() => Lines.Exists(line => line.StartsWith($"Info <- {answer} ", StringComparison.Ordinal)));
    }
}
