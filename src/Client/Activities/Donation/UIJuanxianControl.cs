using System.Globalization;

namespace Willowgate;

/// <summary>The dialog in which the amount of a donation is chosen, in the window and in the hall.</summary>
public sealed class UIJuanxianControl : Component
{
    const int SmallStep = 10, LargeStep = 100, MaximumText = 70159, NotEnoughText = 900220;

    [Field] TextField m_input = null!;
    [Field] Label terms = null!;

    DonationActivityData _donation = null!;

    int Count
    {
        get => int.TryParse(m_input.Value, NumberStyles.None, CultureInfo.InvariantCulture, out int count) ? count : 0;
        set => m_input.Value = $"{value}";
    }

    string CurrencyName => ItemManager.GetMoneyNameByType(_donation.donateType);

    public void Open(DonationActivityData donation, int amount)
    {
        _donation = donation;
        Owner.Active = true;
        Count = amount;
        DrawTerms();
    }

    public void CloseCallBack() => Owner.Active = false;

    public void Submit() => Count = _donation.Correct(Count);

    protected override void OnEnabled() => Listen(() => ref EventDeleManager.instance.player_data, _ => DrawTerms());

    void DrawTerms() => terms.Text = $"拥有{CurrencyName}{_donation.Owned}，每次至少捐献{_donation.minLimit}";

    /// <summary>An amount that has to be corrected is not sent: the player sees the new one first.</summary>
    public void Buy()
    {
        int wanted = Count;
        if (_donation.Owned < Math.Max(_donation.minLimit, 1))
        {
            UIMessageNew.AddString(ActivityTexts.Of(NotEnoughText, CurrencyName));
            UIHelper.ShowNoMoney(_donation.donateType, _donation.minLimit);
            return;
        }
        Submit();
        if (Count != wanted)
            return;
        DonationActivityData.Donate(wanted);
        CloseCallBack();
    }

    void AddCount() => Add(SmallStep);
    void SubCount() => Add(-SmallStep);
    void MaxBtnCallBack() => Add(LargeStep);
    void MinBtnCallBack() => Add(-LargeStep);

    void Add(int step)
    {
        if (step > 0 && Count >= _donation.Owned)
            UIMessageNew.AddString(Helpers.Language(MaximumText));
        else
            Count = (int)Math.Clamp((long)Count + step, 0, Math.Max(_donation.Owned, 0));
    }
}
