using System.Globalization;

namespace Willowgate;

public partial class Helpers
{
    /// False during the cooldown of the mount button.
    public bool CanMountAgain { get; set; } = true;

    /// For a moment after mounting, stick and presses on the ground do nothing.
    public bool IsMounting { get; set; }

    /// Asks the server to mount (the mount ridden last, or his best if he has ridden none) or to dismount.
    public void UpOrDownMount(bool mount)
    {
        if (MainCharacter.instance?.controller is not { } hero)
            return;
        var record = hero.m_info;
        if (!mount)
        {
            if (record.m_mountConfigID > 0)
            {
                TempMountId = record.m_mountConfigID;
                Ride(0);
            }
            return;
        }
        if (CannotUseMountByMap || (TempMountId < 1 && record.m_mountConfigID > 0))
            return;
        if (hero.mDead || hero.FsmMachine.IsOrWillBe(CharacterStateType.SKILL_STATE))
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "战斗中不能骑马");
        else
            Ride(TempMountId < 1 ? record.m_mount : TempMountId);
    }

    static void Ride(int mount) =>
        NpcOperations.Send(NpcOperation.Ride, mount);
}
