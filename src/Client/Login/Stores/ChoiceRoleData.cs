namespace Willowgate;

public sealed record RoleItemData(user_player_data m_msg);

/// <summary>The account's roles on the chosen server, the one in use, and its reconnect key.</summary>
public sealed class ChoiceRoleData : SingleInstance<ChoiceRoleData>
{
    public const long NoKey = (long)ReconnectKey.None;

    readonly List<RoleItemData> m_data = [];
    bool m_isCreate;

    /// <summary>The reconnect key; valid for one reconnect.</summary>
    [NoScript] public long useKey { get; set; } = NoKey;

    public long usePlayerId { get; set; }

    /// <summary>Set by a reconnect, until the hero's next conditions have come.</summary>
    public bool b { get; set; }

    public int Count => m_data.Count;

    /// <summary>-1 when it is not in the list.</summary>
    public int IndexOf(long role) => m_data.FindIndex(known => known.m_msg.player_id == role);

    public RoleItemData? Get(int index) => m_data.ElementAtOrDefault(index);

    public void Init(IEnumerable<user_player_data>? roles)
    {
        m_data.Clear();
        m_data.AddRange(roles?.Select(static role => new RoleItemData(role)) ?? []);
        m_isCreate = false;
    }

    public void Add(user_player_data role)
    {
        m_data.RemoveAll(known => known.m_msg.player_id == role.player_id);
        m_data.Add(new(role));
        m_isCreate = true;
    }

    /// <summary>Whether a role was made since the last call.</summary>
    public bool IsCreate()
    {
        bool isCreate = m_isCreate;
        m_isCreate = false;
        return isCreate;
    }
}
