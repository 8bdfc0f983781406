namespace Willowgate;

/// <summary>The kinds of red dot. Templates and the RedDot table hold the numbers.</summary>
public enum RedDotType
{
    None, Character_Bless, Character_SX_ql, Character_SX_bh, Character_SX_zq, Character_SX_xw, Character_Zs, Character_Ng,
    Character_ZJ_tian, Character_ZJ_xia, Character_ZJ_wu, Character_ZJ_shuang,
    Character_BH_Jinjie_jzlr, Character_BH_Jinjie_jdcj, Character_BH_Jinjie_szas, Character_BH_Jinjie_xykd,
    Character_BH_Shengji_jzlr, Character_BH_Shengji_jdcj, Character_BH_Shengji_szas, Character_BH_Shengji_xykd,
    Character_SJ_bj, Character_SJ_mb, Character_SJ_kf, Character_SJ_hm, Character_SJ_hs, Character_SJ_cmb,
    Character_SZ_1, Character_SZ_2, Character_SZ_3, Character_Sm, Hechengcheng, Equip_UpStar, Equip_Forge, SkillUpgrade,
    Menu_Guild, Menu_Friend, Job,
    Character_BH_ShengXing_jzlr, Character_BH_ShengXing_jdcj, Character_BH_ShengXing_szas, Character_BH_ShengXing_xykd,
    Character_BH_XiLian_jzlr, Character_BH_XiLian_jdcj, Character_BH_XiLian_szas, Character_BH_XiLian_xykd,
    VIPReward, CardActivty, Character_SZ_4, Mount = 50, Wing = 51, Zhanling = 53,
}
