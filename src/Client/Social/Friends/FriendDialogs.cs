namespace Willowgate;

/// <summary>The questions before revenge, and before a contact is removed.</summary>
static class FriendDialogs
{
    const int RevengeText = 10059, OfflineText = 10062, NoGoldText = 900248, RemoveEnemyText = 10063, DeleteText = 80025,
        DeleteEntryText = 80020;
    const string Mall = "UIMall";

    public static PlayerMenuEntry DeleteEntry => new(Helpers.Language(DeleteEntryText), DeleteFriend);

    /// <summary>The window that holds the list closes for the flight, and comes back from the mall.</summary>
    public static async void Revenge(FriendData enemy, SceneObject list)
    {
        string question = Helpers.Language(RevengeText).Replace("/n", "\n", StringComparison.Ordinal);
        if (!await IStage.Current.Confirm(string.Format(question, Markup.Literal(enemy.name))))
            return;
        if (ItemManager.instance.GetMonneyNumberByType(Currency_Type.Gold) == 0)
        {
            if (await IStage.Current.Confirm(Helpers.Language(NoGoldText)))
                OpenMall(list);
        }
        else if (CheckOnline(enemy) && await Travel.ConfirmLeaving())
        {
            GatewayClient.Inst.Send(new c2gs_revenge_army { player_id = enemy.friendId });
            if (list.IsAlive)
                UIManager.instance.CloseWindowOf(list);
        }
    }

    public static async void RemoveEnemy(FriendData enemy)
    {
        if (await IStage.Current.Confirm(Helpers.Language(RemoveEnemyText)) && CheckOnline(enemy))
            GatewayClient.Inst.Send(new c2gs_del_army { player_id = enemy.friendId });
    }

    public static async void DeleteFriend(FriendData friend)
    {
        if (await IStage.Current.Confirm(string.Format(Helpers.Language(DeleteText), Markup.Literal(friend.name)), hasCross: true))
            GatewayClient.Inst.Send(new c2gs_del_friend { player_id = friend.friendId });
    }

    static void OpenMall(SceneObject list)
    {
        if (list.Live()?.Above<IUIPanel>() is { } window && UIManager.instance.OpenUI(Mall) is not null)
            UIManager.instance.PushRelevan(Mall, window.GetType().Name);
    }

    static bool CheckOnline(FriendData enemy)
    {
        if (!enemy.IsOnline)
            Helpers.SendMessage(OfflineText);
        return enemy.IsOnline;
    }
}
