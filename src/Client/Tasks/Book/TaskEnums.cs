namespace Willowgate;

public enum TaskState { TaskCanGet, TaskGoing, TaskCanComplete, TaskYetComplete }

public enum Task_Type { Main = 1, Feeder, Daily, CrossServerBoss }

public enum Task_Second_Type { NoramlMain = 1, NoramlFeeder, NoramlDaily, FactionUsual, FactionLoop, Offer, Stuff, CrossServerBossTask = 10 }

public enum TaskPathType { Receive, Complete, Target }

public enum NPC_State_Type { None, MainFeeder_CanReceived, MainFeeder_Completed, Daily_CanReceived, Daily_Completed }

/// What a task asks for.
public enum Task_Detail_Type
{
    JoinCamp = 7, LearnVoluntarySkill, StrengthenEquipment, ScenarioCopy, RefineEquipment, Arena, SyntheticGem, MosaicGem, LearnPassiveSkill,
    FinishDailyTask, TrainingWing, ExpCopy, CityOfSky, Dreamland, UnknownDarkTemple, Boss, ClimbTheTower, JoinFaction, TurnItemIn, EquipmentKit,
    IntoCopy = 30, LearBace, AllGemLevel, Spirit, Magical, Talisman, Aegis, Horcrux, SoloPurgatory, TeamPurgatory,
    TaskStart = 41, TaskOver, GlodUpLevel, UseItem,
    EquipmentUpStar = 46,
    WeaponUp = 51, GoldSilverCard, YuanbaoManage, GiftPackType, OpenRage, UpNeiGong, EquipmentForge, MountUpLevel, WingUpLevel, DevilUp,
    OpenUI, FirstPay, Talk, Kill, Collection, Pick, Guide, Upgrade,
}

/// The number with which an NPC's `m_function` begins.
public enum NpcServices_Type
{
    NONE, Npc_Transfer, Npc_Accessories, Npc_Gather, Npc_JoinCopy, Npc_Intensify, Npc_Warehouse, Npc_Compound, Npc_Inlay, Npc_Weapon, Npc_Equip,
    Npc_Groceries, Npc_Drug, Npc_Book, Npc_Slayer, Npc_Escort, Npc_TowerCopy, Npc_Snatch, Npc_Prize, Npc_ImperialManager, Npc_ImperialShoper,
    Npc_UC, Npc_Baptize, Npc_RankingList, Npc_Auction, Npc_Summon, Npc_OfferTask, NPC_ChangeDiamond, NPC_Resurrection, NPC_GuildDonation,
    NPC_Rein, NPC_Xiantian, NPC_Xuelong, NPC_GodBless, NPC_Job, NPC_ChangeLife, NPC_Qiege, NPC_Title, NPC_Fishion, NPC_Equipresoulve,
    NPC_Kuangbao, NPC_OpenUI, NPC_Practice, Length,
}
