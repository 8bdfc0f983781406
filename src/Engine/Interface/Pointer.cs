using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Engine;

/// Follows mouse and fingers over the interface and tells the objects what happens to them.
static class Pointer
{
    /// Units that a finger may tremble before it drags.
    const float DragWay = 10;

    static readonly List<Contact> s_contacts = [];
    static Contact? s_now;
    static SceneObject? s_hovers;

    /// One finger, or the mouse with its button down, from the press to the release.
    sealed class Contact(int id, Vector2 at, SceneObject? held)
    {
        public readonly int Id = id;
        public readonly Vector2 Start = at;
        public SceneObject? Held = held;

        /// Scrolls in place of the object that is held.
        public ScrollView? View;

        public Vector2 At = at, Told = at;
        public TouchPhase Phase;

        /// `Taken`: the drag is for someone, so no click follows.
        public bool Dragging, Taken, Outside;

        /// The object went while it was told of something.
        public bool Lost;
    }

    public static SceneObject? Hovered { get; private set; }
    public static SceneObject? Selected { get; private set; }
    public static Touch Touch => s_now is { } now ? new(now.Id, now.Phase, now.At, now.At - now.Told) : default;

    /// Whether the touch that is being handled would click, if it ended here.
    public static bool Clicks => s_now is { Taken: false } now && Hovered == now.Held;

    public static void Run(InputState state)
    {
        if (!state.Focused)
            while (s_contacts.Count > 0)
                Lift(s_contacts[^1], s_contacts[^1].At, TouchPhase.Cancelled);
        if (state.Fingers.Count == 0)
            FollowMouse(state);
        else
            FollowFingers(state.Fingers);
        if (state.Wheel != 0 && Hovered is { } target)
        {
            Tell(target, new(PointerKind.Wheel, target) { Delta = new(0, state.Wheel), Position = state.Mouse });
            if (!TakesDrags(target))
                target.Above<ScrollView>()?.Wheel(state.Wheel);
        }
    }

    static void FollowMouse(InputState state)
    {
        int left = InputState.Of(Mouse.Left);
        for (int i = s_contacts.Count - 1; i >= 0; i--)
            if (s_contacts[i].Id != 0 || !state.Held[left] || state.WentUp[left])
                Lift(s_contacts[i], s_contacts[i].Id == 0 ? state.Mouse : s_contacts[i].At, TouchPhase.Ended);
        Hovered = Ui.Top(state.Mouse, s_contacts.Count > 0 ? s_contacts[0].Held : null);
        if (s_contacts.Count > 0)
            Move(s_contacts[0], state.Mouse);
        else if (Hovered != s_hovers)
            Hover(Hovered, state.Mouse);
        if (!state.WentDown[left] || !state.Focused)
            return;
        Lay(0, state.Mouse);
        if (!state.Held[left] && s_contacts.Count > 0)
            Lift(s_contacts[0], state.Mouse, TouchPhase.Ended);
    }

    static void FollowFingers(List<(int Id, Vector2 At)> fingers)
    {
        for (int i = s_contacts.Count - 1; i >= 0; i--)
        {
            bool down = false;
            foreach (var (id, _) in fingers)
                down |= id == s_contacts[i].Id;
            if (!down)
                Lift(s_contacts[i], s_contacts[i].At, TouchPhase.Ended);
        }
        foreach (var (id, at) in fingers)
        {
            var contact = Find(id);
            Hovered = Ui.Top(at, contact?.Held);
            if (contact is null)
                Lay(id, at);
            else
                Move(contact, at);
        }
    }

    static Contact? Find(int id)
    {
        foreach (var contact in s_contacts)
            if (contact.Id == id)
                return contact;
        return null;
    }

    static void Lay(int id, Vector2 at)
    {
        var target = Ui.Top(at);
        Hovered = target;
        var contact = new Contact(id, at, target);
        s_contacts.Add(contact);
        if (target is not null)
        {
            if (!TakesDrags(target))
                contact.View = target.Above<ScrollView>();
            Tell(contact, new(PointerKind.Press, target) { On = true, Position = at });
            contact.View?.Press(true);
        }
        Select(contact.Held);
    }

    static void Move(Contact contact, Vector2 at)
    {
        if (contact.At == at)
            contact.Phase = TouchPhase.Still;
        if (contact.At == at || contact.Held is not { } held)
            return;
        contact.Phase = TouchPhase.Moved;
        contact.At = at;
        float unit = Ui.Root?.UnitsPerPixel ?? 1;
        if (!contact.Dragging)
        {
            if ((at - contact.Start).Length() * unit < DragWay)
                return;
            contact.Dragging = true;
            contact.Taken = contact.View?.CanMove ?? TakesDrags(held);
            Tell(contact, new(PointerKind.DragStart, held) { Position = at });
        }
        if (contact.Held is null)
            return;
        Vector2 delta = (at - contact.Told) * unit;
        Tell(contact, new(PointerKind.Drag, held) { Delta = delta, Position = at });
        contact.View?.Drag(delta);
        contact.Told = at;
        if (contact.Outside || contact.Held is null || Hovered == held || held.Get<Box>()?.Contains(at) == true)
            return;
        contact.Outside = true;
        Tell(contact, new(PointerKind.DragOut, held) { Position = at });
    }

    static void Lift(Contact contact, Vector2 at, TouchPhase phase)
    {
        var held = contact.Held;
        Hovered = Ui.Top(at, held);
        Move(contact, at);
        contact.Phase = phase;
        bool clicks = phase == TouchPhase.Ended && contact.Held is not null && !contact.Taken && Hovered == held;
        End(contact);
        s_contacts.Remove(contact);
        if (clicks && held!.ActiveInScene)
        {
            contact.Held = held;
            Tell(contact, new(PointerKind.Click, held) { Position = at });
        }
    }

    /// The object hears of the end of all that it heard begin, also when it is gone.
    static void End(Contact contact)
    {
        if (contact.Held is not { } held)
            return;
        contact.Held = null;
        if (contact.Dragging)
            Tell(contact, new(PointerKind.DragEnd, held) { Position = contact.At });
        Tell(contact, new(PointerKind.Press, held) { Position = contact.At });
        contact.View?.Press(false);
        contact.View = null;
    }

    /// An object can no longer be touched.
    public static void Lost(SceneObject o)
    {
        // What is carried lets the pointer see what lies under it.
        if (o.Get<DragItem>() is { IsCarried: true })
            return;
        // All its components shall hear what it is being told first.
        if (s_now is { } now && now.Held == o)
        {
            now.Lost = true;
            return;
        }
        for (int i = s_contacts.Count - 1; i >= 0; i--)
            if (s_contacts[i].Held == o)
                End(s_contacts[i]);
        if (s_hovers == o)
            Hover(null, default);
        if (Selected == o && !o.ActiveInScene)
            Select(null);
    }

    static void Hover(SceneObject? target, Vector2 at)
    {
        var before = s_hovers;
        s_hovers = target;
        if (before is not null)
            Tell(before, new(PointerKind.Hover, before) { Position = at });
        if (target is not null)
            Tell(target, new(PointerKind.Hover, target) { On = true, Position = at });
    }

    public static void Select(SceneObject? target)
    {
        var before = Selected;
        if (before == target)
            return;
        Selected = target;
        if (before is not null)
            Tell(before, new(PointerKind.Select, before));
        if (target is not null && Selected == target)
            Tell(target, new(PointerKind.Select, target) { On = true });
    }

    static bool TakesDrags(SceneObject o)
    {
        foreach (var component in o.Components)
            if (component is IPointer { TakesDrags: true } && component.IsAlive)
                return true;
        return false;
    }

    static void Tell(Contact contact, in PointerEvent e)
    {
        var outer = s_now;
        s_now = contact;
        Tell(e.Target, e);
        s_now = outer;
        if (!contact.Lost)
            return;
        contact.Lost = false;
        Lost(e.Target);
    }

    [SuppressMessage("Design", "CA1031", Justification = "one broken component must not keep the others from hearing")]
    static void Tell(SceneObject target, in PointerEvent e)
    {
        // Who is dead hears only of the end of what began.
        for (int i = 0; i < target.Components.Count; i++)
            if (target.Components[i] is IPointer listener && (target.Components[i].IsAlive || !e.On))
            {
                try
                {
                    listener.OnPointer(e);
                }
                catch (Exception exception)
                {
                    Log.Exception(exception);
                }
            }
    }

    public static void Reset()
    {
        s_contacts.Clear();
        s_now = null;
        s_hovers = Hovered = Selected = null;
        Ui.OnlyTop = false;
    }
}
