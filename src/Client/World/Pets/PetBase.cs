namespace Willowgate;

/// <summary>The commands of a summoned pet, as the server numbers them.</summary>
public enum PetAIState { guard = 1, idle = 7, attack = 8 }

/// <summary>A summoned pet. The server moves it.</summary>
public sealed class PetBase : MessageCharacterController
{
    internal const string DefaultModel = "BB_kulou_02 1";

    /// <summary>Extra speed in world units per second, so that it keeps up with the server.</summary>
    const float ExtraSpeed = 0.4f;

    bool m_grow;

    [Own] public int petType { get; internal set; }

    internal override bool TurnsAtOnce => true;

    /// <summary>Another player's pet is hidden with him. The hero's own always shows.</summary>
    internal override bool IsShown => m_info.masterId == Helpers.PlayerInfo.m_ID
        || (PlayerManager.instance.Find(m_info.masterId)?.IsShown ?? PlayerManager.ShowsPlayers);

    internal void ShowWithOwner() => UpdateVisibility();

    internal override float Pace(Vector3 place, Vector3 goal) => m_info.m_speed + ExtraSpeed;

    internal override void LoadModel() => SetClothes(m_info.m_modelName.Length > 0 ? m_info.m_modelName : DefaultModel, null, 0, -1);

    public override void SetClothesOver(bool complete)
    {
        base.SetClothesOver(complete);
        if (complete && m_grow)
            PetGrow();
    }

    /// <summary>It rises from the ground, as soon as its model has loaded.</summary>
    public void SetGrow()
    {
        m_grow = true;
        if (m_setOver)
            PetGrow();
    }

    void PetGrow()
    {
        m_grow = false;
        if (MovePath.IsDone)
            Grow();
        if (IsShown && PetDefManager.GetDataByID(m_info.m_configID) is { m_growEffect.Length: > 0 } row)
            IUnitEffects.Current.At(Owner.WorldPosition, row.m_growEffect);
    }
}
