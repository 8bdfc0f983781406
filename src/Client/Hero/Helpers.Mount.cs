using System.Globalization;

namespace Willowgate;

public partial class Helpers
{
    /// <summary>False during the cooldown of the mount button.</summary>
    public bool CanMountAgain { get; set; } = true;

    /// <summary>For a moment after mounting, stick and presses on the ground do nothing.</summary>
    public bool IsMounting { get; set; }

    /// <summary>Asks the server to mount (the mount ridden last, or his best if he has ridden none) or to dismount.
    /// False when he cannot mount now.</summary>
    public bool UpOrDownMount(bool mount)
    {
        if (MainCharacter.instance?.controller is not { } hero)
            return false;
        var record = hero.m_info;
        if (!mount)
        {
            // A blow, a push and a cast may all ask for it in the same moment.
            if (record.m_mountConfigID > 0 && !SentRequests.IsDue(IsDismount))
            {
                TempMountId = record.m_mountConfigID;
                Ride(0);
            }
            return true;
        }
        if (CannotUseMountByMap || (TempMountId < 1 && record.m_mountConfigID > 0))
            return false;
        if (hero.mDead || hero.FsmMachine.IsOrWillBe(CharacterStateType.SKILL_STATE))
        {
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "战斗中不能骑马");
            return false;
        }
        Ride(TempMountId < 1 ? record.m_mount : TempMountId);
        return true;
    }

    static bool IsDismount(IMessage request) => request is c2gs_npc_operator { operator_type: (int)NpcOperation.Ride, content: "0" };

    static void Ride(int mount) => NpcOperations.Send(NpcOperation.Ride, mount);
}
