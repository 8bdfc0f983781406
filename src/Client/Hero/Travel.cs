namespace Willowgate;

/// <summary>Teleports by the flying shoe item. Every request goes through here, and holds the hero until the
/// server announces the new position.</summary>
public sealed class Travel : RoleStore<Travel>
{
    public const int ShoeItem = 40000004;

    public const int ForTask = (int)FlightReason.Task, ToBoss = (int)FlightReason.ToBoss, ToMap = (int)FlightReason.ToMap,
        ToCell = (int)FlightReason.ToCell;

    const float TimeoutSeconds = 5;
    const int NoShoeText = 10061, LevelText = 940601;
    const string TimeoutTip = "传送没有响应，请稍后再试";

    TimeTask? _timeout;

    /// <summary>Starts the purchase of an item. Set by Commerce to its quick purchase.</summary>
    public static Action<int> Buy { get; set; } = static _ => UIMessageNew.AddString("商城暂未开放");

    public Travel()
    {
        Listen(UIEventEnum.RequestsRefused, Release);
        Listen(UIEventEnum.ConnectionLost, Release);
    }

    /// <summary>A teleport was requested, and neither announced nor refused yet.</summary>
    public static bool IsPending => Existing?._timeout is not null;

    public static int Shoes => UIHelper.GetItemNumber(ShoeItem);

    /// <summary>`useType` is a `FlightReason`. `x` and `y` are a cell; 0, 0 lets the server choose. False when the hero is dead, is already
    /// teleporting, or is below the map's level.</summary>
    public static bool Fly(int map, int x, int y, int useType, int useId = 0, int line = 0)
    {
        if (SentRequests.IsBlocked(static request => request is c2gs_pre_transfer_shoes) || IsPending
            || MainCharacter.instance?.controller is not { mDead: false } hero || !CheckLevel(map))
            return false;
        if (useType != ForTask)
            HeroOrder.RaiseGivenByPlayer();
        var auto = AutoRealize.instance;
        auto.CloseReset();
        hero.Stop(-1, -1);
        (auto.UseType, auto.UseId) = (useType, useId);
        // Only the teleports along a route carry their cell in wire units.
        if (useType is > 0 and <= ForTask or (int)FlightReason.ToLinkedPosition)
            Vector3SCChange.C2S(x, 0, y, out x, out y, out _);
        if (!GatewayClient.Inst.Send(new c2gs_pre_transfer_shoes
        {
            map_data_id = map, x = x, y = y, use_type = useType, use_id = useId,
            line_id = line
        }))
            return false;
        instance._timeout = TimeTaskManager.instance.AddTask(OnTimeout, TimeoutSeconds, null);
        return true;
    }

    /// <summary>Leaves a cross server, or the map of an activity.</summary>
    public static void OutMap() => GatewayClient.Inst.Send(new c2gs_cross_req { type = 0 });

    /// <summary>The text that asks whether to leave the present map; 0 where nothing would be lost. Set by Activities.</summary>
    public static Func<int> ExitQuestion { get; set; } = static () => 0;

    public static void LeaveCopy() => GatewayClient.Inst.Send(new c2gs_pre_leave_copy_map());

    /// <summary>Whatever leads to another map asks first what the exit of this one asks. False when the player stays, or when the map has
    /// ended while the question was open. A `goal` on this map needs none.</summary>
    public static async Task<bool> ConfirmLeaving(int goal = 0, int? question = null)
    {
        var here = GameGlobalData.instance.mapData;
        int map = here.m_mapID;
        question ??= ExitQuestion();
        return question == 0 || goal == map || (await IStage.Current.Confirm(Helpers.Language(question.Value)) && here.m_mapID == map);
    }

    /// <summary>False, with a tip, when the hero's level is below what the map asks for.</summary>
    public static bool CheckLevel(int map)
    {
        if (MapDefManager.GetDataByID(map) is not { } row || Helpers.level >= row.m_minLevel)
            return true;
        UIMessageNew.AddString(string.Format(Helpers.Language(LevelText), row.m_minLevel));
        return false;
    }

    /// <summary>False, with the offer to buy some, when the bag holds fewer shoes.</summary>
    public static bool CheckShoes(int needed)
    {
        if (Shoes >= needed)
            return true;
        OfferShoes();
        return false;
    }

    static async void OfferShoes()
    {
        if (await IStage.Current.Confirm(Helpers.Language(NoShoeText), UIHelper.GetCancalWord(), "商城购买", isDestructive: false))
            Buy(ShoeItem);
    }

    /// <summary>Releases the hero when the map changes.</summary>
    internal static void Release()
    {
        if (Existing is not { } travel)
            return;
        TimeTaskManager.instance.RemoveTask(travel._timeout);
        travel._timeout = null;
    }

    protected override void OnDropped() => Release();

    static void OnTimeout(object? unused)
    {
        Release();
        UIMessageNew.AddString(TimeoutTip);
    }
}
