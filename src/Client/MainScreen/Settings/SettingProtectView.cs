namespace Willowgate;

/// <summary>The page 保护: six thresholds, which the server keeps.</summary>
public sealed class SettingProtectView : Component
{
    /// <summary>In the order of `SettingData.autoSetSliderVal`.</summary>
    [Field] List<SettingSlider> hpSlider = [];

    /// <summary>The player has moved a slider, and the server does not know it yet.</summary>
    bool _isUnsent;

    protected override void OnCreated()
    {
        foreach (var row in hpSlider)
        {
            row.slider.Changed.Add(() => (row.value.Text, _isUnsent) = ($"{row.Percent}%", true));
            // After the click, which may be repeated as fast as the player likes.
            row.Committed.Add(() => After(0, Send));
        }
    }

    /// <summary>A change that was lost with the connection, or that the server would not take, is undone here too.</summary>
    protected override void OnEnabled()
    {
        Listen(() => ref SettingData.instance.Changed, ShowAnswer);
        Listen(UIEventEnum.Reconnected, ShowAnswer);
        ShowThresholds();
    }

    /// <summary>Only the last answer: the player may have pressed several times, or drag a slider now.</summary>
    void ShowAnswer()
    {
        if (!_isUnsent && !SentRequests.IsDue(static request => request is c2gs_quick_item_set))
            ShowThresholds();
    }

    void ShowThresholds()
    {
        _isUnsent = false;
        foreach (var (row, percent) in hpSlider.Zip(SettingData.instance.autoSetSliderVal))
        {
            row.slider.SetQuietly(percent / 100f);
            row.value.Text = $"{percent}%";
        }
    }

    void Send()
    {
        _isUnsent = false;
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
