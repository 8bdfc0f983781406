namespace Willowgate;

public enum TaskState { TaskCanGet, TaskGoing, TaskCanComplete, TaskYetComplete }

public enum Task_Type { Main = 1, Feeder, Daily, CrossServerBoss }

public enum Task_Second_Type
{
    NoramlMain = 1, NoramlFeeder, NoramlDaily, FactionUsual, FactionLoop, Offer, Stuff,
    CrossServerBossTask = 10
}

public enum NPC_State_Type { None, MainFeeder_CanReceived, MainFeeder_Completed, Daily_CanReceived, Daily_Completed }

/// <summary>What a task asks for.</summary>
public enum Task_Detail_Type
{
    JoinCamp = 7, LearnVoluntarySkill, StrengthenEquipment, ScenarioCopy, RefineEquipment, Arena, SyntheticGem, MosaicGem,
    LearnPassiveSkill, FinishDailyTask, TrainingWing, ExpCopy, CityOfSky, Dreamland, UnknownDarkTemple, Boss, ClimbTheTower, JoinFaction,
    TurnItemIn, EquipmentKit, IntoCopy = 30, LearBace, AllGemLevel, Spirit, Magical, Talisman, Aegis, Horcrux, SoloPurgatory, TeamPurgatory,
    TaskStart = 41, TaskOver, GlodUpLevel, UseItem,
    EquipmentUpStar = 46,
    WeaponUp = 51, GoldSilverCard, YuanbaoManage, GiftPackType, OpenRage, UpNeiGong, EquipmentForge, MountUpLevel, WingUpLevel, DevilUp,
    OpenUI, FirstPay, Talk, Kill, Collection, Pick, Guide, Upgrade,
}
