namespace Willowgate;

/// <summary>Events between the parts of the settings window.</summary>
public enum SettingBroadcast
{
    Show, Hide, BtnType_Click, Refresh_MedicineList, Update_Music, Medicine_Select, Init, TopBtn_Ref, InitAD, ChangeQuickKey,
    Close_Medicine,
}

[Scripted]
public sealed class UISystemSettingBroadcastEvent : EventControler<SettingBroadcast>;

[Scripted]
public sealed class UISSBE : SingleInstance<UISystemSettingBroadcastEvent>;
