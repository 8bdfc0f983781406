namespace Willowgate;

/// What the server changes by `ChangeStates`.
public enum Property_Type
{
    Name = 1, Level, Career, Sex, Exp, Hp, Mp, BagGridNum, StateFlag, Pk, Coin, BindCoin, Treasure, BindTreasure, PkState, HpMax, MpMax, VipLevel,
    TotalTreasure, Speed, TitleId, LeagueId, FightPower, CampID, Honor, Feats, MilitaryRank, Wing, CopyMapDamage, EquipStart, LeagueDevote,
    LeagueRole = 33, TeamBuff, JobLev, Mount, Lucency, ResetSex = 100, ResetCareer, BerserkTitle = 111, RankTitle, FunctionTitle, Donated, Companion = 124,
}
