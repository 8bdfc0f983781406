namespace Willowgate;

/// Kinds of templates; the kind tells the folder.
public enum ResourceType
{
    UIRes = 0, LoginRes = 2, DownModelRes = 4, DownWeaponRes = 6, DownMountRes = 7, DownWingRes = 8, DownPetRes = 9,
    DownEffectRes = 10, DownMonsterRes = 11, DownNpcRes = 12, MusicRes = 13,
}
