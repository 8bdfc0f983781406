using System.Globalization;
using Channel = Willowgate.ChatChannel_Type;

namespace Willowgate;

static class ChatMessages
{
    const int PartnerAwayText = 906513;
    const int PlainText = 0, MostArguments = 7, UnknownItem = 66;

    /// <summary>How the server wants a text of the system to be shown.</summary>
    enum Display { Tip = 1, Marquee, Notice, SystemChannel, Dialog, GuildChannel = 8, SecondTip, AllChannels, AttributeTip }

    static SMSManager Store => SMSManager.instance;

    [MessageHandler]
    static void Processergs2c_chat(gs2c_chat message) => Store.Add(message);

    [MessageHandler]
    static void Processergs2c_chat_private_to_recver(gs2c_chat_private_to_recver message) => Store.Add(message);

    [MessageHandler]
    static void Processergs2c_chat_private_to_sender(gs2c_chat_private_to_sender message)
    {
        if (message.ret_code == 0)
            Store.Add(message);
        else if (message.ret_code == (int)PrivateChatResult.PartnerAway)
            Helpers.SendMessage(PartnerAwayText);
    }

    /// <summary>Calls for help are not shown.</summary>
    [MessageHandler]
    static void Processergs2c_chat_rescue(gs2c_chat_rescue message) { }

    [MessageHandler]
    static void Processergs2c_chat_system(gs2c_chat_system message)
    {
        var display = (Display)message.display_type;
        if (message.code != PlainText)
        {
            if (System_stringDefManager.GetDataByID(message.code) is { } row)
                Show(display, Fill(row.m_languageID, message.args), row.m_times);
        }
        else if (message.args is [var first, ..])
            Show(display, TextOf(first), times: 1);
        else
            Log.Warn("A plain system message has no text.");
    }

    static void Show(Display display, string text, int times)
    {
        switch (display)
        {
            case Display.Tip or Display.SecondTip:
                UIMessageNew.AddString(text);
                SentRequests.Refuse();
                break;
            case Display.AttributeTip: UIMessageNew.AddAttrString(text, 0); break;
            // It comes back after a change of map, or a death, that closes it unread.
            case Display.Dialog: _ = UIHelper.Tell(text, isOptional: false); break;
            case Display.SystemChannel: Store.Add(Channel.System, text); break;
            case Display.GuildChannel: Store.AddOutSMS(Channel.Faction, text); break;
            case Display.Marquee:
                for (int i = 0; i < times; i++)
                    MarqueeData.instance.Push(text);
                Store.Add(Channel.System, text);
                break;
            case Display.Notice:
                for (int i = 0; i < times; i++)
                {
                    MarqueeData.instance.PushOther(text);
                    Store.Add(Channel.System, text);
                }
                break;
            case Display.AllChannels:
                foreach (var channel in (Channel[])[Channel.World, Channel.Cross, Channel.Faction])
                    Store.AddOutSMS(channel, text);
                foreach (var channel in (Channel[])[Channel.System, Channel.Current, Channel.Team])
                    Store.Add(channel, text);
                break;
        }
    }

    /// <summary>A text that cannot be filled is shown as it is.</summary>
    static string Fill(int textId, List<chat_system> args)
    {
        string format = Helpers.Language(textId);
        try
        {
            return ValuesFor(textId, args) is { } values ? string.Format(CultureInfo.InvariantCulture, format, values) : format;
        }
        // The table's braces, the number of arguments or a player id is wrong.
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            Log.Warn($"System text {textId} does not fit its {args.Count} arguments.");
            return format;
        }
    }

    static object[]? ValuesFor(int textId, List<chat_system> args) => (textId, args) switch
    {
        ((int)SystemText.Kill, [var killer, var victim, var place, _, var ids]) => ids.common_str.Split(';') is [var first, var second, ..]
            ? [PlayerLink(killer, first), PlayerLink(victim, second), Value(place)]
            : throw new FormatException(),
        ((int)SystemText.Drop, [var player, var map, var cell, var monster, var item, var id]) =>
            MonsterPropertyDefManager.GetDataByID(monster.language_id) is { } row
            ? [PlayerLink(player, id.common_str), Value(map), Value(cell), row.m_name, ItemLink(item.language_id)]
            : null,
        (_, { Count: > 0 and <= MostArguments }) => [.. args.Select(Value)],
        _ => null,
    };

    static string TextOf(chat_system argument) =>
        argument.language_id != 0 ? Helpers.Language(argument.language_id) : argument.common_str ?? "";

    /// <summary>An argument may hold what a player has chosen, such as a name.</summary>
    static string Value(chat_system argument) => ChatText.Received(TextOf(argument));

    static string PlayerLink(chat_system name, string id) =>
        DisplayGoods.PlayerLink(long.Parse(id, CultureInfo.InvariantCulture), ChatText.Name(TextOf(name)));

    static string ItemLink(int id)
    {
        if (ItemDefManager.GetDataByID(id > 0 ? id : UnknownItem) is not { } row)
            return "";
        var link = new DisplayGoods(0, row.m_name, row.m_id, row.m_quality, BagType.Of(new Item(row.m_id)));
        return link.Machining(link.value, Channel.System);
    }
}
