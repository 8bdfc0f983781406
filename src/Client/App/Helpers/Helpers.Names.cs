namespace Willowgate;

/// <summary>Names and sprites for the numeric ids in tables. An unknown id gives an empty string.</summary>
public partial class Helpers
{
    const int FirstCareer = 20011, LevelText = 20014, FirstFightingMode = 10050001;

    static readonly string[] s_pkPictures =
        ["", "button_hepingzi", "button_duiwuzi", "button_bangpaizi", "button_quanti", "button_shanezi"];
    static readonly string[] s_titles = ["", "成长称号", "VIP称号", "战力称号", "竞技称号", "Boss称号", "攻城称号", "指导员"];
    static readonly string[] s_camps = ["", "icon_fengmogu1", "icon_bairimeng1"];
    static readonly string[] s_heads = ["toux_girl", "toux_003"];

    /// <summary>The forge names minimum and maximum values separately.</summary>
    static readonly Dictionary<int, string> s_forged = new()
    {
        [6] = "最小物攻", [7] = "最大物攻", [8] = "最小魔法", [9] = "最大魔法", [10] = "最小道术", [11] = "最大道术",
        [12] = "最小物防", [13] = "最小魔防", [36] = "最大物防", [37] = "最大魔防",
    };

    static readonly Dictionary<int, string> s_auctions = new()
    {
        [0] = "全部道具", [1] = "装备", [2] = "材料", [100] = "头盔", [103] = "腰带", [104] = "手镯", [105] = "戒指", [106] = "副手",
        [109] = "靴子", [110] = "项链", [111] = "勋章", [112] = "饰品", [113] = "斗笠", [114] = "宝珠", [115] = "主印", [116] = "副印",
        [117] = "生肖", [201] = "药品", [203] = "技能书", [204] = "其他",
    };

    public static string GetCareer(int career) => career is >= 1 and <= 3 ? Language(FirstCareer + career - 1) : "";
    public string GetOccupationString(int career) => career == 0 ? "通用" : GetCareer(career);
    public static string GetLevel(int level) => string.Format(null, Language(LevelText), level);

    public string GetAttributeStringByType(int attribute) => AttributeDefManager.GetDataByID(attribute)?.m_name ?? "";
    public string GetForgeAttributeStringByType(int attribute) =>
        s_forged.GetValueOrDefault(attribute) ?? GetAttributeStringByType(attribute);

    public string GetPkNameString(int mode) => mode is >= 1 and <= 5 ? Language(FirstFightingMode + mode - 1) : "";
    public string GetPkStateString(int mode) => s_pkPictures.ElementAtOrDefault(mode) ?? "";
    public string GetTitleTypeString(int kind) => s_titles.ElementAtOrDefault(kind) ?? "";

    public string GetAuctionTypeString(int kind) => kind switch
    {
        101 => Language(300031),
        102 => Language(300033),
        _ => s_auctions.GetValueOrDefault(kind, ""),
    };

    public static string GetCamp(int camp) => s_camps.ElementAtOrDefault(camp) ?? "";
    public static string GetSex(int sex) => s_heads.ElementAtOrDefault(sex) ?? "";
    public static string SpriteName(int id) => SpriteDefManager.GetDataByID(id)?.m_spriteName ?? "";

    /// <summary>The name without the "(Clone)" suffix.</summary>
    public static string DeleteClone(string? name) => name?.Replace("(Clone)", "", StringComparison.Ordinal) ?? "";
}
