namespace Willowgate;

/// The page 保护: six thresholds, which the server keeps.
public sealed class SettingProtectView : Component
{
    /// In the order of `SettingData.autoSetSliderVal`.
    [Field] List<SettingSlider> hpSlider = [];

    protected override void OnCreated()
    {
        foreach (var row in hpSlider)
        {
            row.slider.Changed.Add(() => row.value.Text = $"{row.Percent}%");
            // After the click, which may be repeated as fast as the player likes.
            row.Committed.Add(() => After(0, Send));
        }
    }

    /// A change that was lost with the connection, or that the server would not take, is undone here too.
    protected override void OnEnabled()
    {
        Listen(() => ref SettingData.instance.Changed, ShowAnswer);
        Listen(UIEventEnum.Reconnected, ShowThresholds);
        ShowThresholds();
    }

    /// Only the last answer: the player may have pressed several times.
    void ShowAnswer()
    {
        if (!SentRequests.IsDue(static request => request is c2gs_quick_item_set))
            ShowThresholds();
    }

    void ShowThresholds()
    {
        foreach (var (row, percent) in hpSlider.Zip(SettingData.instance.autoSetSliderVal))
        {
            row.slider.SetQuietly(percent / 100f);
            row.value.Text = $"{percent}%";
        }
    }

    void Send()
    {
        var request = new c2gs_quick_item_set();
        request.hp.AddRange(hpSlider.Select(static row => new properity { id = row.Percent }));
        GatewayClient.Inst.Send(request);
    }

    void ClickDefalut()
    {
        SettingToggle.ResetAll(Owner);
        SettingData.instance.SetDefalutData();
        ShowThresholds();
        Send();
    }
}
