using System.Collections;
using System.Reflection;
using Willowgate.PracticeServer;

namespace Willowgate.Tests.WholeGame;

/// Every handled message with hostile values, twice over and in random order. Errors in words are expected; exceptions are not.
public sealed class HostileServerTests : InGame
{
    const int Rounds = 8, MessagesBetweenPresses = 25, LongList = 5000;

    static readonly string[] s_texts =
        ["", " ", "1", "1,2;3", ";;,", "{0}{1}{", "[ff0000]甲", "[url=1,x]乙[/url]", "a/nb\n", "../../x", "-1", "小满", new('柳', 10_000)];

    readonly Random _random = new(LongRun.Seed);
    readonly Faults _faults = new();

    /// Numbers that mean something, so that handlers get past their first check.
    long[] _knownIds = [];
    string _lastMessage = "";

    [Fact]
    public void No_message_breaks_the_game_and_a_new_login_works()
    {
        AllowErrors("");
        var monkey = new Monkey(this, LongRun.Seed);
        GoToLoginScreen();
        SendAll(() => { });
        for (int round = 0; round < Rounds * LongRun.Times; round++)
        {
            LogInAgain((SampleRole)(round % 4));
            _knownIds = KnownIds();
            SendAll(monkey.Touch);
        }

        LogInAgain(SampleRole.Warrior);
        Command("map 1001 60 50");
        var start = Hero.At;
        PressKey(Key.Right, 1);
        _faults.AssertNone();
        Assert.NotEqual(start, Hero.At);
    }

    /// As a player would: he answers what he is asked, and leaves the world if he is still in it.
    void LogInAgain(SampleRole role)
    {
        for (int tries = 0; tries < 20 && (IsOpen<UICommonHint>() || !IsOpen<UILogin>()); tries++)
        {
            if (IsOpen<UICommonHint>())
                new Monkey(this, tries).Touch();
            else
                NetworkHelper.AfreshLogin(NetworkHelper.State.GamePlay);
            Wait(1, frame: 0.1);
        }
        Enter(role);
    }

    static bool IsException(string error) => error.Split('\n')[0].Contains("Exception");

    static long[] KnownIds() =>
    [
        Helpers.PlayerInfo.m_ID, Helpers.PlayerInfo.m_ID, 1001, 1002, 20001, 10211, 3001,
        .. PlayerManager.instance.All.Take(2).Select(player => player.m_info.m_ID),
        .. EquipMents.instance.Worn.Take(2).Select(item => item.ID),
        .. SkillDefManager.data.Keys.Take(1), .. TaskDefManager.data.Keys.Take(2), .. ActivityDefManager.data.Keys.Take(3),
        .. MonsterPropertyDefManager.data.Keys.Take(1), .. BuffDefManager.data.Keys.Take(1),
    ];

    void SendAll(Action between)
    {
        MessageRoute[] routes = [.. MessageRoutes.All.Where(route => MessageTable.New(route.Id) is not null)];
        _random.Shuffle(routes);
        foreach (var (index, route) in routes.Index())
        {
            var message = (IMessage)Fill(MessageTable.New(route.Id)!, depth: 0);
            var writer = new WireWriter();
            message.WriteTo(ref writer);
            byte[] body = writer.Written.ToArray();
            writer.Dispose();
            _lastMessage = $"{message.GetType().Name} {message}";
            for (int times = 0; times < 2; times++)
            {
                var received = MessageTable.New(route.Id)!;
                received.ReadFrom(body);
                GatewayClient.Inst.Handle(route.Id, route, received);
            }
            Step(0);
            if (index % MessagesBetweenPresses == 0)
                between();
            _faults.Add(TakeErrorsWithStacks().Where(IsException), () => _lastMessage[..Math.Min(_lastMessage.Length, 300)]);
        }
    }

    object Fill(object record, int depth)
    {
        foreach (var field in record.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
            if (field.GetValue(record) is IList list)
            {
                bool isLong = depth == 0 && _random.Next(40) == 0;
                for (int count = isLong ? LongList : _random.Next(4); count > 0; count--)
                    list.Add(Value(field.FieldType.GetGenericArguments()[0], isLong ? 3 : depth + 1));
            }
            else if (_random.Next(6) > 0 && (depth < 3 || field.FieldType.IsPrimitive))
                field.SetValue(record, Value(field.FieldType, depth + 1));
        return record;
    }

    object Value(Type type, int depth)
    {
        if (type == typeof(string))
            return s_texts[_random.Next(s_texts.Length)];
        if (!type.IsPrimitive)
            return Fill(Activator.CreateInstance(type)!, depth);
        bool isLong = type == typeof(long);
        long number = _random.Next(12) switch
        {
            0 => -1,
            1 => isLong ? long.MaxValue : int.MaxValue,
            2 => isLong ? long.MinValue : int.MinValue,
            3 => _random.Next(),
            4 => _random.Next(120),
            < 8 when _knownIds.Length > 0 => _knownIds[_random.Next(_knownIds.Length)],
            _ => _random.Next(6),
        };
        return isLong ? number : type == typeof(int) ? (object)(int)number : (double)number;
    }
}
