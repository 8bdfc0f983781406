namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The number of the emoji's code.</summary>
    public static readonly UIEvent<int> EmojiPicked = new(60022);
}

/// <summary>The emoji picker: a cell for each row of the table.</summary>
public sealed class EmojiListNode : UINodeList<EmojiItem>
{
    protected override void OnStart()
    {
        base.OnStart();
        EmojiDef[] rows = [.. EmojiDefManager.data.Values];
        CreateNode1(rows.Length, () =>
        {
            for (int i = 0; i < rows.Length; i++)
                Rows.Take(m_node, i).OnInfo(rows[i]);
        });
    }
}

public sealed class EmojiItem : Component
{
    EmojiDef? _row;

    public void OnInfo(EmojiDef row)
    {
        _row = row;
        Owner.Get<Sprite>()!.Picture = row.m_icon_name;
    }

    void OnSelect()
    {
        if (_row is not null)
            UIEventManager.instance.OnEvent(UIEventEnum.EmojiPicked, _row.m_id - 1);
    }
}
