using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The widgets of a panel that lie on one layer: one quad buffer, rebuilt only where something changed.</summary>
sealed class Sheet(Panel panel, int layer)
{
    static long[] s_order = [];

    readonly List<Widget> _widgets = [], _changed = [];
    int _mesh;
    bool _complete, _uploaded;

    public Panel Panel => panel;
    public int Layer => layer;
    public bool IsTop => layer == Panels.TopLayer;

    /// <summary>Its index in the interface's drawing order.</summary>
    public int Place { get; set; }
    public Canvas Canvas { get; } = new();

    /// <summary>In drawing order.</summary>
    public List<Widget> Widgets => _widgets;

    /// <summary>Figures and particles among the widgets, in tree order: they are drawn after all of these.</summary>
    public List<Visual> Models { get; } = [];

    /// <summary>How often its vertices were updated.</summary>
    public int Changes { get; private set; }

    public bool IsEmpty => Canvas.Quads == 0;

    /// <summary>The renderer's mesh id.</summary>
    public int Mesh
    {
        get
        {
            if (!_uploaded)
            {
                _uploaded = true;
                if (_mesh == 0)
                    _mesh = Platform.Renderer.Mesh(Canvas.Vertices, default);
                else
                    Platform.Renderer.Update(_mesh, Canvas.Vertices);
            }
            return _mesh;
        }
    }

    public void Changed(Widget widget) => _changed.Add(widget);

    public void Clear()
    {
        foreach (var widget in _widgets)
            if (widget.Sheet == this)
            {
                widget.Sheet = null;
                widget.Owner.Quad = SceneObject.NoQuad;
            }
        foreach (var widget in _changed)
            widget.Stale = false;
        _changed.Clear();
        _widgets.Clear();
        Models.Clear();
        _complete = false;
    }

    /// <summary>Widgets come in tree order.</summary>
    public void Add(Widget widget)
    {
        widget.Sheet = widget.Owner.Sheet = this;
        _widgets.Add(widget);
    }

    /// <summary>All vertices are out of date.</summary>
    public void Refill() => _complete = false;

    /// <summary>Sorts the widgets by depth, then by tree order.</summary>
    public void Sort()
    {
        bool sorted = true;
        for (int i = 1; i < _widgets.Count && sorted; i++)
            sorted = _widgets[i - 1].Depth <= _widgets[i].Depth;
        if (!sorted)
        {
            if (s_order.Length < _widgets.Count)
                s_order = new long[_widgets.Count * 2];
            for (int i = 0; i < _widgets.Count; i++)
                s_order[i] = (long)_widgets[i].Depth << 32 | (uint)i;
            s_order.AsSpan(0, _widgets.Count).Sort(CollectionsMarshal.AsSpan(_widgets));
        }
        for (int i = 0; i < _widgets.Count; i++)
            _widgets[i].Place = i;
    }

    /// <summary>Brings the vertices up to date.</summary>
    public void Settle()
    {
        if (_complete && _changed.Count == 0)
            return;
        Changes++;
        foreach (var widget in _changed)
        {
            widget.Stale = false;
            if (_complete && widget.Sheet == this)
                _complete = Canvas.Rewrite(widget, panel.PlaceOf(widget.Owner, out float alpha), alpha);
        }
        _changed.Clear();
        if (!_complete)
        {
            Canvas.Clear();
            foreach (var widget in _widgets)
                Canvas.Add(widget, panel.PlaceOf(widget.Owner, out float alpha), alpha);
        }
        _complete = true;
        _uploaded = false;
    }

    /// <summary>Moves a widget's only quad after its object has moved. False when a full redraw is needed.</summary>
    public bool Move(SceneObject at)
    {
        if (!at.IsUprightWithin(panel.Owner, out var origin, out var scale))
            return false;
        Canvas.Move(at.Quad, origin, scale);
        _uploaded = false;
        return true;
    }

    public void Free()
    {
        Clear();
        Canvas.Clear();
        if (_mesh != 0)
            Platform.Renderer.Free(_mesh);
        _mesh = 0;
        _uploaded = false;
    }
}
