using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Engine;

/// <summary>Tracks mouse and fingers over the interface and sends pointer events to the objects.</summary>
static class Pointer
{
    /// <summary>Units that the pointer may move before a press becomes a drag.</summary>
    const float DragThreshold = 10;

    static readonly List<Contact> s_contacts = [];
    static Contact? s_now;
    static SceneObject? s_hovers;

    /// <summary>One finger, or the mouse with its button down, from the press to the release.</summary>
    sealed class Contact(int id, Vector2 at, SceneObject? held)
    {
        public readonly int Id = id;
        public readonly Vector2 Start = at;
        public readonly double BeganAt = Clock.Real;
        public SceneObject? Held = held;

        /// <summary>The scroll view that gets the drag instead of the pressed object.</summary>
        public ScrollView? View;

        public Vector2 At = at, LastSent = at;
        public TouchPhase Phase;

        /// <summary>`Taken`: something handles the drag, so no click follows, except with `ClicksAfterSlip`.</summary>
        public bool Dragging, Taken, Outside;

        /// <summary>The object was hidden or destroyed during one of its own events.</summary>
        public bool Lost;

        /// <summary>What it pressed, also when that is gone by now.</summary>
        public readonly SceneObject? Target = held;
        public readonly SeenSubject Subject = new(held);

        /// <summary>The second half of a double click whose first half was enough, or a press that stops a flung list: it may drag, but
        /// neither clicks nor counts as a click.</summary>
        public bool NeverClicks;
    }

    public static SceneObject? Hovered { get; private set; }
    public static SceneObject? Selected { get; private set; }
    public static Touch Touch => s_now is { } now ? new(now.Id, now.Phase, now.At, now.At - now.LastSent) : default;

    /// <summary>When the press began that is being handled; now, when none is.</summary>
    public static double PressedAt => s_now?.BeganAt ?? Clock.Real;

    /// <summary>A click is being handled.</summary>
    public static bool IsClicking { get; private set; }

    /// <summary>Whether the touch that is being handled would click, if it ended here.</summary>
    public static bool Clicks => s_now is { } now && WouldClick(now);

    public static void Run(InputState state)
    {
        if (!state.Focused)
            while (s_contacts.Count > 0)
                EndContact(s_contacts[^1], s_contacts[^1].At, TouchPhase.Cancelled);
        if (state.Fingers.Count == 0)
            FollowMouse(state);
        else
            FollowFingers(state.Fingers);
        if (state.Wheel != 0 && Hovered is { } target)
        {
            Send(target, new(PointerKind.Wheel, target) { Delta = new(0, state.Wheel), Position = state.Mouse });
            if (!TakesDrags(target))
                target.Above<ScrollView>()?.Wheel(state.Wheel);
        }
    }

    static void FollowMouse(InputState state)
    {
        int left = InputState.Of(Mouse.Left);
        for (int i = s_contacts.Count - 1; i >= 0; i--)
            if (s_contacts[i].Id != 0 || !state.Held[left] || state.WentUp[left])
                EndContact(s_contacts[i], s_contacts[i].Id == 0 ? state.Mouse : s_contacts[i].At, TouchPhase.Ended);
        Hovered = Ui.Top(state.Mouse, s_contacts.Count > 0 ? s_contacts[0].Held : null);
        if (s_contacts.Count > 0)
            Move(s_contacts[0], state.Mouse);
        else if (Hovered != s_hovers)
            Hover(Hovered, state.Mouse);
        if (!state.WentDown[left] || !state.Focused)
            return;
        BeginContact(0, state.Mouse);
        if (!state.Held[left] && s_contacts.Count > 0)
            EndContact(s_contacts[0], state.Mouse, TouchPhase.Ended);
    }

    static void FollowFingers(List<(int Id, Vector2 At)> fingers)
    {
        for (int i = s_contacts.Count - 1; i >= 0; i--)
        {
            bool down = false;
            foreach (var (id, _) in fingers)
                down |= id == s_contacts[i].Id;
            if (!down)
                EndContact(s_contacts[i], s_contacts[i].At, TouchPhase.Ended);
        }
        foreach (var (id, at) in fingers)
        {
            var contact = Find(id);
            Hovered = Ui.Top(at, contact?.Held);
            if (contact is null)
                BeginContact(id, at);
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

    static void BeginContact(int id, Vector2 at)
    {
        var target = Ui.Top(at);
        Hovered = target;
        if (!LastClick.Allows(target, at))
        {
            LastClick.Refuse(at);
            s_contacts.Add(new(id, at, null) { NeverClicks = true });
            return;
        }
        var contact = new Contact(id, at, target) { NeverClicks = target is not null && LastClick.IsRepeated(target) };
        s_contacts.Add(contact);
        if (target is not null)
        {
            if (!TakesDrags(target))
                contact.View = target.Above<ScrollView>();
            Send(contact, new(PointerKind.Press, target) { On = true, Position = at });
            contact.NeverClicks |= contact.View?.IsFlung == true;
            contact.View?.Press(true);
        }
        // The first click may have given the focus away.
        if (!contact.NeverClicks)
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
            if ((at - contact.Start).Length() * unit < DragThreshold)
                return;
            contact.Dragging = true;
            contact.Taken = contact.View?.CanMove ?? TakesDrags(held);
            Send(contact, new(PointerKind.DragStart, held) { Position = at });
        }
        if (contact.Held is null)
            return;
        Vector2 delta = (at - contact.LastSent) * unit;
        Send(contact, new(PointerKind.Drag, held) { Delta = delta, Position = at });
        contact.View?.Drag(delta);
        contact.LastSent = at;
        if (contact.Outside || contact.Held is null || Hovered == held || held.Get<Box>()?.Contains(at) == true)
            return;
        contact.Outside = true;
        Send(contact, new(PointerKind.DragOut, held) { Position = at });
    }

    static void EndContact(Contact contact, Vector2 at, TouchPhase phase)
    {
        var held = contact.Held;
        Hovered = Ui.Top(at, held);
        Move(contact, at);
        contact.Phase = phase;
        bool clicks = phase == TouchPhase.Ended && contact.Held is not null && WouldClick(contact) && contact.Subject.IsThere;
        End(contact);
        s_contacts.Remove(contact);
        if (contact.NeverClicks)
            return;
        if (clicks || (phase == TouchPhase.Ended && !contact.Dragging))
            LastClick.Remember(contact.Target, at);
        if (!clicks || !held!.ActiveInScene)
            return;
        contact.Held = held;
        IsClicking = true;
        Send(contact, new(PointerKind.Click, held) { Position = at });
        IsClicking = false;
    }

    /// <summary>The click that is being handled is enough: no second one follows for a moment.</summary>
    public static void RefuseRepeat() => LastClick.IsFinal |= IsClicking;

    /// <summary>Every begin event gets its end event, also when the object is gone.</summary>
    static void End(Contact contact)
    {
        if (contact.Held is not { } held)
            return;
        contact.Held = null;
        if (contact.Dragging)
            Send(contact, new(PointerKind.DragEnd, held) { Position = contact.At });
        Send(contact, new(PointerKind.Press, held) { Position = contact.At });
        contact.View?.Press(false);
        contact.View = null;
    }

    /// <summary>An object can no longer be touched.</summary>
    public static void Lost(SceneObject o)
    {
        // A dragged item lets the pointer through to what lies under it.
        if (o.Get<DragItem>() is { IsCarried: true })
            return;
        // The current event reaches all its components first.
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
            Send(before, new(PointerKind.Hover, before) { Position = at });
        if (target is not null)
            Send(target, new(PointerKind.Hover, target) { On = true, Position = at });
    }

    public static void Select(SceneObject? target)
    {
        var before = Selected;
        if (before == target)
            return;
        Selected = target;
        if (before is not null)
            Send(before, new(PointerKind.Select, before));
        if (target is not null && Selected == target)
            Send(target, new(PointerKind.Select, target) { On = true });
    }

    static bool WouldClick(Contact contact) =>
        Hovered == contact.Held && (!contact.Taken || (!contact.Outside && contact.Held is { } held && ClicksAfterSlip(held)));

    static bool ClicksAfterSlip(SceneObject o)
    {
        foreach (var component in o.Components)
            if (component is IPointer { ClicksAfterSlip: true } && component.IsAlive)
                return true;
        return false;
    }

    static bool TakesDrags(SceneObject o)
    {
        foreach (var component in o.Components)
            if (component is IPointer { TakesDrags: true } && component.IsAlive)
                return true;
        return false;
    }

    static void Send(Contact contact, in PointerEvent e)
    {
        var outer = s_now;
        s_now = contact;
        Send(e.Target, e);
        s_now = outer;
        if (!contact.Lost)
            return;
        contact.Lost = false;
        Lost(e.Target);
    }

    [SuppressMessage("Design", "CA1031", Justification = "one broken component must not keep the others from hearing")]
    static void Send(SceneObject target, in PointerEvent e)
    {
        // Destroyed components are told of no new press, hover or selection.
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
        LastClick.Forget();
        s_now = null;
        s_hovers = Hovered = Selected = null;
        Ui.OnlyTop = false;
    }
}
