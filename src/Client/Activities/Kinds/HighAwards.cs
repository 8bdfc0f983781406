using System.Globalization;
using static Willowgate.ActivityPrizeState_Type;

namespace Willowgate;

/// <summary>The seven days in a strip, and the chosen day's prize with a large picture or model.</summary>
public sealed class HighAwards : ActivityPanelBase
{
    public const int DayText = 30047;

    [Field] HighAwardsItem dayItem = null!;
    [Field] Label _curdayDes = null!, _curNameLab = null!;
    [Field] Sprite _itemTex = null!;
    [Field] ModelPreview _modleParent = null!;
    [Field] Prop _rewards = null!;
    [Field] Button claimDay = null!;

    /// <summary>0 follows the current day.</summary>
    int _curDay;

    PrizeData? Chosen =>
        m_data is HighAwardsManager days ? days.GetActivityPrizeData(_curDay > 0 ? _curDay : Math.Max(days.m_day, 1)) : null;

    public override void Init(ActivityDataBase? data)
    {
        _curDay = 0;
        base.Init(data);
    }

    public void ClickCurDay(int day)
    {
        _curDay = day;
        Draw();
    }

    protected override void Draw()
    {
        if (m_data is not HighAwardsManager days)
            return;
        var chosen = Chosen;
        Rows.Fill(dayItem, [.. days.prize.OrderBy(static prize => prize.prizeIndex)], (item, prize) =>
            item.SetData(prize, prize == chosen));
        _curdayDes.Text = chosen is null ? "" : ActivityTexts.Of(DayText, chosen.prizeIndex);
        _curNameLab.Text = chosen?.props.FirstOrDefault()?.def?.m_name ?? "";
        _rewards.Fill(chosen?.props ?? []);
        claimDay.Usable = chosen is { prizeState: Can };
        claimDay.Caption!.Text = ActivityTexts.Of(chosen?.prizeState switch
        {
            Can => ActivityTexts.ID_Social_MailReceive,
            Yet => ActivityTexts.ID_SignIn_YetReceive,
            _ => ActivityTexts.ID_Activity_NotCanReceive,
        });
        DrawHeadline(chosen?.prizeIndex ?? 0, days.Args.Split(';'));
    }

    /// <summary>A day's cell is "1,picture", or "2,resource type,name,x,y,three angles,scale in hundredths".</summary>
    void DrawHeadline(int day, string[] cells)
    {
        string[] fields = (cells.ElementAtOrDefault(day - 1) ?? "1,").Split(',');
        _itemTex.Picture = fields is ["1", var picture, ..] ? picture : "";
        _modleParent.Owner.Active = fields[0] != "1";
        if (fields[0] == "1")
            return;
        float[] numbers =
            [.. fields.Skip(3).Select(static text => float.TryParse(text, CultureInfo.InvariantCulture, out float number) ? number : 0)];
        if (numbers is [var x, var y, var pitch, var yaw, var roll, var scale, ..] && Enum.TryParse(fields[1], out ResourceType type))
            _modleParent.ShowModel(fields[2], type, new(x, y, 0), new(pitch, yaw, roll), scale / 100);
        else
        {
            _modleParent.Clear();
            Log.Error($"模型显示配置错误day=:{day}");
        }
    }

    void ClickGetReward()
    {
        if (Chosen is { prizeState: Can } prize)
            Claim(prize);
    }
}

public sealed class HighAwardsItem : Component
{
    [Field] Sprite _icon = null!;
    [Field] Label nameLab = null!, dayDes = null!;
    [Field] SceneObject _sign = null!, redPoint = null!, selected = null!;

    int curDay;

    public void SetData(PrizeData prize, bool isChosen)
    {
        var headline = prize.props.FirstOrDefault()?.prop;
        curDay = prize.prizeIndex;
        dayDes.Text = ActivityTexts.Of(HighAwards.DayText, curDay);
        (nameLab.Text, _icon.Picture) = (headline?.Name ?? "", headline?.Icon ?? "");
        _icon.Color = prize.prizeState == Yet ? new(0, 0, 0, 1) : Vector4.One;
        (_sign.Active, redPoint.Active, selected.Active) = (prize.prizeState == Yet, prize.prizeState == Can, isChosen);
    }

    void OnClick() => Owner.Above<HighAwards>()!.ClickCurDay(curDay);
}
