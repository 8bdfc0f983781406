namespace Willowgate;

/// The figure of one whom the server drives.
public abstract partial class MessageCharacterController
{
    /// Puts on the figure that the record names.
    internal virtual void LoadModel() => SetClothes(m_info.m_modelName, null, m_info.m_sex, IsPlayer ? 0 : -1);

    /// The record names another figure.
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
    }

    /// Some camera sees its body, or none does any more. Nobody aims at what he does not see.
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

    /// What a tap or an approach meets.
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

    /// Nothing else keeps it from being drawn.
    private protected virtual bool IsShown => true;

    protected override void UpdateVisibility()
    {
        bool isDrawn = IsShown && !mIsInvisible && !_isDissolved;
        if (resObj is { } figure && figure.Active != isDrawn)
        {
            figure.Active = isDrawn;
            if (isDrawn)
                ShowPose();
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
