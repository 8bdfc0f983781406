namespace Willowgate;

/// <summary>The one pool of floating numbers. They are world objects, not children of an overhead sign, and so
/// outlive the unit that they belong to.</summary>
public sealed class HUDText : SingleInstance<HUDText>
{
    const string TemplateName = "Hud/HitNumber";

    /// <summary>In interface units: how far above the sign's foot a number starts at least, and how far above the sign's lines.</summary>
    const float LeastHeight = 44, Gap = 12;

    readonly List<MoveTextEffect> mList = [];
    readonly Stack<MoveTextEffect> mUnused = [];

    /// <summary>The numbers on screen, the oldest first.</summary>
    public IReadOnlyList<MoveTextEffect> Shown => mList;
    public bool isVisible => mList.Count > 0;

    /// <summary>How many labels were made.</summary>
    public int counter { get; private set; }

    /// <summary>Raised for each number that appears, with its unit's id.</summary>
    public event Action<HitNumber, long>? Added;

    /// <summary>Numbers over the hero's own head rise straight up. `place` is the foot of the unit's sign.</summary>
    public void Add(HitNumber number, Vector3 place, float signHeight, long unit, bool isMine)
    {
        if (!LocallySaveFile.instance.ShowHuDhp || Create() is not { } label)
            return;
        float height = Math.Max(LeastHeight, signHeight + Gap);
        label.StartMove(isMine ? number with { Direction = HUDMoveDirectionType.MIDDLE } : number, place, unit, height);
        Stack(label);
        mList.Add(label);
        Added?.Invoke(number, unit);
    }

    /// <summary>Lifts the older numbers of this unit, and those of its neighbours that it meets on its
    /// way, until none covers a newer one.</summary>
    void Stack(MoveTextEffect newest)
    {
        var stack = newest.Area;
        for (int i = mList.Count - 1; i >= 0; i--)
        {
            var older = mList[i];
            bool isSameUnit = older.Unit == newest.Unit;
            var away = isSameUnit || Camera.Main is not { } camera
                ? default
                : UIBind.OnScreen(older.Owner.WorldPosition - newest.Owner.WorldPosition, camera.Owner);
            var area = older.Area;
            area = area with { X = area.X + away.X, Y = area.Y + away.Y };
            if (!isSameUnit && area.Within(stack) is not { Width: > 0, Height: > 0 })
                continue;
            float lift = Math.Max(stack.Top - area.Y, 0);
            older.Lift(lift);
            stack = stack with { Height = area.Top + lift - stack.Y };
        }
    }

    MoveTextEffect? Create()
    {
        if (mUnused.TryPop(out var free))
            return free;
        if (Assets.Load<Template>(TemplateName)?.Clone(EffectManager.instance.root) is not { } made)
            return null;
        counter++;
        made.Scale = new(UIBind.Scale);
        return made.Get<MoveTextEffect>();
    }

    internal void Free(MoveTextEffect label)
    {
        label.Owner.Active = false;
        if (mList.Remove(label))
            mUnused.Push(label);
    }

    public void HideAll()
    {
        while (mList is [.., var last])
            Free(last);
    }
}
