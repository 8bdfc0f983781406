namespace Willowgate;

[Window]
public sealed class UIKuangbao : UINpc;

[Window]
public sealed class UIQieGe : UINpc;

[Window]
public sealed class UICastleDonate : UINpc;

[Window]
public sealed class UILevelBreak : UINpc;

/// <summary>The page of five services: exchange, rage power, castle donation, level break and the devils' insurance. A template gives it
/// the widgets of one of them, and it asks the server for what those show.</summary>
public sealed class QieGe : Component
{
    const int ExchangeGold = 300, RageGold = 100;
    const int NoGoldText = 90049, DonationText = 10040680, BreakTimeText = 10040697, ForgeCostText = 10040720, ForgeLevelText = 10040721;
    const float WinnerShare = 0.7f;

    [Field] Label? donationTotal = null, winnerShare = null, loserShare = null;
    [Field] Label? breakTime = null;
    [Field] SceneObject? breakOffers = null;
    [Field] Label? fiveState = null, tenState = null, forgeCost = null, forgeLevel = null;
    [Field] Label? rageCost = null, rageState = null;
    [Field] AttributeList? attrList = null;
    [Field] SceneObject? rageOpen = null;
    [Field] List<SceneObject> panels = [];

    gs2c_get_bigdevil_data? curBigInfo;

    public static bool SendNpcOptMsg(NpcOperation operation, string content) => NpcOperations.Send(operation, content);

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.BerserkTitle, UpdateKuangbaoSate);
        Listen(UIEventEnum.CastleDonationTotal, ShowCurDonate);
        Listen(UIEventEnum.LevelBreakTime, ShowPlayerLevBreakTime);
        Listen(() => ref EventDeleManager.instance.bigDevil_data, ShowBigDeilvInfo);
        Listen(() => ref EventDeleManager.instance.player_data, _ => UpdateKuangbaoSate());
        curBigInfo = null;
        UpdateKuangbaoSate();
        if (attrList is not null)
            FunctionDetailTip.SetAttrGrid(attrList, Rage_powerDefManager.GetDataByID(1)?.m_rpg_add ?? "");
        this.AskWhileShown(Ask);
    }

    void Ask()
    {
        if (donationTotal is not null)
            SendNpcOptMsg(NpcOperation.AskCastleDonation, "");
        if (breakTime is not null)
            SendNpcOptMsg(NpcOperation.AskBreak, "");
        if (fiveState is not null)
            SendNpcOptMsg(NpcOperation.AskInsurance, "");
    }

    /// <summary>For the buttons that only send an operation: the donations, the castle reward, the three level breaks.</summary>
    void Request(NpcOperation operation) => SendNpcOptMsg(operation, "");

    void UpdateKuangbaoSate()
    {
        bool isOwned = Helpers.PlayerInfo.isHaveKuangbaoTitle;
        int gold = Helpers.playerData.m_gold;
        rageOpen?.Active = !isOwned;
        rageState?.Text = isOwned ? "已开启" : "未开启";
        rageCost?.Text = $"[{(gold >= RageGold ? "5EFB19" : "FA1920")}]{gold}[-]/{RageGold}";
    }

    void OnClickKuangBaoUI(int index)
    {
        for (int i = 0; i < panels.Count; i++)
            panels[i].Active = i == index;
    }

    void OpenKuangbao() => Request(NpcOperation.BuyRage);

    void ShowCurDonate(int total)
    {
        int won = (int)(total * WinnerShare);
        donationTotal?.Text = GrowthTips.Format(DonationText, total);
        winnerShare?.Text = $"胜利方:{won}";
        loserShare?.Text = $"失败方:{total - won}";
    }

    void ShowPlayerLevBreakTime(int time)
    {
        breakOffers?.Active = time >= 0;
        breakTime?.Text = time < 0 ? "您已突破" : GrowthTips.Format(BreakTimeText, time);
    }

    void ShowBigDeilvInfo(gs2c_get_bigdevil_data record)
    {
        curBigInfo = record;
        forgeCost?.Text = GrowthTips.Format(ForgeCostText, record.cost);
        forgeLevel?.Text = GrowthTips.Format(ForgeLevelText, record.lev);
        fiveState?.Text = record.toubao5state != 0 ? "已投保" : "未投保";
        tenState?.Text = record.toubao10state != 0 ? "已投保" : "未投保";
    }

    void BigToubao5() => Insure(NpcOperation.InsureFive, isBought: curBigInfo is not { toubao5state: 0, toubao10state: 0 });
    void BigToubao10() => Insure(NpcOperation.InsureTen, isBought: curBigInfo is not { toubao10state: 0 });

    void Insure(NpcOperation operation, bool isBought)
    {
        if (curBigInfo is null)
            return;
        if (isBought)
            GrowthTips.Show("您已经投过保了");
        else
            Request(operation);
    }

    void GotoDuanzao() => SendNpcOptMsg(NpcOperation.TrainDevil, "6");

    void ExchangeQieGe()
    {
        if (Helpers.playerData.m_gold >= ExchangeGold)
            Request(NpcOperation.ExchangeGold);
        else
            _ = IStage.Current.Confirm(Helpers.Language(NoGoldText), confirmsLeft: true);
    }
}
