namespace Willowgate;

/// <summary>The holy-pet page of the role window. Buffs that share a model are one pet.
/// `UIPetControll` commands the summoned beasts.</summary>
public sealed class UIPetController : GrowthPage
{
    const int Hour = 3600, Minute = 60;

    [Field] GraceItem icon_item = null!;
    [Field] GrowthStage stage = null!;
    [Field] ModelPreview preview = null!;
    [Field] Vector3 modelAngles = default;
    [Field] float modelScale = 1;
    [Field] Label txt_bonuses = null!, txt_timer = null!, activation = null!, source = null!;
    [Field] SceneObject _btnFollow = null!, _btnnotFollow = null!;

    GraceBaseInfo? _selected;
    Buff? _buff;
    DelayedCall? _clock;

    static GraceBaseInfo[] Pets => [.. GraceBaseInfo.All.DistinctBy(kind => kind.resourceName)];

    /// <summary>The model of the pet that follows the shown player.</summary>
    static string? Following => GraceBaseInfo.Of(LookedAtPlayer.Record?.shenchong ?? Helpers.PlayerInfo.curBuff)?.resourceName;

    public static string TimeLeftText(int seconds) =>
        "剩余时间: " + (seconds > Hour ? $"{seconds / Hour}h" : seconds > Minute ? $"{seconds / Minute}m" : $"{seconds}s");

    protected override void OnEnabled()
    {
        var owned = IsOwn
            ? GraceBaseInfo.All.Where(kind => MainCharacterBuffs.instance.GetBuff(kind.id) is not null)
            : GraceBaseInfo.All.Intersect(UICharacter.GetOtherPlayerPetDic().Values);
        string? first = Following ?? owned.FirstOrDefault()?.resourceName;
        _selected = Array.Find(Pets, pet => pet.resourceName == first) ?? Pets.FirstOrDefault();
        Listen(UIEventEnum.GraceUpdate, Redraw);
        Listen(UIEventEnum.BuffsChanged, Redraw);
        _clock = Every(1, 1, SetTime, real: true);
        base.OnEnabled();
    }

    protected override void OnDisabled() => _clock?.Cancel();

    public void ItemClick(GraceBaseInfo pet)
    {
        _selected = pet;
        Draw();
    }

    protected override void Draw()
    {
        string model = _selected?.resourceName ?? "";
        Rows.Fill(icon_item, Pets, (row, pet) => row.Show(pet, pet == _selected, IsOwn && pet.resourceName == Following));
        _buff = HolyPets.ShownBuffOf(model);
        var row = _buff?.def ?? BuffDefManager.GetDataByID(_selected?.id ?? 0);
        stage.Show("", row?.m_name ?? "暂未开放", "", "");
        preview.ShowModel(model, ResourceType.DownPetRes, angles: modelAngles, scale: modelScale);
        txt_bonuses.Text = row?.m_desc ?? "";
        activation.Text = Judged(_buff is null ? "未激活" : "已激活", _buff is not null);
        source.Text = IsOwn && _buff is null && row is not null ? $"使用“{row.m_name}”激活{(IsSold(row.m_id) ? "，商城有售" : "")}" : "";
        _btnFollow.Active = IsOwn && _buff is not null && model != Following;
        _btnnotFollow.Active = IsOwn && _buff is not null && model == Following;
        SetTime();
    }

    static bool IsSold(int pet) => ShopDefManager.data.Values.Any(entry =>
        ItemDefManager.GetDataByID(entry.m_itemId) is { Use: ItemUse_Type.HolyPet } item && item.m_param1 == pet);

    void SetTime() =>
        txt_timer.Text = _buff is { m_totalTime: > 0 } buff && buff.GetTime() >= 1 ? TimeLeftText((int)buff.GetTime()) : "激活后属性加成";

    void SummonedPets()
    {
        if (_buff is null)
            GrowthTips.Show("请激活圣宠!");
        else
            HolyPets.Summon(_buff.m_id);
    }

    void NotSummonedPets() => HolyPets.Summon(0);
}

/// <summary>One holy pet in the list.</summary>
public sealed class GraceItem : Component
{
    [Field] Sprite icon = null!;
    [Field] Label title = null!, state = null!;
    [Field] SceneObject select_kuang = null!;

    GraceBaseInfo? _pet;

    public void Show(GraceBaseInfo pet, bool isSelected, bool isFollowing)
    {
        _pet = pet;
        icon.Picture = pet.icon;
        title.Text = BuffDefManager.GetDataByID(pet.id)?.m_name ?? "";
        state.Text = isFollowing ? "跟随中" : HolyPets.ShownBuffOf(pet.resourceName) is null ? "未激活" : "已激活";
        select_kuang.Active = isSelected;
    }

    void OnClick() => Owner.Above<UIPetController>()!.ItemClick(_pet!);
}
