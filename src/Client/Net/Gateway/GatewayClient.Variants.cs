namespace Willowgate;

/// <summary>The identity at a single gateway, which other servers than the game's may have.</summary>
public sealed partial class GatewayClient
{
    /// <summary>Off: the identity is only `IdentifyLabel`, and the reply tells whether a new login is needed.</summary>
    public bool IsMultiGateway { get; set; } = true;

    /// <summary>The token by which a single gateway recognises the client; each of its replies renews it.</summary>
    public string IdentifyLabel { get; set; } = "";

    byte[] SingleGatewayIdentity()
    {
        var record = new MMO_MemoryStream();
        record.WriteUTF8String(IdentifyLabel);
        return record.ToArray();
    }

    void AcceptSingleGateway(MMO_MemoryStream reply, bool isReturning)
    {
        IdentifyLabel = reply.ReadUTF8String();
        bool needsLogin = reply.ReadShort() == 1;
        if (isReturning)
            ILoginFlow.Current?.SingleGatewayAnswered(needsLogin);
    }
}
