using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Willowgate.Tests.Login;

/// <summary>Entering the world, with real maps, when the server's messages come late or in pieces.</summary>
public class BadLineTests() : LoginTestBase(hasMaps: true)
{
    [Theory]
    [InlineData(0.2, false)]
    [InlineData(0, true)]
    public void Twenty_logins_end_with_a_living_hero_who_walks(double gapSeconds, bool isByteByByte)
    {
        using var login = new Relay(Server.LoginGateway, gapSeconds, isByteByByte);
        using var game = new Relay(Server.GameGateway, gapSeconds, isByteByByte);
        UseGateways(game.Port, login.Port);
        GatewayClient.Inst.Disconnect();
        for (int round = 0; round < 20; round++)
        {
            Reach(LoginGoal.Servers, new(Account, Password));
            Reach(LoginGoal.Roles, new(Server: ServerDataManager.instance.servers.Values.SelectMany(area => area).Single(one => one.id == Free)));
            Reach(LoginGoal.World, new(Role: ChoiceRoleData.instance.Get(0)!.m_msg.player_id));
            // The clock stands still, so the hero is made before any further message is let through.
            Until(static () => MainCharacter.instance.Live() is not null);
            Until(static () => !SceneHelper.bIsChangeScene, pace: 0.02);
            var hero = Driver.Hero;
            Assert.False(hero.mDead);
            int steps = Server.Record.Count(c2gs_player_move.Id);
            var key = round % 2 == 0 ? Key.Right : Key.Left;
            Fake.Hold(key, true);
            Until(() => Server.Record.Count(c2gs_player_move.Id) > steps, pace: 0.02);
            Fake.Hold(key, false);
            GoToLogin();
        }

        void Reach(LoginGoal goal, LoginTarget target)
        {
            var outcome = LoginFlow.To(goal, target);
            // Time passes only for a message that is held back, so that a slow machine causes no time-out.
            while (!outcome.IsCompleted && Dialog.Length == 0)
            {
                Until(() => outcome.IsCompleted || login.IsHolding || game.IsHolding);
                App.Step(0.1);
                Thread.Sleep(1);
            }
            Assert.Equal("", Dialog);
        }
    }

    [Fact]
    public void Hero_data_that_never_comes_ends_in_a_dialog()
    {
        using var game = new Relay(Server.GameGateway, 0, false) { Dropped = gs2c_player_property.Id };
        UseGateways(game.Port, Server.LoginGateway.Port);
        GoToRoles();
        Play();
        Until(static () => Dialog.Length > 0, pace: 0.1);
        Assert.Equal(Text(902411), Dialog);
        Assert.Null(MainCharacter.instance.Live());
    }

    [Fact]
    public void An_unknown_map_at_the_entry_leads_to_the_login_screen()
    {
        UIEventEnum.MessageHandled.Subscribe(static message =>
        {
            if (message.mProtoObj is gs2c_enter_game_ret)
                GameGlobalData.instance.mapData.m_mapID = 1101;
        });
        GoToRoles();
        Play();
        Until(static () => Dialog.Length > 0);
        Assert.Equal(["There is no map 1101"], TakeErrors());
        Answer();
        Until(static () => At(GameStateEnum.Login) && Sees<UILogin>());
    }

    /// <summary>Passes the server's frames on, each `gapSeconds` of the game's clock after the one before.</summary>
    sealed class Relay : IDisposable
    {
        readonly TcpListener _listener = new(IPAddress.Loopback, 0);
        readonly ConcurrentBag<TcpClient> _sockets = [];
        readonly double _gapSeconds;
        readonly bool _isByteByByte;
        volatile bool _isDisposed;
        int _held;

        public Relay(IPEndPoint server, double gapSeconds, bool isByteByByte)
        {
            (_gapSeconds, _isByteByByte) = (gapSeconds, isByteByByte);
            _listener.Start();
            OnThread(() =>
            {
                while (true)
                    Connect(_listener.AcceptTcpClient(), server);
            });
        }

        public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;
        public bool IsHolding => Volatile.Read(ref _held) > 0;

        /// <summary>The id of a message that is not passed on.</summary>
        public int Dropped { get; init; } = -1;

        public void Dispose()
        {
            _isDisposed = true;
            _listener.Dispose();
            foreach (var socket in _sockets)
                socket.Dispose();
        }

        void Connect(TcpClient client, IPEndPoint address)
        {
            var server = new TcpClient { NoDelay = true };
            client.NoDelay = true;
            server.Connect(address);
            _sockets.Add(client);
            _sockets.Add(server);
            var (toClient, toServer) = (client.GetStream(), server.GetStream());
            OnThread(() =>
            {
                using (server)
                    toClient.CopyTo(toServer);
            });
            OnThread(() =>
            {
                while (true)
                    PassFrame(toServer, toClient);
            });
        }

        void PassFrame(NetworkStream from, NetworkStream to)
        {
            byte[] frame = new byte[2];
            from.ReadExactly(frame);
            Array.Resize(ref frame, BinaryPrimitives.ReadInt16LittleEndian(frame));
            from.ReadExactly(frame.AsSpan(2));
            if (new Willowgate.Protocol.Frame(frame).Id == Dropped)
                return;
            if (_gapSeconds > 0)
                Hold();
            foreach (byte[] piece in frame.Chunk(_isByteByByte ? 1 : frame.Length))
                to.Write(piece);
        }

        void Hold()
        {
            double end = Clock.Real + _gapSeconds;
            Interlocked.Increment(ref _held);
            while (Clock.Real < end && !_isDisposed)
                Thread.Sleep(1);
            Interlocked.Decrement(ref _held);
        }

        static void OnThread(Action work) => new Thread(() =>
        {
            try
            {
                work();
            }
            catch (Exception e) when (e is IOException or SocketException or InvalidOperationException)
            {
                // One end has closed.
            }
        })
        { IsBackground = true }.Start();
    }
}
