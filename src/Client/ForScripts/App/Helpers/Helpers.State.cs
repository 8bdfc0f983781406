namespace Willowgate;

/// <summary>The state of the features by the names that scripts know.</summary>
public partial class Helpers
{
    public bool IsChangeWeapon { get; set; }
    public bool See { get; set; }

    /// <summary>The player does not steer.</summary>
    public bool RsRoleStop => Steering is not { IsManual: true };
    public bool YgRoleStop => RsRoleStop;
    public bool MIsJoykeyPress => Steering?.Source == SteeringSource.Stick;
    static HeroSteering? Steering => MainCharacter.instance?.controller?.Steering;

    public static ChangeSceneState changeSceneState { get => SceneHelper.changeSceneState; set => SceneHelper.changeSceneState = value; }
    public List<int> lockedSkill => MainCharacterSkills.instance.Locked;
    public MainCharacterPkPattern MainPkModel
    {
        get => (MainCharacterPkPattern)PlayerInfo.m_pkState;
        set => PlayerInfo.m_pkState = (int)value;
    }
    public PackageLeftMenu CurrentPackageleft { get => UIPlayerBag.Beside; set => UIPlayerBag.Beside = value; }
    public bool SkillPush { get => MainCharacterSkills.instance.IsTurning; set => MainCharacterSkills.instance.IsTurning = value; }
    public int BatteryValue => BatteryTimePing.Percent;

    public bool IsBeginFight { get => playerData.IsDuelOn; set => playerData.IsDuelOn = value; }
    public bool IsRunDead { get => playerData.HasArrivedDead; set => playerData.HasArrivedDead = value; }
    public bool IsApptionDead { get => playerData.HasNewConditions; set => playerData.HasNewConditions = value; }

    public bool OneFaceLoading { get => MapVisits.instance.HasArrived; set => MapVisits.instance.HasArrived = value; }
    public int LinesMax { get => MapVisits.instance.Lines; set => MapVisits.instance.Lines = value; }
    public int CurrentLines { get => MapVisits.instance.Line; set => MapVisits.instance.Line = value; }
    public int NextLines { get => MapVisits.instance.NextLine; set => MapVisits.instance.NextLine = value; }
    public int EnemyLines { get => MapVisits.instance.EnemysLine; set => MapVisits.instance.EnemysLine = value; }
    public Dictionary<int, int> MLineStates => MapVisits.instance.LineStates;
    public int NpcMapID { get => MapVisits.instance.NpcDestination; set => MapVisits.instance.NpcDestination = value; }
}
