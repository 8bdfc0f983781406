using System.Globalization;
using Channel = Willowgate.ChatChannel_Type;

namespace Willowgate;

/// <summary>What the player is about to say: the text of an input, and the links that wait in it. The buttons beside the input take the
/// keyboard focus; what they do here gives it back.</summary>
public sealed class ChatDraft(TextField input)
{
    const int EmptyText = 760010, SecondItemText = 10123;

    /// <summary>A connection that goes silent is replaced within that time.</summary>
    const double RestoredSeconds = 60;

    DisplayGoods? _item;
    PointData? _position;

    /// <summary>What was sent last, to whom, and what it was made of.</summary>
    (string Message, double At, (Channel, string) To, string Text, DisplayGoods? Item, PointData? Point) _sent =
        ("", double.NegativeInfinity, default, "", null, null);

    /// <summary>Masks the keywords; `isStamped` appends the server's time as the player's own clock shows it.</summary>
    public static string ChatOptimization(string text, bool isStamped)
    {
        string masked = ChatText.Mask(text, KeywordDefManager.data.Values.Select(row => row.m_key));
        var now = DateTimeOffset.FromUnixTimeSeconds(Helpers.serverTime).LocalDateTime;
        return isStamped ? string.Create(CultureInfo.InvariantCulture, $"{masked}[{now:HH:mm:ss}]") : masked;
    }

    public static bool IsEmojiTxt(string text) => text.StartsWith('@') && text.EndsWith('@');

    /// <summary>False, with a tip, for an empty input.</summary>
    public bool CheckHasText()
    {
        input.Focused = true;
        if (input.Value.Length == 0)
            Helpers.SendMessage(EmptyText);
        return input.Value.Length > 0;
    }

    public void InsertItem(int itemId, int bagType, long instanceId)
    {
        if (itemId <= 0 || ItemDefManager.GetDataByID(itemId) is not { } row)
            return;
        if (_item?.isInvalid(input.Value) == false)
        {
            Helpers.SendMessage(SecondItemText);
            return;
        }
        _item = new(input.Value.Length, row.m_name, instanceId, row.m_quality, bagType);
        Append(_item.value);
    }

    public void InsertPosition()
    {
        if (_position?.isInvalid(input.Value) == false)
        {
            UIMessageNew.AddString("已存在位置信息");
            input.Focused = true;
            return;
        }
        int map = GameGlobalData.instance.mapData.m_mapID;
        var hero = IHeroUnit.Current.Unit?.m_info ?? Helpers.PlayerInfo;
        _position = new(input.Value.Length, MapconfigDefManager.GetDataByID(map)?.m_mapName ?? "", map, hero.m_pos);
        Append(_position.value);
    }

    /// <summary>Also into a full input.</summary>
    public void InsertEmoji(int number)
    {
        input.Value += string.Create(CultureInfo.InvariantCulture, $"@{number}@");
        input.Focused = true;
    }

    /// <summary>Sends the draft and empties it. `partner` is the receiver on the private channel.</summary>
    public void Send(Channel channel, string partner, bool isStamped)
    {
        string text = _item?.Machining(input.Value, channel) ?? input.Value;
        text = ChatOptimization(_position?.Machining(text) ?? text, isStamped);
        long item = _item?.id ?? 0;
        int bag = _item?.ItemType ?? 0, hasPosition = _position is null ? 0 : 1;
        GatewayClient.Inst.Send(channel == Channel.Private
            ? new c2gs_chat_private_by_name { recver_name = partner, msg = text, item_id = item, bag_type = bag, pos = hasPosition }
            : new c2gs_chat { channel_id = (int)channel, msg = text, item_id = item, bag_type = bag, pos = hasPosition });
        _sent = (text, Clock.Real, (channel, partner), input.Value, _item, _position);
        input.Value = "";
        (_item, _position) = (null, null);
    }

    /// <summary>After a lost connection: a message that never came back as a line of the chat is written again, if its receiver is still
    /// chosen, and the player may send it.</summary>
    public void Restore(Channel channel, string partner)
    {
        if (input.Value.Length == 0 && _sent.To == (channel, partner) && Clock.Real - _sent.At < RestoredSeconds
            && !SMSManager.instance.HasOwn(_sent.Message))
            (input.Value, _item, _position) = (_sent.Text, _sent.Item, _sent.Point);
    }

    /// <summary>What does not fit whole is left out.</summary>
    void Append(string text)
    {
        if (input.Limit == 0 || input.Value.Length + text.Length <= input.Limit)
            input.Value += text;
        input.Focused = true;
    }
}
