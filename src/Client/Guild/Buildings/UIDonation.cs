namespace Willowgate;

/// <summary>The three ways to donate. It closes after the day's last donation.</summary>
public sealed class UIDonation : GuildPage
{
    const int LeftText = 600041, NoneLeftText = 70157;

    [Field] List<UIDonationNode> m_node = [];
    [Field] Label m_text = null!;

    protected override void OnShown()
    {
        Listen(UIEventEnum.GuildDonated, Refresh);
        foreach (var (card, row) in m_node.Zip(DonationDefManager.data.Values))
            card.SetData(row);
    }

    /// <summary>The count begins anew each day.</summary>
    protected override void Ask() => Guild.SendMsgToGetGuildInfo();

    protected override void Draw() => m_text.Text = GuildDialog.Text(LeftText, Guild.DonationsLeft);

    void Refresh()
    {
        if (Guild.DonationsLeft == 0)
            Close();
    }

    void Close() => Owner.Active = false;
    void Give1() => Give(1);
    void Give2() => Give(2);
    void Give3() => Give(3);

    static void Give(int type)
    {
        if (Guild.DonationsLeft == 0)
            GuildDialog.Notice(NoneLeftText);
        else
            GatewayClient.Inst.Send(new c2gs_devote_league { type = type });
    }
}

/// <summary>One way to donate: its price, the funds for the guild and the contribution for the player.</summary>
public sealed class UIDonationNode : Component
{
    [Field] Label m_name = null!, m_cost = null!, m_get1 = null!, m_get2 = null!;
    [Field] Sprite m_type = null!;

    public void SetData(DonationDef row)
    {
        m_name.Text = Helpers.Language(row.m_name);
        (m_cost.Text, m_get1.Text, m_get2.Text) = ($"{row.m_cost}", $"{row.m_get1}", $"{row.m_get2}");
        m_type.Picture = row.m_costtype == (int)Currency_Type.Coin ? "1icon_jingbi" : "zhuanshi_icon";
    }
}
