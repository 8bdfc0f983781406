namespace Willowgate;

/// <summary>Offers to wear a title that was just gained.</summary>
[Window(IsDialog = true)]
public sealed class UITitleTips : UIPanelBase<TitleOffer, UIDataInfoBase>
{
    [Own] public TitleDef? Title { get; private set; }

    public void SetTitleInfo(int id)
    {
        Title = TitleDefManager.GetDataByID(id);
        m_meshController?.Show();
    }

    [MessageHandler]
    static void Processergs2c_get_title(gs2c_get_title message)
    {
        if (TitleDefManager.GetDataByID(message.title_id) is not { } row)
        {
            Log.Warn($"TitleDef has no row {message.title_id}");
            return;
        }
        UIMessageNew.AddString($"获得称号{row.m_name}");
        UTitleData.instance.Gain(row.m_id);
        UIEventManager.instance.OnEvent(UIEventEnum.TitleGained, message);
        if (row.m_type == (int)Title_Type.Wearable)
            UIManager.instance.OpenUI<UITitleTips>().SetTitleInfo(row.m_id);
    }
}

public sealed class TitleOffer : UIPanelControl
{
    [Field] AnimationExcelController _titleIcon = null!;

    TitleDef? Title => Owner.Above<UITitleTips>()?.Title;

    public override void Show()
    {
        string frames = IMapRules.Current.Type == Map_Type.AreaFight ? "" : Title?.m_icon ?? "";
        _titleIcon.Owner.Active = frames.Length > 0;
        _titleIcon.SwitchSprite(frames);
    }

    void UseCallBack()
    {
        if (Title is { } title)
            UTitleData.Wear(title.m_id);
        CloseUI();
    }
}
