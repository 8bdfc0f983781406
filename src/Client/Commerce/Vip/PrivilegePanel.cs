namespace Willowgate;

/// <summary>A page for each VIP level: what it gives, and its daily reward.</summary>
public sealed class PrivilegePanel : Component
{
    [Field] Label pageTitle = null!;
    [Field] VipPicture picture = null!;
    [Field] VIPRewardItem reward = null!;
    [Field] SceneObject dailycanGet = null!, m_dailyIsGet = null!, tooLow = null!;
    [Field] Button m_lastPage = null!, m_nextPage = null!;

    int m_curPage = 1;

    static VIPHelper Levels => VIPHelper.instance;

    public void RefreshDailyAward(int page)
    {
        if (Levels.Datas.ElementAtOrDefault(page) is not { m_info: { } row } level)
            return;
        m_curPage = page;
        pageTitle.Text = $"VIP{page} 特权";
        Rows.Fill(picture, [.. row.m_picture.Split(';').Take(3)], (VipPicture frame, string name) => frame.Show(name, row));
        Rows.Fill(reward, level.DailyReward, static (cell, award) => cell.Init(award));
        dailycanGet.Active = level.dailyState == VipAwardState_Type.DayilyCanGet;
        m_dailyIsGet.Active = level.dailyState == VipAwardState_Type.DayilyIsGet;
        tooLow.Active = level.dailyState == VipAwardState_Type.DayilyCantGet;
        m_lastPage.Usable = page > 1;
        m_nextPage.Usable = level.CanLevelUP;
    }

    protected override void OnEnabled()
    {
        Listen(UIVipPrepaidBroadcastEvent.instance, VIPBroadcast.PageMove, (Action<int>)RefreshDailyAward);
        Listen(UIVipPrepaidBroadcastEvent.instance, VIPBroadcast.GetDailyReward, (Action<int>)GetRewardOK);
        Listen(UIEventEnum.VipDailyRewardChanged, () => RefreshDailyAward(m_curPage));
        RefreshDailyAward(Levels.PageToShow);
    }

    void GetRewardOK(int level) => RefreshDailyAward(Levels.PageToShow);
    void NextPage() => RefreshDailyAward(m_curPage + 1);
    void LastPage() => RefreshDailyAward(m_curPage - 1);

    void ReviceDaily()
    {
        var state = Levels.Datas.ElementAtOrDefault(m_curPage)?.dailyState;
        if (state != VipAwardState_Type.DayilyCanGet)
            UIMessageNew.AddString(state == VipAwardState_Type.DayilyIsGet ? "您已经领取过了" : "未满足领取条件");
        else
            Levels.ClaimDailyReward(m_curPage);
    }

    void PrepaidBtnCallBack() => VipRushManager.OpenUIRecharge<UIRecharge, UIVipPrepaid>(isPush: true);
}

/// <summary>One picture of a level, with the words for the privilege that it shows.</summary>
public sealed class VipPicture : Component
{
    [Field] Sprite icon = null!;
    [Field] Label caption = null!;

    public void Show(string picture, VipDef row)
    {
        icon.Picture = picture;
        caption.Text = picture switch
        {
            "vip.recycle" => "自动回收装备",
            "vip.auction" => $"可同时寄售{row.m_auctionHouseNum}件物品",
            "vip.fly" => "寻路飞行不耗小飞鞋",
            "vip.gift" => "每日领取专属礼包",
            _ => "",
        };
    }
}

/// <summary>A reward in the `ItemCell` of the same object.</summary>
public sealed class VIPRewardItem : Prop
{
    public void Init(VipAward award) => Set(new(award.itemId, award.number));
}
