using static Willowgate.CommonEnum;

namespace Willowgate;

/// <summary>The round map in the corner: the land around the hero, with a dot for each unit near him.</summary>
public sealed class MinMap : Component
{
    const float RefreshSeconds = 0.05f, CellWidth = 4.5f, DotRadius = 7;
    const int ForbiddenHereText = 70347, MostDots = 40;

    /// <summary>In a corner of the map the hero's arrow leaves the middle by this share of the radius at most.</summary>
    const float ArrowRange = 0.8f;

    [Field] Image m_minmap = null!;
    [Field] SceneObject m_player = null!, m_MonsterFlag = null!, m_PlayerFlag = null!, m_NpcFlag = null!, foldArrow = null!;
    [Field] Label m_mapname = null!, m_pos = null!;

    /// <summary>One for the disc and for each control around it; forward is folded.</summary>
    [Field] List<Tween> foldTweens = [];

    readonly List<MiniPosInfo> poslist = [];
    float frametimes;
    bool _isFolded;
    Drawn<Cell> _cell;

    [Own] public MapPicture Picture { get; private set; }

    /// <summary>The point of the picture that lies in the middle of the disc.</summary>
    [Own] public Vector3 Centre { get; private set; }

    float Radius => m_minmap.Width / 2f;

    protected override void OnCreated()
    {
        ListenAlways(SceneEventManager.instance, SceneEventEnum.ShowMap, InitMinMap);
        ListenAlways(SceneEventManager.instance, SceneEventEnum.showMiniMap, SetMinMap);
        InitMinMap(GameGlobalData.instance.mapData.m_mapID);
    }

    protected override void OnFrame()
    {
        if ((frametimes -= Clock.Delta) > 0 || MainCharacter.instance?.controller is not { } hero)
            return;
        frametimes = RefreshSeconds;
        if (_cell.Update(hero.At))
            m_pos.Text = $"({hero.At.X},{hero.At.Z})";
        Scroll(Picture.PointOf(hero.Owner.Position));
        m_player.Angles = MapPicture.ArrowAngles(hero.Owner);

        // As far as the disc reaches from any place of the arrow, in world units.
        float range = 2 * Radius / Picture.Size.Y * Picture.Rows * Define.MapGridZ;
        MonsterManager.instance.GetMonsterPos(range, poslist);
        ShowDots(m_MonsterFlag);
        PlayerManager.instance.GetPlayerPos(range, poslist);
        ShowDots(m_PlayerFlag);
        NpcManager.instance.GetNpcPos(range, poslist);
        ShowDots(m_NpcFlag);
    }

    void InitMinMap(int map)
    {
        m_mapname.Text = MapDefManager.GetDataByID(map)?.m_name ?? "";
        // A small map is drawn larger, so that it fills the disc.
        var plain = MapPicture.WithCellWidth(1).Size;
        Picture = MapPicture.WithCellWidth(Math.Max(CellWidth, 2 * Radius / Math.Min(plain.X, plain.Y)));
        frametimes = 0;
        SetMinMap();
    }

    void SetMinMap() => m_minmap.Texture = MapControl.Instance.GetMinMap();

    /// <summary>The picture stops at its edge, and the arrow moves on.</summary>
    void Scroll(Vector3 hero)
    {
        var limit = new Vector3(Vector2.Max(Picture.Size / 2 - new Vector2(Radius), default), 0);
        var offset = hero - Vector3.Clamp(hero, -limit, limit);
        if (offset.Length() is var length && length > Radius * ArrowRange)
            offset *= Radius * ArrowRange / length;
        (Centre, m_player.Position) = (hero - offset, offset);
        var share = new Vector2(2 * Radius) / Picture.Size;
        m_minmap.Part = new(Centre.AsVector2() / Picture.Size + (Vector2.One - share) / 2, share.X, share.Y);
    }

    /// <summary>Shows the positions that were just collected, with copies of that dot.</summary>
    void ShowDots(SceneObject first)
    {
        int shown = 0;
        foreach (var unit in poslist)
            if (shown < MostDots && Picture.PointOf(unit.pos) - Centre is var point && point.Length() < Radius - DotRadius)
                Rows.Take(first, shown++).Position = point;
        Rows.HideFrom(first, shown);
        poslist.Clear();
    }

    void BackCallBack()
    {
        _isFolded = !_isFolded;
        foreach (var tween in foldTweens)
            tween.Play(_isFolded);
        foldArrow.Angles = new(0, 0, _isFolded ? 180 : 0);
    }

    void ShowMapUI()
    {
        if (IMapRules.Current.Type is Map_Type.Tower or Map_Type.TeamTower)
            Helpers.SendMessage(ForbiddenHereText);
        else if (IMapRules.Current.Type == Map_Type.FightLand)
            UIMessageNew.AddString("竞技场内无法进行此操作");
        else
            UIManager.instance.OpenUI<UIMap>();
    }
}

/// <summary>Two buttons at the minimap: other players shown or hidden, and the mail.</summary>
public sealed class MiniMapOtherFunction : Component
{
    public static void EMaillButton() => UISocial.OpenMail();

    void SeeButton()
    {
        var data = GameGlobalData.instance;
        data.m_isShowPlayerMesh = !data.m_isShowPlayerMesh;
        SceneEventManager.instance.OnEvent(SceneEventEnum.ShowPlayerMesh, data.m_isShowPlayerMesh);
    }
}

/// <summary>The mark that says that other players are hidden.</summary>
public sealed class SeeButton : Component
{
    [Field] Sprite m_spr = null!;

    protected override void OnCreated()
    {
        ListenAlways(SceneEventManager.instance, SceneEventEnum.ShowPlayerMesh, See);
        m_spr.Owner.Active = !GameGlobalData.instance.m_isShowPlayerMesh;
    }

    void See(bool isShown)
    {
        SceneEventManager.instance.OnEvent(SceneEventEnum.ShowPlayerTypeChange);
        m_spr.Owner.Active = !isShown;
    }
}

/// <summary>The map's name, which fades in and out after each change of map.</summary>
public sealed class UIMapName : Component
{
    const float Seconds = 4;

    [Field] Panel m_obj = null!;
    [Field] Label m_name = null!;

    float _seconds;

    protected override void OnCreated()
    {
        ListenAlways(UIEventEnum.MapChanged, Ref);
        Ref();
    }

    protected override void OnFrame()
    {
        if (!m_obj.Owner.Active)
            return;
        _seconds += Clock.Delta;
        m_obj.Alpha = Math.Clamp(Math.Min(_seconds, Seconds - _seconds), 0, 1);
        m_obj.Owner.Active = _seconds < Seconds;
    }

    void Ref()
    {
        if (MapconfigDefManager.GetDataByID(GameGlobalData.instance.mapData.m_mapID) is { } row)
            (m_name.Text, m_obj.Alpha, m_obj.Owner.Active, _seconds) = (row.m_mapName, 0, true, 0);
    }
}
