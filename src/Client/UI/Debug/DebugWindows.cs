namespace Willowgate;

[Window(Band = WindowBand.Banner)]
public sealed class DebugWindows : UIPanelBase<DebugNotes, UIDataInfoBase>;

/// <summary>Shows the debug messages, one kind at a time.</summary>
public sealed class DebugNotes : UIPanelControl
{
    const int LongestNote = 300;

    [Field] Label kind = null!;
    [Field] Label notes = null!;
    [Field] ScrollView page = null!;

    DebugTypeEnum _kind = DebugTypeEnum.ResourseLog;

    public override void Show() => Step(0);

    void Step(int by)
    {
        _kind = (DebugTypeEnum)Math.Clamp((int)_kind + by, (int)DebugTypeEnum.ResourseLog, (int)DebugTypeEnum.Task);
        kind.Text = $"{_kind}";
        var lines = DebugHelper.Notes(_kind)
            .Select(note => $"{note.Time:HH:mm:ss}  {note.Text[..Math.Min(note.Text.Length, LongestNote)]}");
        notes.Text = string.Join('\n', lines.DefaultIfEmpty("暂无记录"));
        page.ToStart();
    }
}

[Window(Band = WindowBand.Banner)]
public sealed class UIGMPanel : UIPanelBase<GMPanel, UIDataInfoBase>;

/// <summary>A button for each row of `GmButtonDef`; it sends the row's command on the world channel.</summary>
public sealed class GMPanel : UIPanelControl
{
    const int WorldChannel = 2, RestrictedRow = 3;

    [Field] Button button = null!;

    public override void Show()
    {
        var rows = GmButtonDefManager.data.Values.ToList();
        bool isRestricted = Define.GmRestrictedAddress.Length > 0 && Define.GmRestrictedAddress == Game.IP;
        Rows.Fill(button, isRestricted ? [.. rows.Skip(RestrictedRow).Take(1)] : rows, static (button, row) =>
        {
            button.Owner.Below<Label>()!.Text = $"[u]{row.m_des}";
            button.Clicked.Set(() => GatewayClient.Inst.Send(new c2gs_chat { channel_id = WorldChannel, msg = row.m_gmdes }));
        });
    }
}
