namespace Willowgate;

/// Model and visibility of a server-driven unit.
public abstract partial class MessageCharacterController
{
    /// The figure is see-through because it stands behind something tall.
    bool _isCovered;

    /// Loads the model that the record names.
    internal virtual void LoadModel() => SetClothes(m_info.m_modelName, null, m_info.m_sex, IsPlayer ? 0 : -1);

    private protected override bool WaitsForModel(ResourceType kind, string model) =>
        UnitTemplates.IsBeingRead(kind, model, this, () => UnitRoot.instance.QueueModelLoad(this));

    /// Queues a reload after the record's model has changed.
    public virtual void ChangeModelMesh() => UnitRoot.instance.QueueModelLoad(this);

    public override void SetClothesOver(bool complete)
    {
        base.SetClothesOver(complete);
        if (!complete)
            return;
        SetUpCollider();
        resObj?.Child("body")?.Get<MeshRenderer>()?.InViewChanged.Add(OnInView);
        if (m_bDead)
            m_machine.m_curState?.ResetAnimat(this);
        else
            SwitchState(m_info.m_state);
        if (IsMonsterCorpse)
            RemoveHead();
        UpdateVisibility();
        _isCovered = false;
    }

    void UpdateCover()
    {
        var place = Owner.Position;
        bool isCovered =
            IMapRules.Current.IsCovered((int)MathF.Round(place.X / Define.MapGridX), (int)MathF.Round(place.Z / Define.MapGridZ));
        if (isCovered == _isCovered)
            return;
        _isCovered = isCovered;
        m_meshController.Live()?.SwitchMaterial(isCovered, again: false, kind: 1);
    }

    /// The body has entered or left the view of all cameras. A unit off screen is deselected.
    private protected virtual void OnInView(SceneObject body, bool isSeen)
    {
        if (!isSeen)
            Deselect();
    }

    internal void Deselect()
    {
        if (IsSelected)
            GameGlobalData.instance.mSeleteCharacter = null;
    }

    /// The collider for taps and triggers.
    void SetUpCollider()
    {
        var body = Owner.GetOrAdd<Capsule>();
        (body.Radius, body.Height, body.Centre) = (m_info.m_radius, m_info.m_hight, Space.Raise(default, m_info.m_hight / 2));
    }

    public override void SwitchState(long mask)
    {
        base.SwitchState(mask);
        if ((mask & GameDefaultSet.DEAD_STATE) != 0)
            OnDead(0);
    }

    protected override void UpdateVisibility()
    {
        bool isDrawn = IsShown && !mIsInvisible && !_isDissolved;
        if (resObj is { } figure && figure.Active != isDrawn)
        {
            figure.Active = isDrawn;
            if (isDrawn)
            {
                ShowPose();
                (m_machine.m_curState as OtherDeadState)?.ResetAnimat(this);
            }
        }
        SetEffectsVisible(isDrawn);
        mBind?.SetActive(isDrawn && !mIsLucency);
        Owner.Get<Capsule>()?.Enabled = isDrawn && !_isCorpse;
        if (mIsInvisible)
            Deselect();
    }

    protected override void OnDestroyed()
    {
        RemoveHead();
        base.OnDestroyed();
    }
}
