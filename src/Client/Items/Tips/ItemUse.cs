namespace Willowgate;

/// <summary>What using an item leads to: a request, a question first, or a window.</summary>
public static class ItemUse
{
    const int TeamDetail = 8, ExperienceDetail = 2, NoSummonsMap = 301, TenThousand = 10_000;
    const int TopLevelText = 902351, NoTeamText = 920301, BatchExperienceText = 30082, SellText = 40022;
    const int WrongMapText = 10162, NoSummonsText = 10163, SafeAreaText = 10165, PaidSummonText = 10155, FreeSummonText = 906301;

    /// <summary>The warning under the question whether to sell, by quality.</summary>
    static readonly int[] s_qualityWarnings = [750001, 750002, 750003, 750004, 750005, 750009, 750010];

    public static void Use(Item item)
    {
        if (item is { GetItemType: ITEM_TYPE.EXPEND_ITEM, Param5: > 0 })
        {
            OpenPath(item.Param5);
            return;
        }
        if (item.UseType == (int)ItemUse_Type.Blessing)
            OpenCharacterPage("0;3");
        if (ItemActions.IsScroll(item))
            UseScroll(item);
        else if (item.GetItemType == ITEM_TYPE.SUMMON_ITEM)
            CallBoss(item);
        else if (item is { GetItemType: ITEM_TYPE.EXPEND_ITEM, detailtype: TeamDetail } && Relations.instance.Team().Count == 0)
            UIMessageNew.AddString(Helpers.Language(NoTeamText));
        else if (!RefusesExperience(item))
            ItemActions.Use(item);
    }

    public static async void UseMany(Item item, int count)
    {
        if (RefusesExperience(item))
            return;
        if (!IsExperience(item)
            || await IStage.Current.Confirm(Text(BatchExperienceText, item.Name, count, (long)count * (item.Param1 / TenThousand))))
            ItemActions.Use(item, count);
    }

    /// <summary>Rings and fashion are put on from their own pages.</summary>
    public static void Wear(Item item)
    {
        if (item.Equipment == (int)EquipPart.MaBiKing)
            OpenCharacterPage("2;10");
        else if (item.IsFashion)
            OpenCharacterPage("0;5");
        else
            ItemActions.Equip(item);
    }

    public static async void Sell(Item item)
    {
        string warning = s_qualityWarnings.ElementAtOrDefault(item.Quality - 1) is > 0 and var text ? "\n" + Helpers.Language(text) : "";
        // The stack may grow during the question.
        int count = item.Number;
        if (await IStage.Current.Confirm($"{Helpers.Language(SellText)}{item.ColouredName}*{count}？{warning}"))
            ItemActions.Sell(item, count);
    }

    /// <summary>At the top level an experience item is refused in words.</summary>
    public static bool RefusesExperience(Item item)
    {
        if (!IsExperience(item) || Helpers.level != Helpers.globalVariable?.m_minLevel)
            return false;
        UIHelper.ShowHintOnlyOK(Helpers.Language(TopLevelText));
        return true;
    }

    /// <summary>Opens the window that a row of `GetpathDef` names. A recommendation leaves other windows open, and takes the command of a
    /// path to the reward hall as the activity to show.</summary>
    public static void OpenPath(int path, bool isRecommendation = false)
    {
        if (GetpathDefManager.GetDataByID(path) is not { } row)
        {
            Log.Warn($"没有对应的路径id === {path}");
            return;
        }
        if (row.m_uIName == RewardHallLink.Window)
        {
            RewardHallLink.instance.Open(isRecommendation && int.TryParse(row.m_command, out int activity) ? activity : 0);
            return;
        }
        if (!isRecommendation)
            UIManager.instance.CloseAllUI();
        var window = UIManager.instance.OpenUI(row.m_uIName);
        if (row.m_command.Length > 0)
            window?.SetCommand(row.m_command);
    }

    internal static string Text(int id, params object[] values) => string.Format(null, Helpers.Language(id), values);

    static bool IsExperience(Item item) => item is { GetItemType: ITEM_TYPE.NORMAL_ITEM, detailtype: ExperienceDetail };

    /// <summary>The bag comes back when that window closes.</summary>
    static void OpenCharacterPage(string tabAndPage)
    {
        UIManager.instance.OpenUI("UICharacter")?.SetCommand(tabAndPage);
        UIManager.instance.PushRelevan("UICharacter", "UIPlayerBag");
    }

    static async void UseScroll(Item item)
    {
        if (ItemActions.LeavesMap(item) && !await Travel.ConfirmLeaving())
            return;
        UIRootInstrance.instance.ShieldAllUI(true);
        UIRootInstrance.instance.bIsBottomFlag = false;
        UIManager.instance.CloseAllUI();
        ItemActions.Use(item);
    }

    static async void CallBoss(Item item)
    {
        if (CallBossDefManager.GetDataByID(item.ItemID) is not { } call
            || MonsterPropertyDefManager.GetDataByID(call.m_monsterid) is not { } boss)
        {
            Log.Warn($"Item {item.ItemID} has no row in CallBossDef, or its monster has none");
            return;
        }
        int map = GameGlobalData.instance.mapData.m_mapID;
        if (call.m_mapid != 0 ? map != call.m_mapid : map == NoSummonsMap)
        {
            UIHelper.ShowHintOnlyOK(Helpers.Language(call.m_mapid != 0 ? WrongMapText : NoSummonsText));
            return;
        }
        string question = call.m_gold != 0
            ? Text(PaidSummonText, call.m_gold, item.Name, boss.m_name, call.m_bindgold)
            : Text(FreeSummonText, item.Name, boss.m_name);
        if (!await IStage.Current.Confirm(question))
            return;
        if (Helpers.playerData.m_gold < call.m_gold)
            UIHelper.ShowNoMoney(Currency_Type.Gold, 0);
        else if (Helpers.PlayerInfo.m_bInSafeArea)
            UIHelper.ShowHintOnlyOK(Helpers.Language(SafeAreaText));
        else
            ItemActions.Use(item);
    }
}
