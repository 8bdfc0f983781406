namespace Willowgate;

public enum CharacterDetailPanelType
{
    none = -1, equipmentPanel, godEquipment, sixiang, godBlessing, titlePanel, fashionPanel, reincation, evoil, neigong,
    baoji, mabi, kuangfeng, hongmo, hushen, chaoma, shengchong, binghun, zijue,
}

/// <summary>The role window: the pages of the hero, or of another player.</summary>
[Window(FullScreen = true)]
public sealed class UICharacter : UIPanelBase<Character, UIDataInfoBase>
{
    public enum CharacterTabType { Character, Raintaion, GodRing, HolyThings }

    const string RankWindow = "UIJob";

    /// <summary>The page that it showed last, and shows again when a window that was opened from it closes.</summary>
    CharacterDetailPanelType _lastPage;

    [Own] public CharacterTabType leftTab { get; private set; }
    [Own] public CharacterDetailPanelType detailPanelType { get; private set; }

    public static gs2c_rank_look? LookPlayerInfo { get => LookedAtPlayer.Record; set => LookedAtPlayer.Record = value; }
    public static bool IsLookOtherInfo => LookedAtPlayer.IsShown;

    public static Item? GetOtherPlayerEquipByPart(int part) => LookedAtPlayer.EquipmentAt(part);
    public static string GetOtherPlayerAttribute(int id) => LookedAtPlayer.AttributeText(id);
    public static int GetOtherPlayerFunctionVal(int function) => LookedAtPlayer.GrowthRow(function);

    public static List<Buff> GetOtherPlayerPetBuff() => HolyPets.instance.BuffsOf(LookPlayerInfo);

    /// <summary>The holy pets that he owns, by their buffs.</summary>
    public static Dictionary<int, GraceBaseInfo> GetOtherPlayerPetDic()
    {
        Dictionary<int, GraceBaseInfo> owned = [];
        foreach (var info in LookPlayerInfo?.all_shen ?? [])
            if (GraceBaseInfo.Of(info.buff_id) is { } kind)
                owned[kind.id] = kind;
            else
                Log.Warn($"没有宠物buffid = {info.buff_id}");
        return owned;
    }

    public static CharacterTabType TabOf(CharacterDetailPanelType page) => page switch
    {
        >= CharacterDetailPanelType.shengchong => CharacterTabType.HolyThings,
        >= CharacterDetailPanelType.baoji => CharacterTabType.GodRing,
        >= CharacterDetailPanelType.reincation => CharacterTabType.Raintaion,
        _ => CharacterTabType.Character,
    };

    public static CharacterDetailPanelType FirstPageOf(CharacterTabType tab) => tab switch
    {
        CharacterTabType.Raintaion => CharacterDetailPanelType.reincation,
        CharacterTabType.GodRing => CharacterDetailPanelType.baoji,
        CharacterTabType.HolyThings => CharacterDetailPanelType.shengchong,
        _ => CharacterDetailPanelType.equipmentPanel,
    };

    /// <summary>Opens the window on a page of the hero.</summary>
    public static void OpenOwn(CharacterDetailPanelType page)
    {
        LookPlayerInfo = null;
        UIManager.instance.OpenUI<UICharacter>().OpenPanel(TabOf(page), page);
    }

    /// <summary>Forgets the other player, unless the next frame finds a window that shows him: windows
    /// hide before their successor opens.</summary>
    internal static void ReleaseLookedAtPlayer()
    {
        if (LookPlayerInfo is not { } record)
            return;
        TimeTaskManager.instance.AddTask(_ =>
        {
            if (LookPlayerInfo == record && !UIManager.instance.IsShown(nameof(UICharacter)) && !UIManager.instance.IsShown(RankWindow))
                LookPlayerInfo = null;
        }, 0, null);
    }

    /// <summary>A page that does not lie under the tab gives way to the tab's first.</summary>
    public void OpenPanel(CharacterTabType tab, CharacterDetailPanelType page)
    {
        leftTab = Enum.IsDefined(tab) ? tab : CharacterTabType.Character;
        bool isUnderTab = page != CharacterDetailPanelType.none && Enum.IsDefined(page) && TabOf(page) == leftTab;
        detailPanelType = isUnderTab ? page : FirstPageOf(leftTab);
        if (m_isMeshSetOver)
            m_meshController!.OpenPanel();
    }

    /// <summary>"tab;page", by names or numbers.</summary>
    public override void SetCommand(string Command)
    {
        LookPlayerInfo = null;
        if (Command.Split(';') is [var first, var second] && Enum.TryParse(first, out CharacterTabType tab)
            && Enum.TryParse(second, out CharacterDetailPanelType page))
            OpenPanel(tab, page);
        else
            OpenPanel(CharacterTabType.Character, CharacterDetailPanelType.equipmentPanel);
    }

    public override void Show()
    {
        if (UIManager.instance.IsReturning)
            (leftTab, detailPanelType) = (TabOf(_lastPage), _lastPage);
        base.Show();
    }

    public override void Hide()
    {
        base.Hide();
        _lastPage = detailPanelType;
        (leftTab, detailPanelType) = (CharacterTabType.Character, CharacterDetailPanelType.equipmentPanel);
        ReleaseLookedAtPlayer();
    }
}
