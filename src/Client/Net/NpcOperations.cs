namespace Willowgate;

/// <summary>The one request that many features share, and its answer. Features register their answers in `IFeature.Register`.</summary>
public sealed class NpcOperations : SingleInstance<NpcOperations>
{
    readonly Dictionary<NpcResult, Action<gs2c_zhuan_sheng>> _results = [];
    readonly Dictionary<NpcValue, Action<gs2c_zhuan_sheng>> _values = [];

    /// <summary>False when it was not sent; see `GatewayClient.Send`.</summary>
    public static bool Send(NpcOperation operation, string content = "") =>
        GatewayClient.Inst.Send(new c2gs_npc_operator { operator_type = (int)operation, content = content });

    public static bool Send(NpcOperation operation, long content) => Send(operation, $"{content}");

    /// <summary>Several handlers of one result run in the order of their registration.</summary>
    public static void On(NpcResult result, Action<gs2c_zhuan_sheng> handler) => Add(instance._results, result, handler);

    public static void On(NpcValue value, Action<gs2c_zhuan_sheng> handler) => Add(instance._values, value, handler);

    static void Add<T>(Dictionary<T, Action<gs2c_zhuan_sheng>> handlers, T key, Action<gs2c_zhuan_sheng> handler) where T : notnull =>
        handlers[key] = handlers.GetValueOrDefault(key) + handler;

    [MessageHandler]
    static void Processergs2c_zhuan_sheng(gs2c_zhuan_sheng answer)
    {
        var result = (NpcResult)answer.ret_code;
        var handler = result == NpcResult.Value
            ? instance._values.GetValueOrDefault((NpcValue)answer.type)
            : instance._results.GetValueOrDefault(result);
        handler?.Invoke(answer);
        // A result that nobody knows is no success.
        if (handler is null && result != NpcResult.Value)
        {
            if (SentRequests.IsDue(static request => request is c2gs_npc_operator && !Answers.IsRepeatable(request)))
                UIEventManager.instance.OnEvent(UIEventEnum.OperationFailed);
            SentRequests.Refuse();
        }
    }
}
