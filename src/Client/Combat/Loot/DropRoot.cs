namespace Willowgate;

/// <summary>Holds the views of the map's loot: pools them, and stacks their names so that none covers another.</summary>
public sealed class DropRoot : Component
{
    const string PieceTemplate = "DropItem";

    /// <summary>A name that would have to stand higher above its icon is not shown.</summary>
    const int MaxLines = 8;

    readonly List<DropItemMeshController> _shown = [];
    readonly Stack<DropItemMeshController> _pool = [];
    readonly List<Rect> _names = [];
    Cell? _heroCell;
    bool _isLayoutDue;
    int _testedVersion;

    public void Show(DropItem piece)
    {
        if (!_pool.TryPop(out var view)
            && (view = Assets.Load<Template>(PieceTemplate)?.Clone(Owner).Get<DropItemMeshController>()) is null)
        {
            Log.Error("掉落物品加载失败！！！！");
            return;
        }
        piece.View = view;
        view.Show(piece);
        _shown.Add(view);
        Invalidate();
    }

    public void Hide(DropItem piece)
    {
        if (piece.View is not { } view)
            return;
        piece.View = null;
        view.Owner.Active = false;
        _shown.Remove(view);
        _pool.Push(view);
        Invalidate();
    }

    /// <summary>The player's lists have changed.</summary>
    public void Refresh()
    {
        foreach (var view in _shown)
            view.RefreshNoPickUpItemShow();
        Invalidate();
    }

    protected override void OnFrame()
    {
        if (MainCharacter.instance?.controller.At is { } cell && cell != _heroCell)
        {
            _heroCell = cell;
            foreach (var view in _shown)
                view.SetHeroCell(cell);
        }
        if (_isLayoutDue)
            StackNames();
        if (_testedVersion == SignCovers.Version || Camera.Main is not { } camera)
            return;
        _testedVersion = SignCovers.Version;
        foreach (var view in _shown)
            view.LeaveFaceInSight(camera.Owner);
    }

    void StackNames()
    {
        _isLayoutDue = false;
        _names.Clear();
        foreach (var view in _shown)
            if (view.NameArea is { } area)
                view.LiftName(FindRoom(area));
    }

    void Invalidate() => (_isLayoutDue, _heroCell, _testedVersion) = (true, null, -1);

    /// <summary>How far the name must be raised to clear all older ones; null when that is too far.</summary>
    float? FindRoom(Rect area)
    {
        float y = area.Y;
        for (int i = 0; i < _names.Count; i++)
        {
            var other = _names[i];
            if (other.X >= area.Right || other.Right <= area.X || other.Y >= y + area.Height || other.Top <= y)
                continue;
            y = other.Top;
            if (y - area.Y > MaxLines * area.Height)
                return null;
            i = -1;
        }
        _names.Add(new(area.X, y, area.Width, area.Height));
        return y - area.Y;
    }
}

/// <summary>Shows one piece of loot: icon, glow, name and the seconds of its protection.</summary>
public sealed class DropItemMeshController : Component
{
    /// <summary>Around a name, in interface units.</summary>
    const float NameMarginX = 8, NameMarginY = 2;

    /// <summary>The render queue: after the marks on the ground, before figures.</summary>
    const int IconQueue = 1600;

    [Field] SceneObject sign = null!;
    [Field] Atlas icons = null!;
    [Field] SceneObject m_sprite = null!;
    [Field] Box tapArea = null!;
    [Field] Label DropIName = null!;
    [Field] SceneObject lifted = null!;
    [Field] Label cdTime = null!;
    [Field] SceneObject animationSp = null!;

    readonly Material _icon = new(MaterialKind.Plain) { Queue = IconQueue };
    DropItem _piece = null!;
    SceneObject? effect;
    string _effectName = "";
    int _shownSeconds;

    /// <summary>Where the name lies before it is raised, in interface units of the camera's plane; null when it has none.</summary>
    internal Rect? NameArea
    {
        get
        {
            if (_piece.IsExcluded)
                return null;
            var centre = Vector3.Transform(Owner.Position, Quaternion.Inverse(sign.Rotation)) / sign.Scale.X;
            float width = DropIName.Width + NameMarginX;
            return new(centre.X - width / 2, MathF.Round(centre.Y), width, DropIName.Height + NameMarginY);
        }
    }

    internal bool IsIcon(SceneObject tapped) => tapped == tapArea.Owner;

    internal void Show(DropItem piece)
    {
        _piece = piece;
        Owner.Active = true;
        Owner.Position = Define.CellToWorld(piece.Pos);
        sign.Rotation = Camera.Main?.Owner.WorldRotation ?? Quaternion.Identity;
        SetTexture(piece.itemDef!.m_dropicon);
        SetGuang(Effect_setDefManager.GetDataByID(piece.itemDef.m_drop_effect)?.m_effect_picture ?? "");
        SetCD(0);
        RefreshNoPickUpItemShow();
        Enabled = !piece.isCanPickUp;
    }

    /// <summary>An excluded piece shows only its icon.</summary>
    internal void RefreshNoPickUpItemShow()
    {
        lifted.Active = cdTime.Owner.Active = animationSp.Active = !_piece.IsExcluded;
        DropIName.Text = _piece.ColouredName;
    }

    /// <summary>An excluded piece can be tapped while the hero stands on it.</summary>
    internal void SetHeroCell(Cell cell) => tapArea.Owner.Active = _piece.IsExcluded && _piece.Pos == cell;

    /// <summary>Its name is hidden while it lies on the hero's face.</summary>
    internal void LeaveFaceInSight(SceneObject view)
    {
        float half = DropIName.Height / 2f;
        bool isOnFace = FaceArea.IsHeroCovered(DropIName.Owner.ToWorld(new(0, -half, 0)), new(DropIName.Width / 2f, 2 * half), view);
        DropIName.Alpha = isOnFace ? 0 : 1;
    }

    internal void LiftName(float? lift)
    {
        lifted.Active = lift is not null;
        lifted.Position = new(0, lift ?? 0, 0);
    }

    protected override void OnCreated()
    {
        var quad = m_sprite.Add<MeshRenderer>();
        quad.Mesh = Mesh.Quad;
        quad.Shared = [_icon];
    }

    /// <summary>Runs only during the protection.</summary>
    protected override void OnFrame()
    {
        int seconds = (int)(_piece.Protection?.GetRemainingTime() ?? 0);
        if (seconds != _shownSeconds)
            SetCD(seconds);
        Enabled = seconds > 0;
    }

    /// <summary>A quad of the world and no widget, so that figures stand in front of it.</summary>
    void SetTexture(string name)
    {
        m_sprite.Active = false;
        if (icons.Texture is not { } texture || icons.Find(name) is not { Rect: var part })
            return;
        _icon.Texture = texture;
        _icon.TextureScale = new(part.Width / texture.Width, part.Height / texture.Height);
        _icon.TextureOffset = new(part.X / texture.Width, 1 - (part.Y + part.Height) / texture.Height);
        m_sprite.Active = true;
    }

    void SetCD(int seconds)
    {
        _shownSeconds = seconds;
        cdTime.Text = seconds < 1 ? "" : $"{seconds}s";
    }

    void SetGuang(string name)
    {
        if (name == _effectName)
            return;
        effect.Live()?.Destroy();
        effect = IUnitEffects.Current.On(animationSp, name, EffectPlace.Plain, once: false);
        _effectName = effect is null ? "" : name;
    }
}
