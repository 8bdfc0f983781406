namespace Willowgate;

/// <summary>What is open over the main screen.</summary>
public enum NoticeRoom { Free, Dialog, Window, AboveFooter }

/// <summary>Decides where notices appear. `UI/NoticeLanes` has one set of lanes for each `NoticeRoom`, with a lane for each
/// kind of notice, and sets that take the place of some while the hero is not in the middle, the menu is open, or a window
/// leaves the main screen in sight.</summary>
public sealed class NoticeLanes : Component
{
    /// <summary>The least room, in interface units, for which the main screen is laid out. On a smaller screen all of it shrinks.</summary>
    const float LeastWidth = 1920, LeastHeight = 1080;

    static NoticeLanes? s_lanes;

    /// <summary>In the order of `NoticeRoom`.</summary>
    [Field] List<SceneObject> rooms = [];
    [Field] List<HeroOffside> offsides = [];

    /// <summary>The size of the main screen's controls.</summary>
    public static float Fit =>
        Ui.Root is { UnitsPerPixel: var units } ? Math.Min(1, units * Math.Min(Screen.Width / LeastWidth, Screen.Height / LeastHeight)) : 1;

    /// <summary>Where the hero stands, in shares of the screen from its lower left corner. Set by the main screen.</summary>
    public static Vector2 Hero { get; set; } = new(0.5f);

    /// <summary>The main screen's menu has slid in. Set by the main screen.</summary>
    public static bool IsMenuOpen { get; set; }

    /// <summary>The main screen's function rows are folded. Set by the main screen.</summary>
    public static bool AreRowsFolded { get; set; }

    [Own] public NoticeRoom Room { get; private set; }

    /// <summary>A kind's lane in each room, and then, where it has one, in each of the other sets.</summary>
    internal static NoticeLane?[] Of(string kind) => s_lanes.Live() is { } lanes
        ? [
            .. lanes.rooms.Select(room => (room.Child(kind) ?? lanes.rooms[0].Child(kind)!).Below<NoticeLane>()),
            .. lanes.offsides.Select(set => set.Owner.Child(kind)?.Below<NoticeLane>()),
        ]
        : [];

    internal static NoticeLane? Present(NoticeLane?[] ofKind)
    {
        if (s_lanes.Live() is not { } lanes || ofKind.Length == 0)
            return null;
        for (int i = 0; i < lanes.offsides.Count; i++)
            if (lanes.offsides[i].IsOnIn(lanes.Room) && ofKind[lanes.rooms.Count + i] is { } lane)
                return lane;
        return ofKind[(int)lanes.Room];
    }

    protected override void OnCreated() => s_lanes = this;

    protected override void OnFrame()
    {
        Room = UIManager.instance.Room;
        for (int room = 0; room < (int)NoticeRoom.Window; room++)
            rooms[room].Scale = new(Fit);
        foreach (var set in offsides)
            set.Follow(Hero, Fit);
    }
}

/// <summary>Lanes for a hero beyond one of these lines, for an open menu, for folded function rows, or for a window beside which the main
/// screen shows. Near a map's edge the camera stops, and he leaves the middle of the screen.</summary>
public sealed class HeroOffside : Component
{
    /// <summary>So that notices do not jump to and fro.</summary>
    const float Slack = 0.02f;

    /// <summary>In shares of the screen from its lower left corner.</summary>
    public float left, right = 1, below;
    public bool besideMenu, aboveSkills, besideWindow;

    [Own] internal bool IsOn { get; private set; }

    internal bool IsOnIn(NoticeRoom room) =>
        besideWindow ? room == NoticeRoom.Window && UIManager.instance.ShowsMainScreen : room == NoticeRoom.Free && IsOn;

    internal void Follow(Vector2 hero, float scale)
    {
        float slack = IsOn ? Slack : 0;
        IsOn = besideMenu ? NoticeLanes.IsMenuOpen
            : aboveSkills ? NoticeLanes.AreRowsFolded
            : hero.X < left + slack || hero.X > right - slack || hero.Y < below + slack;
        Owner.Scale = new(scale);
    }
}

/// <summary>The place of one kind of notice.</summary>
public sealed class NoticeLane : Component
{
    /// <summary>The part of their own way that moving lines go here.</summary>
    public float travel = 1;

    /// <summary>Banners of lanes with the same number, unless it is 0, stand below each other.</summary>
    public int pile;

    /// <summary>Lines are stacked upwards, the newest at the bottom. With `rows` they go on in a column beside it.</summary>
    public float lineHeight = 36, columnWidth;
    public int rows;

    /// <summary>So many lines show, the newest; 0 is all.</summary>
    public int most;

    /// <summary>Other texts may be behind the lines, so each stands on a dark band.</summary>
    public bool veil;

    /// <summary>The place of a line that `newer` others have followed, and whose text has moved by itself.</summary>
    internal Vector3 PlaceOf(int newer, Vector3 moved)
    {
        int column = rows > 0 ? newer / rows : 0;
        return new Vector3(column * columnWidth, (newer - column * rows) * lineHeight, 0) + moved * (travel - 1);
    }
}

/// <summary>Keeps its object in the lane of a kind of notice.</summary>
public class NoticePlace : Component
{
    /// <summary>The banners that are shown.</summary>
    static readonly List<NoticePlace> s_banners = [];

    [Field] string lane = "";

    /// <summary>A banner's height. Its lane is where its upper edge is, or above it as much as the banners take that came before.</summary>
    [Field] float height = 0;

    /// <summary>Its size is animated, and so left alone.</summary>
    [Field] bool ownScale = false;

    NoticeLane?[] _lanes = [];
    float _below;

    [Own] protected NoticeLane? Lane { get; private set; }

    protected override void OnEnabled()
    {
        _lanes = NoticeLanes.Of(lane);
        Lane = NoticeLanes.Present(_lanes);
        if (height > 0)
        {
            FindRoom();
            s_banners.Add(this);
        }
        OnLate();
    }

    protected override void OnDisabled() => s_banners.Remove(this);

    protected override void OnLate()
    {
        Lane = NoticeLanes.Present(_lanes);
        if (Lane is null || Owner.Parent is not { } parent)
            return;
        var place = parent.ToLocal(Lane.Owner.WorldPosition);
        Owner.Position = new(place.X, place.Y - height / 2 - _below, Owner.Position.Z);
        if (!ownScale)
            Owner.Scale = new(Lane.Owner.WorldScale.X / parent.WorldScale.X);
    }

    void FindRoom()
    {
        _below = 0;
        for (int i = 0; i < s_banners.Count; i++)
            if (s_banners[i] is var other && Lane is { pile: > 0 } lane && other.Lane?.pile == lane.pile
                && _below < other._below + other.height && other._below < _below + height)
                (_below, i) = (other._below + other.height, -1);
    }
}

/// <summary>The floating lines of one kind.</summary>
public sealed class NoticeColumn : NoticePlace
{
    protected override void OnLate()
    {
        base.OnLate();
        if (Lane is not { } lane)
            return;
        int count = Owner.ChildCount;
        for (int i = 0; i < count; i++)
            if (Owner.Child(i).Get<RisingLine>() is { } line)
            {
                line.Owner.Position = lane.PlaceOf(count - 1 - i, line.m_newsTips.Owner.Position);
                line.veil?.Active = lane.veil;
                if (lane.most > 0 && count - 1 - i >= lane.most)
                    line.m_newsTips.Alpha = 0;
            }
    }
}
