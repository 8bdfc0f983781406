using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Willowgate;

/// <summary>Data saved locally between runs: accounts with their settings, and an interrupted download.</summary>
public sealed partial class LocallySaveFile : SingleInstance<LocallySaveFile>
{
    const string DataVersion = Define.AppVersion;

    const string System = "SystemData", List = "accList", DataVersionKey = "m_Version", Download = "m_downloadResourceVersion",
        Downloaded = "m_downloadFinishResourceList", Issue = "m_issueSelete", AgreementKey = "m_bAgreement",
        PrivacyKey = "AndroidAgreement", ToggleKey = "curAgreementToggle", InstallKey = "installResult",
        TraceKey = "InstallTraceAppDataParamsData";

    /// <summary>Records have a prefix of their own, so that no account's name can collide with another key.</summary>
    const string Record = "account ", Damaged = "damaged account ";

    sealed record SystemData(int m_resvec, string m_seleteAcc);

    readonly Dictionary<string, AccountData> _accounts = [];
    readonly List<string> _names = [];
    SystemData _system = new(0, "");

    public bool IsLoaded { get; private set; }

    /// <summary>The install attribution: which campaign led to this installation.</summary>
    public static string InstallTrace => Prefs.Text(TraceKey);

    /// <summary>The account in use.</summary>
    public AccountData? CurAccountData { get; private set; }

    /// <summary>The player has agreed to the terms. False until `Load`.</summary>
    public bool Agreement { get; set; }

    /// <summary>The chosen login method: 0 none yet, 1 with an account of ours.</summary>
    public int IssueSelect { get; set; }

    public string Version { get; set; } = "";

    /// <summary>Reached by the last finished download.</summary>
    public string ResourceVersion { get; set; } = "";

    /// <summary>The version being downloaded.</summary>
    public string DownloadResourceVersion { get; set; } = "";

    /// <summary>The files of that download received so far.</summary>
    public List<string> DownloadFinishResourceList { get; set; } = [];

    /// <summary>Makes an account the current one; a new name starts with default settings.</summary>
    public AccountData GetAcc(string name)
    {
        if (!_accounts.TryGetValue(name, out var account))
            Add(account = new AccountData(name));
        _system = _system with { m_seleteAcc = name };
        Use(account);
        return account;
    }

    /// <summary>Deletes an account with its settings and its password.</summary>
    public void RemoveAccount(string name)
    {
        if (!_accounts.Remove(name, out var account))
            return;
        _names.Remove(name);
        account.MPassword = "";
        Prefs.Delete(Record + name);
        if (CurAccountData == account)
        {
            CurAccountData = null;
            _system = _system with { m_seleteAcc = "" };
        }
        Save();
    }

    /// <summary>In the order in which they were added.</summary>
    public List<string> GetNameList() => [.. _names];

    /// <summary>In the order in which they were added.</summary>
    public List<AccountData> AccList => [.. _names.Select(name => _accounts[name])];

    /// <summary>Loads all saved data. Data of an older version is removed first.</summary>
    public void Load()
    {
        string toggle = Prefs.Text(ToggleKey);
        if (!Prefs.IsUnreadable && IsOutdated(Prefs.Text(DataVersionKey)))
            Wipe();
        Version = DataVersion;
        Prefs.Set(DataVersionKey, DataVersion);
        _system = ReadSystem(Prefs.Text(System));
        IssueSelect = Prefs.Int(Issue);
        Agreement = !bool.TryParse(Prefs.Text(AgreementKey), out bool agreed) || agreed;
        DownloadResourceVersion = Prefs.Text(Download);
        DownloadFinishResourceList = [.. Prefs.Text(Downloaded).Split('#', StringSplitOptions.RemoveEmptyEntries)];
        ReadAccounts();
        IsLoaded = true;
        if (_accounts.TryGetValue(_system.m_seleteAcc, out var selected))
            Use(selected);
        Prefs.Set(PrivacyKey, "true");
        Prefs.Set(ToggleKey, toggle);
        // Also what was read in an old form. And the first save takes long, which nobody notices while the loading page shows.
        Save();
        // Without its version the next start would take the data for outdated again.
        Prefs.Save();
    }

    /// <summary>Does nothing before `Load`, so that saved data is not overwritten.</summary>
    public void Save()
    {
        if (!IsLoaded)
            return;
        Dictionary<string, string> values = new()
        {
            [System] = JsonSerializer.Serialize(_system),
            [List] = JsonSerializer.Serialize(_names),
            [Download] = DownloadResourceVersion,
            [Downloaded] = string.Join('#', DownloadFinishResourceList),
            [Issue] = IssueSelect.ToString(CultureInfo.InvariantCulture),
            [DataVersionKey] = Version.Length > 0 ? Version : DataVersion,
            [AgreementKey] = Agreement.ToString(),
        };
        foreach (var (name, account) in _accounts)
            values[Record + name] = account.GetData();
        Prefs.Set(values);
    }

    void Add(AccountData account)
    {
        _accounts.Add(account.Name, account);
        _names.Add(account.Name);
    }

    void Use(AccountData account)
    {
        CurAccountData = account;
        Space.Quality = account.Get(Settings.QualityLevel);
    }

    /// <summary>Also records in the old form, in which the account's name was the key.</summary>
    void ReadAccounts()
    {
        _accounts.Clear();
        _names.Clear();
        // Another running copy of the game may have added accounts and deleted some, without having seen this list.
        var others = Prefs.Keys.Where(static key => key.StartsWith(Record, StringComparison.Ordinal))
            .Select(static key => key[Record.Length..]);
        foreach (string name in Names(Prefs.Text(List)).Union(others))
        {
            string key = Record + name;
            if (!Prefs.Has(key))
            {
                if (!Prefs.Has(name))
                    continue;
                key = name;
            }
            string text = Prefs.Text(key);
            if (_accounts.ContainsKey(name))
                continue;
            if (AccountData.Read(name, text) is { } account)
                Add(account);
            else
            {
                Log.Error($"The settings of account {_names.Count + 1} cannot be read; their text is kept");
                Prefs.Set(Damaged + name, PasswordInTheClear().Replace(text, "$1"));
            }
            if (key == name || !_accounts.ContainsKey(name))
                Prefs.Delete(key);
        }
    }

    /// <summary>The list is JSON; older versions joined the names by ";".</summary>
    static string[] Names(string list)
    {
        if (list.StartsWith('['))
            try
            {
                return [.. JsonSerializer.Deserialize<string?[]>(list)?.OfType<string>() ?? []];
            }
            catch (JsonException)
            {
                // An old list whose first name begins with a bracket.
            }
        return list.Split(';', StringSplitOptions.RemoveEmptyEntries);
    }

    static SystemData ReadSystem(string text)
    {
        try
        {
            if (text.Length > 0 && JsonSerializer.Deserialize<SystemData>(text) is { m_seleteAcc: not null } read)
                return read;
        }
        catch (JsonException)
        {
            Log.Error("It cannot be read which account was in use");
        }
        return new(0, "");
    }

    /// <summary>Data without a version, or of an older one. An unparsable version does not count as
    /// outdated, so that no accounts are lost.</summary>
    static bool IsOutdated(string version)
    {
        if (version.Length == 0)
            return true;
        int[] parts =
            [.. version.Split('.').Select(part => int.TryParse(part, CultureInfo.InvariantCulture, out int number) ? number : -1)];
        return parts.Length >= 3 && !parts.Contains(-1) && parts[0] * 100 + parts[1] * 10 + parts[2] < 70;
    }

    /// <summary>Keeps the launcher's and the engine's files, and the install attribution.</summary>
    static void Wipe()
    {
        bool isInstalled = Prefs.Int(InstallKey) > 0;
        string trace = InstallTrace;
        Prefs.DeleteAll();
        if (isInstalled)
            Prefs.Set(InstallKey, 1);
        if (trace.Length > 0)
            Prefs.Set(TraceKey, trace);
        string[] kept = [Define.ModeFilePath, Define.ServerConfigPath];
        foreach (string file in Files.List(Files.Data))
            if (!kept.Contains(file) && !Path.GetFileName(file).StartsWith("prefs", StringComparison.Ordinal)
                && !Path.GetFileName(file).StartsWith("secrets", StringComparison.Ordinal))
                Files.Delete(file);
    }

    [GeneratedRegex("(\"m_password\"\\s*:\\s*\")(?:[^\"\\\\]|\\\\.)*")]
    private static partial Regex PasswordInTheClear();
}
