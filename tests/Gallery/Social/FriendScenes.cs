/*
 * Shows the friends window with its tabs, and friend lists that stand on their own. `Open` enters
 * the game, opens the window and presses the given widgets in order. `ShowPage` instead borrows
 * the frame of the social window for a page, which the caller then fills; `ChatScenes` uses it
 * too.
 */
namespace Willowgate.Gallery;

static class FriendScenes
{
    [Scene("friends")]
    static void Friends(Driver game) => Open(game, "UIFriend/白芷");

    [Scene("friends-requests")]
    static void Requests(Driver game) => Open(game, "UIFriend/tabs/Validate", "UIFriend/selectToggle");

    [Scene("friends-nearby")]
    static void Nearby(Driver game) => Open(game, "UIFriend/tabs/Nearby");

    [Scene("friends-add")]
    static void Add(Driver game) => Open(game, "UIFriend/m_addFriend");

    [Scene("friends-empty")]
    static void Empty(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Open<UIFriend>();
    }

    [Scene("friends-social")]
    static void InSocialWindow(Driver game)
    {
        game.Enter();
        game.Open<UISocial>();
        game.Press("UISocial/tabs/friend");
        game.Press("UISocial/options/Enemy");
    }

    [Scene("friends-compact")]
    static void Compact(Driver game)
    {
        game.Enter();
        // The whisper comes first, so that there is a recent contact when the list is filled.
        game.Command("whisper 小满 在吗");
        var list = ShowPage<FriendMinList>(game, "联系人");
        list.Init(FriendManager.instance.recent.Values);
        list.Init2(FriendManager.instance.friend);
        game.Settle();
    }

    [Scene("friends-plain")]
    static void Plain(Driver game)
    {
        game.Enter();
        ShowPage<FriendList>(game, "好友").Init(FriendManager.instance.friend);
        game.Settle();
    }

    /// <summary>A page that no window includes, shown on a frame that fits it.</summary>
    public static T ShowPage<T>(Driver game, string title) where T : Component
    {
        game.Open<UISocial>();
        var frame = game.Find("UISocial/frame").Get<Sprite>()!;
        (frame.Width, frame.Height) = (1188, 800);
        var window = frame.Owner.Parent!;
        // Hides what the window shows by itself, so that only the page fills the frame.
        window.Child("tabs")!.Active = window.Child("mailPage")!.Active = false;
        window.Child("title")!.Below<Label>()!.Text = title;
        // The template is found by the type's name, as in `Social/FriendList`, and must have that
        // component on its root object.
        return Assets.Load<Template>($"Social/{typeof(T).Name}")!.Clone(window).Get<T>()!;
    }

    static void Open(Driver game, params string[] presses)
    {
        game.Enter();
        game.Open<UIFriend>();
        Array.ForEach(presses, game.Press);
    }
}
