namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The message with all titles as it came, for the title activity.</summary>
    public static readonly UIEvent<gs2c_open_title> TitleListArrived = new(180101);

    /// <summary>The message of a new title as it came, for the title activity.</summary>
    public static readonly UIEvent<gs2c_get_title> TitleGained = new(180102);
}

public readonly record struct title_info(int value, int state);

/// <summary>The titles that the role owns.</summary>
public sealed class UTitleData : RoleStore<UTitleData>
{
    public Dictionary<int, title_info> HaveTitleList { get; } = [];

    /// <summary>0 takes the worn title off.</summary>
    public static void Wear(int title) => GatewayClient.Inst.Send(new c2gs_change_title { title_id = title });

    /// <summary>The server need not send the whole list again.</summary>
    internal void Gain(int title)
    {
        HaveTitleList.TryAdd(title, default);
        UIEventManager.instance.OnEvent(UIEventEnum.TitleChanged);
    }

    public void InitHaveTitleByMsg(gs2c_open_title message)
    {
        HaveTitleList.Clear();
        foreach (var entry in message.title_list)
            HaveTitleList[entry.id] = new(entry.value, entry.state);
    }

    [MessageHandler]
    static void Processergs2c_open_title(gs2c_open_title message)
    {
        instance.InitHaveTitleByMsg(message);
        UIEventManager.instance.OnEvent(UIEventEnum.TitleListArrived, message);
        UIEventManager.instance.OnEvent(UIEventEnum.TitleChanged);
    }
}
