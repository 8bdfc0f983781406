namespace Willowgate;

/// <summary>The inner power page.</summary>
public sealed class UINeiGongPanel : LadderPage
{
    public const int FunctionId = 26;
    const int GemTab = 2;

    [Field] EquipmentUpdate equipmentUpdate = null!;

    protected override int Function => FunctionId;
    protected override BottomRemindType Reminder => BottomRemindType.NeiGong;
    protected override string ActionCaption => "修炼";

    protected override int RebirthsNeeded(GrowthStep next) => next.ConditionValue;
    protected override void Send(GrowthStep next) => QieGe.SendNpcOptMsg(NpcOperation.RaiseInnerPower, $"{next.Id}");
    protected override void DrawStage(Ladder ladder) => stage.Show(Function, LevelLabel(ladder, "级"));
    protected override GrowthView View(Ladder ladder) => base.View(ladder) with { HasFoot = true };
    protected override void OnDisabled() => equipmentUpdate.Owner.Active = false;

    void OnEquipBtnClick() => equipmentUpdate.OpenNeigong(GemTab);
}
