namespace Willowgate;

/// <summary>Model and visibility of a server-driven unit.</summary>
public abstract partial class MessageCharacterController
{
    /// <summary>The figure is see-through because it stands behind something tall.</summary>
    bool _isCovered;

    /// <summary>Loads the model that the record names.</summary>
    internal virtual void LoadModel() => SetClothes(m_info.m_modelName, null, m_info.m_sex, IsPlayer ? 0 : -1);

    private protected override bool WaitsForModel(ResourceType kind, string model) =>
        UnitTemplates.IsBeingRead(kind, model, this, () => UnitRoot.instance.QueueModelLoad(this));

    /// <summary>Queues a reload after the record's model has changed.</summary>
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

    /// <summary>The body has entered or left the view of all cameras. A unit off screen is deselected.</summary>
    private protected virtual void OnInView(SceneObject body, bool isSeen)
    {
        // The body of a figure that a new one has replaced is not his any more.
        if (!isSeen && body.Parent == resObj)
            Deselect();
    }

    internal void Deselect()
    {
        if (IsSelected)
            GameGlobalData.instance.mSeleteCharacter = null;
    }

    private protected override void SetUpCollider()
    {
        var body = Owner.GetOrAdd<Capsule>();
        // Its round ends reach beyond head and feet. Who has fallen lies low, and hides nobody.
        float height = IsDeadOrDying ? m_info.m_radius : m_info.m_hight + (IsMount() ? RiderHeight : 0);
        (body.Radius, body.Height, body.Centre) = (m_info.m_radius, height + 0.3f, Space.Raise(default, height / 2));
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
