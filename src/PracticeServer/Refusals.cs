namespace Willowgate.PracticeServer;

/// <summary>Makes the reply of a `refuse` drill for any request.</summary>
static class Refusals
{
    static readonly string[] s_codeFields = ["ret_code", "retcode", "result", "ret", "error_code", "code"];

    /// <summary>A reply with the code, and with the request's values in all fields of the same name. A reply
    /// that has no code becomes a tip.</summary>
    public static IMessage For<TReply>(IMessage request, int code) where TReply : class, IMessage, new()
    {
        var codeField = s_codeFields.Select(typeof(TReply).GetField).FirstOrDefault(field => field?.FieldType == typeof(int));
        if (codeField is null)
            return Session.TipMessage($"请求被拒绝（{code}）");
        var reply = new TReply();
        foreach (var field in typeof(TReply).GetFields().Where(field => !field.IsStatic && !field.IsInitOnly))
            if (request.GetType().GetField(field.Name) is { } source && source.FieldType == field.FieldType)
                field.SetValue(reply, source.GetValue(request));
        codeField.SetValue(reply, code);
        return reply;
    }
}
