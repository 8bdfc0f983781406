using System.Globalization;
using Channel = Willowgate.ChatChannel_Type;

namespace Willowgate;

/// <summary>A link that stands as a placeholder in an input until the text is sent.</summary>
public abstract class PendingLink(int startIndex)
{
    protected int m_startIndex { get; } = startIndex;

    /// <summary>The placeholder.</summary>
    public abstract string value { get; }

    /// <summary>The placeholder is no longer where it was put.</summary>
    public bool isInvalid(string text) =>
        m_startIndex > text.Length || !text.AsSpan(m_startIndex).StartsWith(value, StringComparison.Ordinal);
}

/// <summary>A link to an item. `id` is its instance id, or the id of its row.</summary>
public sealed class DisplayGoods(int startIndex, string name, long id, int quality, int itemType) : PendingLink(startIndex)
{
    const string AroundLink = "[b845e3]";

    public long id { get; } = id;

    /// <summary>The bag in which the server finds it.</summary>
    public int ItemType { get; } = itemType;

    public override string value => $"<{name}>";

    /// <summary>A name that would end the tag gets no link.</summary>
    public static string PlayerLink(long player, string name) => name.Contains(']', StringComparison.Ordinal)
        ? Markup.Literal(name)
        : string.Create(CultureInfo.InvariantCulture, $"[[url=3,{player},{name}]{Markup.Literal(name)}[/url]]");

    /// <summary>The text with the link in place of its placeholder; unchanged when that has moved.</summary>
    public string Machining(string text, Channel channel)
    {
        if (isInvalid(text))
            return text;
        string before = text[..m_startIndex], after = text[(m_startIndex + value.Length)..];
        string coloured = Helpers.instance.GetStringByQuality(name, quality, 0, 0);
        string link = string.Create(CultureInfo.InvariantCulture, $"[[url=1,{(int)channel},{id}]{coloured}[/url]]");
        return channel is Channel.System or Channel.World ? $"{AroundLink}{before}[-]{link}{AroundLink}{after}[-]" : before + link + after;
    }
}

/// <summary>A link to a cell of a map.</summary>
public sealed class PointData(int startIndex, string mapName, int mapId, Vector3 position) : PendingLink(startIndex)
{
    string Caption => string.Create(CultureInfo.InvariantCulture, $"{mapName}({(int)position.X},{(int)position.Z})");

    public override string value => $"<{Caption}>";

    /// <summary>Unlike an item link, it survives text that was typed before it.</summary>
    public string Machining(string text)
    {
        if (m_startIndex >= text.Length || text.IndexOf(value, m_startIndex, StringComparison.Ordinal) < 0)
            return text;
        string numbers = string.Create(CultureInfo.InvariantCulture, $"{mapId},{position.X:0.###},{position.Y:0.###},{position.Z:0.###}");
        return text.Replace(value, $"[[url=2,{numbers}]{Caption}[/url]]", StringComparison.Ordinal);
    }
}

/// <summary>What a click on a link does. No link opens a browser or a file.</summary>
static class ChatLinks
{
    const int OtherMapText = 11002;

    public static void Open(string link, SMSData message, SceneObject clicked)
    {
        switch (link.Split(','))
        {
            case ["1", var channel, var item] when Number(channel) is { } channelId && Number(item) is { } itemId:
                OpenItem((int)channelId, itemId);
                break;
            case ["2", var map, _, _, _] when Number(map) is { } mapId:
                WalkToSender(mapId, message);
                break;
            case ["3", var player, .. var name] when name.Length > 0 && Number(player) is { } playerId:
                OpenPlayer(new(playerId, string.Join(',', name)), clicked);
                break;
        }
    }

    public static void OpenPlayer(FriendData player, SceneObject clicked)
    {
        if (player.friendId == 0)
            UIMessageNew.AddString("玩家数据错误");
        else if (player.friendId != Helpers.PlayerInfo.m_ID)
            PlayerMenu.ShowButtons(clicked, player, PlayerMenu.Usual(BeforeSee_Type.Chat_See));
    }

    static void OpenItem(int channel, long id)
    {
        if (id is > 0 and <= int.MaxValue && ItemDefManager.GetDataByID((int)id) is not null)
            UIGoodsTips.Open(new Item((int)id));
        else
            GatewayClient.Inst.Send(new c2gs_get_item_info { channel_id = channel, item_id = id });
    }

    /// <summary>The cell is the one that the server names, not the one that the sender wrote.</summary>
    static void WalkToSender(long map, SMSData message)
    {
        if (map != GameGlobalData.instance.mapData.m_mapID)
        {
            Helpers.SendMessage(OtherMapText);
            return;
        }
        UIManager.instance.CloseAllUI();
        var route = AutoRealize.instance;
        route.CloseAutoFight();
        (route.UseType, route.UseId) = ((int)FlightReason.ToLinkedPosition, message.posIndex);
        route.WalkTo(new((int)map, new((int)MathF.Round(message.posX), (int)MathF.Round(message.posZ))));
    }

    static long? Number(string text) => long.TryParse(text, CultureInfo.InvariantCulture, out long number) ? number : null;
}
