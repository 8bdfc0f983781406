namespace Willowgate;

static class RallyMessages
{
    /// Five parts or more are a summon: kind, summoner, map, x, y.
    [MessageHandler]
    static void Processergs2c_get_string_value(gs2c_get_string_value message)
    {
        if (message.value.Split(';') is not { Length: > 4 } parts)
            return;
        ReminderStore.instance.zhaojiInfo = parts;
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Zhaoji, true);
    }
}
