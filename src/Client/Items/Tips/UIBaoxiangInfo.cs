namespace Willowgate;

/// <summary>What a chest holds, beside the pointer.</summary>
[Window]
public sealed class UIBaoxiangInfo : UIPanelBase<BaoxiangInfo, UIDataInfoBase>
{
    List<PropData> _contents = [];
    Vector2 _pointer;

    /// <summary>A chest without fixed contents opens nothing.</summary>
    public static void Open(int box)
    {
        var contents = PropData.Parse(BoxDefManager.GetDataByID(box)?.m_awardItems ?? "").FindAll(entry => entry.def is not null);
        if (contents.Count > 0)
            UIManager.instance.OpenUI<UIBaoxiangInfo>().SetBaoxiangData(contents);
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        m_meshController!.Show(_contents, _pointer);
    }

    void SetBaoxiangData(List<PropData> contents)
    {
        _contents = contents;
        _pointer = Input.Pointer;
        if (m_isMeshSetOver)
            m_meshController!.Show(_contents, _pointer);
    }
}

public sealed class BaoxiangInfo : UIPanelControl
{
    [Field] Sprite frame = null!;
    [Field] Grid grid = null!;
    [Field] BagItem itemSingle = null!;

    /// <summary>What the frame needs above and below the rows.</summary>
    [Field] int marginHeight = 0;

    public void Show(List<PropData> contents, Vector2 pointer)
    {
        Rows.Fill(itemSingle, contents, static (row, entry) => row.Set(entry));
        frame.Height = marginHeight + (int)((contents.Count + grid.Limit - 1) / grid.Limit * grid.CellHeight);
        frame.Owner.Position = BesidePointer.Corner(Owner, pointer, new(frame.Width, frame.Height));
    }
}
