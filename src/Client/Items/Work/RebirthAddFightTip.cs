namespace Willowgate;

/// <summary>After a revival in town: ways to grow stronger at the hero's level.</summary>
[Window(IsDialog = true)]
public sealed class RebirthAddFightTip : UIPanelBase<RebirthAddFightTipCtrl, UIDataInfoBase>
{
    const int MainCity = 1;

    /// <summary>The row of the lowest level that the hero has not passed.</summary>
    internal static RecomMendDef? Row =>
        RecomMendDefManager.data.Values.Where(row => row.m_level >= Helpers.level).MinBy(row => row.m_level);

    internal static void OpenAfterRevival()
    {
        if (!Helpers.instance.backCityRebirth || MapDefManager.GetDataByID(GameGlobalData.instance.mapData.m_mapID)?.m_major != MainCity)
            return;
        Helpers.instance.backCityRebirth = false;
        if (Row is not null)
            UIManager.instance.OpenUI<RebirthAddFightTip>();
    }
}

public sealed class RebirthAddFightTipCtrl : UIPanelControl
{
    /// <summary>Who is away from the keyboard goes on with what he did before he fell.</summary>
    const double IdleSeconds = 15;

    [Field] Recommendation first = null!;

    double _closesAt;

    public override void Show()
    {
        _closesAt = Clock.Time + IdleSeconds;
        if (RebirthAddFightTip.Row is not { } row)
        {
            After(0, CloseUI);
            return;
        }
        string[] icons = row.m_icon.Split(';', StringSplitOptions.RemoveEmptyEntries), jumps = row.m_recomMend.Split(';');
        Rows.Fill(first, [.. icons.Index()], (Recommendation icon, (int Index, string Entry) at) =>
            icon.Show(at.Entry, jumps.ElementAtOrDefault(at.Index)));
    }

    protected override void OnFrame()
    {
        if (Input.TouchCount > 0)
            _closesAt = Clock.Time + IdleSeconds;
        else if (Clock.Time >= _closesAt)
            CloseUI();
    }
}

/// <summary>One way to grow stronger; a click leads there.</summary>
public sealed class Recommendation : Component
{
    [Field] Sprite icon = null!;
    [Field] Label caption = null!;

    string[] _jump = [];

    /// <summary>`entry` is "atlas,picture,function"; `jump` is "1,path" or "2,window,command".</summary>
    public void Show(string entry, string? jump)
    {
        if (entry.Split(',') is not [var atlas, var picture, var function])
        {
            Log.Error($"RecomMendDef has the broken icon \"{entry}\"");
            Owner.Active = false;
            return;
        }
        _jump = jump?.Split(',') ?? [];
        icon.Atlas = TextureManager.instance.GetAtlasByName(atlas);
        icon.Picture = picture;
        caption.Text = FunctionManageItem.RowOf(function)?.m_name ?? "";
        Owner.Get<FunctionManageItem>()!.SetFuncName(function);
    }

    void OpenUITip()
    {
        UIManager.instance.CloseWindowOf(Owner);
        if (_jump is ["1", var text, ..] && int.TryParse(text, out int path))
            ItemUse.OpenPath(path, isRecommendation: true);
        else if (_jump is ["2", var window, .. var command])
            UIManager.instance.OpenUI(window)?.SetCommand(command.FirstOrDefault() ?? "");
    }
}
