namespace Willowgate.PracticeServer;

/// <summary>Numbers of the condition bits that the server itself acts on.</summary>
static class ConditionBit
{
    public const int RagingFire = 2, Invisible = 8, Stunned = 27, Slowed = 28;
}

/// <summary>A role's buffs. A row's `m_effect1` is the condition bit that it sets, and `m_effect2` its strength in per cent.</summary>
public sealed class Buffs : RoleState
{
    /// <summary>Values of `m_type`: takes a share off each blow; heals a share of the health each second; hurts each
    /// second; more experience; more loot.</summary>
    internal const string Ward = "1", Healing = "3", Poison = "5", Experience = "36", Luck = "42";

    /// <summary>Without seconds it does not end.</summary>
    sealed record Running(BuffDef Row, double Began, double? Seconds);

    readonly Dictionary<int, Running> _running = [];

    public bool Has(int id) => _running.ContainsKey(id);

    public bool HasCondition(int bit) => (Session.Of<Progress>()[Property_Type.StateFlag] >> bit & 1) != 0;

    /// <summary>The summed strength of all buffs of a type.</summary>
    public int PercentOf(string type) => _running.Values.Where(buff => buff.Row.m_type == type).Sum(buff => buff.Row.m_effect2);

    internal IEnumerable<player_buff_info> Records => _running.Values.Select(buff => new player_buff_info
    {
        buff_id = buff.Row.m_id,
        total_time = (long)((buff.Seconds ?? 0) * 1000),
        duration = (long)((buff.Began + buff.Seconds - Session.Server.Uptime ?? 0) * 1000),
        power_percent = buff.Row.m_effect2,
    });

    /// <summary>Gives or renews a buff, for its row's duration unless `seconds` says otherwise. `poison` is its damage a second.</summary>
    public void Add(int id, double? seconds = null, int poison = 0)
    {
        var row = BuffDefManager.GetDataByID(id) ?? throw new ArgumentException($"There is no buff {id}.");
        var buff = _running[id] = new(row, Session.Server.Uptime, seconds ?? (row.m_duration > 0 ? row.m_duration / 1000.0 : null));
        long milliseconds = (long)((buff.Seconds ?? 0) * 1000);
        SendSurely(new gs2c_buffer_attach
        {
            buff_id = id, duration = milliseconds, total_time = milliseconds, power_percent = row.m_effect2
        });
        SetCondition(row, true);
        if (row.m_type is Healing or Poison)
            TickLater(buff, poison);
        if (buff.Seconds is { } length)
            Session.After(length, _ =>
            {
                if (IsRunning(buff))
                    Remove(id);
            });
    }

    public void Remove(int id)
    {
        if (!_running.Remove(id, out var buff))
            return;
        SendSurely(new gs2c_buffer_remove { buff_id = id });
        SetCondition(buff.Row, false);
    }

    /// <summary>False when there was none that sets this condition.</summary>
    internal bool RemoveWith(int bit) => RemoveAll(row => row.m_effect1 == bit);

    internal bool RemoveAll(Func<BuffDef, bool> test)
    {
        int[] ids = [.. _running.Values.Where(buff => test(buff.Row)).Select(buff => buff.Row.m_id)];
        Array.ForEach(ids, Remove);
        return ids.Length > 0;
    }

    bool IsRunning(Running buff) => ReferenceEquals(_running.GetValueOrDefault(buff.Row.m_id), buff);

    void SetCondition(BuffDef row, bool on)
    {
        var progress = Session.Of<Progress>();
        long bit = 1L << row.m_effect1, conditions = progress[Property_Type.StateFlag];
        if (row.m_effect1 > 0)
            progress.Set(Property_Type.StateFlag, on ? conditions | bit : conditions & ~bit);
    }

    void TickLater(Running buff, int poison) => Session.After(1, session =>
    {
        var progress = session.Of<Progress>();
        if (!IsRunning(buff) || progress.Health <= 0)
            return;
        if (buff.Row.m_type == Healing)
            progress.Gain(Property_Type.Hp, progress.MaxHealth * buff.Row.m_effect2 / 100);
        else
            Fights.HurtWithoutCaster(session, Effect_Type.Role_Effect_du, Math.Max(poison, 1));
        TickLater(buff, poison);
    });
}

/// <summary>Buffs by typed command, slow potions, and the slow return of health and mana.</summary>
sealed class BuffsFeature : IServerFeature
{
    const int PotionSips = 4;
    const double SipSeconds = 1, RecoverSeconds = 3, RestSeconds = 10;

    /// <summary>Nothing returns by itself until then: after a blow, or a typed value.</summary>
    internal sealed class Rest
    {
        public double Until { get; set; }
    }

    /// <summary>After the items' own rule for potions, which it replaces.</summary>
    public int Order => 1;

    public void Register(Server server)
    {
        server.Entering += static (session, property) => property.buffs.AddRange(session.Of<Buffs>().Records);
        server.OnUseItem(ItemUse_Type.SlowPotion, Drink);
        server.Every(RecoverSeconds, () =>
        {
            foreach (var session in server.Playing.Where(session =>
                session.Of<RoleLocation>().IsOnMap && server.Uptime >= session.Of<Rest>().Until))
                Restore(session, session.Of<Progress>().MaxHealth / 100 + 1, session.Of<Progress>().MaxMana / 50 + 1);
        });
        server.Command("buff", "gives the hero a buff, for its usual time or so many seconds",
            static (Session session, int id, int? seconds = null) =>
        {
            if (BuffDefManager.GetDataByID(id) is null)
                throw new CommandException($"there is no buff {id}; there are {string.Join(", ", BuffDefManager.data.Keys)}");
            session.Of<Buffs>().Add(id, seconds);
        });
    }

    public static void PauseRecovery(Session session) => session.Of<Rest>().Until = session.Server.Uptime + RestSeconds;

    static bool Drink(ItemUse use)
    {
        if (use.Session.Of<Progress>().Health <= 0)
            return false;
        use.Session.Of<Buffs>().Add(use.Row.m_param1, PotionSips * SipSeconds);
        int health = use.Row.m_param2 * use.Count / PotionSips, mana = use.Row.m_param3 * use.Count / PotionSips;
        for (int sip = 0; sip < PotionSips; sip++)
            use.Session.After(sip * SipSeconds, session => Restore(session, health, mana));
        return true;
    }

    static void Restore(Session session, int health, int mana)
    {
        var progress = session.Of<Progress>();
        if (progress.Health <= 0)
            return;
        if (health > 0 && progress.Health < progress.MaxHealth)
            progress.Gain(Property_Type.Hp, health);
        if (mana > 0 && progress.Mana < progress.MaxMana)
            progress.Gain(Property_Type.Mp, mana);
    }
}
