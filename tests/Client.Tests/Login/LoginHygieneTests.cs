using System.Collections;
using System.Reflection;

namespace Willowgate.Tests.Login;

/// <summary>The login logs no secret and wastes no frame.</summary>
public class LoginHygieneTests : LoginTestBase
{
    /// <summary>Without the pools of sounds and effects, whose size depends on the fights that happened to be in sight.</summary>
    internal static int Objects()
    {
        var roots = (List<SceneObject>)typeof(SceneObject).GetField("Roots", BindingFlags.Static | BindingFlags.NonPublic)!.GetValue(null)!;
        return roots.Where(static root => root.Name is not ("AudioManager" or "EffectManager")).Sum(Count);
        static int Count(SceneObject root) => 1 + Enumerable.Range(0, root.ChildCount).Sum(i => Count(root.Child(i)));
    }

    internal static int Listeners() =>
        Count<int>(UIEventManager.instance.ByNumber) + Count<SceneEventEnum>(SceneEventManager.instance)
            + Count<LoginBroadcast>(UILoginBroadcastEvent.instance);

    static int Count<T>(EventControler<T> bus) where T : notnull =>
        ((IDictionary)typeof(EventControler<T>).GetField("_lines", BindingFlags.Instance | BindingFlags.NonPublic)!.GetValue(bus)!).Values.Cast<object>()
            .Sum(static line => ((Delegate[])line.GetType().GetField("Handlers")!.GetValue(line)!).Length);

    const string Person = "何青山", Number = "110101199003074514";

    void SubmitRealName()
    {
        UIManager.instance.OpenUI<UIRealNameConfirm>();
        Until(Sees<UIRealNameConfirm>);
        App.Step(0);
        Write<UIRealNameConfirm>("nameInput", Person);
        Write<UIRealNameConfirm>("idCardInput", Number);
        Press<UIRealNameConfirm>("confirmBtn");
        Until(static () => !IsCovered);
        Close<UIRealNameConfirm>();
    }

    /// <summary>Each request that needs nothing but the reply before it is sent in the next frame, and no secret is logged.</summary>
    [Fact]
    public void The_login_wastes_no_frame_and_logs_no_secret()
    {
        var frames = new System.Collections.Concurrent.ConcurrentDictionary<string, long>();
        void Note(LogKind kind, string text, string stack)
        {
            if (text.StartsWith("-> ", StringComparison.Ordinal) || text.StartsWith("<- ", StringComparison.Ordinal))
                frames[text[..8]] = Clock.Frame;
        }
        GoToWorld();
        GatewayClient.LogsMessages = true;
        Log.Written += Note;
        int entered = Server.Record.Count(gs2c_enter_game_ret.Id);
        NetworkHelper.ReturnLogin(true, "");
        Until(() => Server.Record.Count(gs2c_enter_game_ret.Id) > entered && IsInWorld());
        foreach (var (reply, next) in ((string, string)[])[("<- 10002", "-> 10004"), ("<- 10006", "-> 10007"), ("<- 25002", "-> 25005")])
            Assert.True(frames[next] - frames[reply] is 0 or 1, $"{next} left {frames[next] - frames[reply]} frames after {reply}");
        Server.Command("drop 0");
        long key = ChoiceRoleData.instance.useKey;
        Until(() => IsInWorld() && ChoiceRoleData.instance.useKey != key);
        SubmitRealName();
        GoToLogin();
        SubmitRealName();
        Press<UILogin>("board/guest");
        Until(() => Dialog.Length > 0);
        Answer();
        Until(() => At(GameStateEnum.Recent_Server));
        Log.Written -= Note;
        GatewayClient.LogsMessages = false;

        string log = string.Join('\n', Lines);
        var login = LoginData.instance;
        Assert.All([Person, Number, Password, Helpers.GetMD5(Password), Game.verifyKey, Game.mSign!, $"{key}",
            Device.Id, login.m_registerPassword, Helpers.GetMD5(login.m_registerPassword)],
            secret => Assert.DoesNotContain(secret, log));
    }
}
