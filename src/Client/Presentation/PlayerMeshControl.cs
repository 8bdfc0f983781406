namespace Willowgate;

/// <summary>The controller on the models of players and monsters: materials, effects and attachments.</summary>
public sealed partial class PlayerMeshControl : CharacterMeshController
{
    /// <summary>A mesh and its original materials.</summary>
    readonly record struct MeshMaterials(MeshRenderer Mesh, List<Material> Own);

    static readonly List<MeshRenderer> s_meshes = [];
    static readonly List<Particles> s_particles = [];

    readonly List<MeshMaterials> _originals = [];
    Skin _skin = new(Surface.Own, "", null);

    /// <summary>The surface asked for by scenery or overlapping monsters.</summary>
    Surface _requestedSurface;

    /// <summary>A condition makes the figure see-through.</summary>
    bool _isSeeThrough;

    /// <summary>The "hide players" setting applies: only the flat shadow shows.</summary>
    bool _isHidden;

    [Own]
    public Surface Surface =>
        _requestedSurface == Surface.Outline ? Surface.Outline : _isSeeThrough ? Surface.SeeThrough : _requestedSurface;

    bool HasGlow => _skin.Surface == Surface.Own && !LocallySaveFile.instance.ShieldingEffect;

    protected override void OnCreated()
    {
        ListenAlways(UIEventEnum.MainPlayerShowCircleShadow, ApplyHidePlayers);
        ListenAlways(UIEventEnum.MainPlayerHideCircleShadow, ApplyHidePlayers);
    }

    protected override void OnStart()
    {
        // Well beyond the edge of the widest view.
        const float HideDistance = 40;
        if (Owner.Parent?.Get<CharacterBase>() is MonsterBase or NPCBase)
            Owner.GetOrAdd<CameraFacingBillboard>().distanceThreshold = HideDistance;
    }

    // Surfaces

    public override void SwitchMaterial(bool on, bool again, int kind)
    {
        _requestedSurface = !on ? Surface.Own : kind == 1 ? Surface.SeeThrough : Surface.Outline;
        ApplySkin(_skin with { Surface = Surface }, again);
    }

    public override void ShowCondition(string material, Vector4? tint, bool isSeeThrough)
    {
        _isSeeThrough = isSeeThrough;
        ApplySkin(new(Surface, material, tint), again: false);
    }

    void ApplySkin(Skin skin, bool again)
    {
        if (skin == _skin && !again)
            return;
        _skin = skin;
        foreach (var original in _originals)
            if (original.Mesh.IsAlive)
                original.Mesh.Shared = skin.On(original.Own);
        ShowEffect();
    }

    /// <summary>Records the materials of new meshes and applies the current skin to them. Wings keep their own.</summary>
    public override void GetOldMaterail()
    {
        _originals.RemoveAll(static original => !original.Mesh.IsAlive);
        s_meshes.Clear();
        Owner.AllBelow(s_meshes);
        foreach (var mesh in s_meshes)
        {
            if (IsKnown(mesh) || (_wing.Live() is not null && mesh.Owner.Above<Wing>() is not null))
                continue;
            _originals.Add(new(mesh, mesh.Shared));
            mesh.Shared = _skin.On(mesh.Shared);
        }
        ApplyHidePlayers();
    }

    bool IsKnown(MeshRenderer mesh)
    {
        foreach (var original in _originals)
            if (original.Mesh == mesh)
                return true;
        return false;
    }

    /// <summary>Glows and particles show only on the normal surface, and if the settings allow them.</summary>
    public override void ShowEffect()
    {
        bool on = HasGlow;
        _weapon.Live()?.ShowGlow(on);
        _wing.Live()?.DrawAfterOwner(_skin.Surface == Surface.SeeThrough);
        s_particles.Clear();
        Owner.AllBelow(s_particles);
        foreach (var particles in s_particles)
            particles.Enabled = on && !_isHidden;
        // A player who appears while hidden needs the flat shadow too.
        if (_isHidden)
            Owner.Parent?.Get<PlayerBase>()?.mBind?.SetShadow(true);
    }

    /// <summary>Applies the "hide players" setting. The opponent in the arena stays: nobody fights the air.</summary>
    void ApplyHidePlayers()
    {
        bool wasHidden = _isHidden;
        var unit = Owner.Parent?.Get<PlayerBase>();
        _isHidden = unit is not null && LocallySaveFile.instance.ShieldingPlayer && IMapRules.Current.Type != Map_Type.FightLand;
        if (!_isHidden && !wasHidden)
            return;
        s_meshes.Clear();
        Owner.AllBelow(s_meshes);
        foreach (var mesh in s_meshes)
            mesh.Enabled = !_isHidden;
        unit?.mBind?.SetShadow(_isHidden || is_2D_Role || Helpers.instance.CannotShowPlayerShadowMap);
        ShowEffect();
    }

    /// <summary>Switches the after-images on or off.</summary>
    public override void OpenOrHideGhost(bool on)
    {
        if (on)
            Owner.GetOrAdd<AfterImages>().Enabled = true;
        else
            Owner.Get<AfterImages>()?.Enabled = false;
    }
}
