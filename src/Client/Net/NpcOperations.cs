namespace Willowgate;

/// The one request that many features share, and its answer. Features register their answers in `IFeature.Register`.
public sealed class NpcOperations : SingleInstance<NpcOperations>
{
    readonly Dictionary<int, Action<gs2c_zhuan_sheng>> _byCode = [], _byType = [];

    /// False when it was not sent; see `GatewayClient.Send`.
    public static bool Send(int operation, string content = "") =>
        GatewayClient.Inst.Send(new c2gs_npc_operator { operator_type = operation, content = content });

    public static bool Send(int operation, long content) => Send(operation, $"{content}");

    /// For answers with this `ret_code`. Several handlers of one code run in the order of their registration.
    public static void OnAnswer(int code, Action<gs2c_zhuan_sheng> handler) => Add(instance._byCode, code, handler);

    /// For answers whose `ret_code` is 0: they are dispatched by their `type`.
    public static void OnAnswerOfType(int type, Action<gs2c_zhuan_sheng> handler) => Add(instance._byType, type, handler);

    static void Add(Dictionary<int, Action<gs2c_zhuan_sheng>> handlers, int key, Action<gs2c_zhuan_sheng> handler) =>
        handlers[key] = handlers.GetValueOrDefault(key) + handler;

    [MessageHandler]
    static void Processergs2c_zhuan_sheng(gs2c_zhuan_sheng answer)
    {
        var handler = answer.ret_code == 0 ? instance._byType.GetValueOrDefault(answer.type) : instance._byCode.GetValueOrDefault(answer.ret_code);
        handler?.Invoke(answer);
    }
}
