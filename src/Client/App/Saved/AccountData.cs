using System.Text;
using System.Text.Json;

namespace Willowgate;

/// <summary>The locally saved data of one account.</summary>
public sealed class AccountData
{
    readonly object[] _values = [.. Settings.All.Select(setting => setting.Preset)];

    /// <summary>The name under which the account is kept.</summary>
    public string Name { get; }

    public AccountData(string name)
    {
        Name = name;
        _values[Settings.Account.Index] = name;
    }

    public string Account => Get(Settings.Account);

    /// <summary>Kept in the secret store, never in the record.</summary>
    public string MPassword
    {
        get => Secrets.Get(SecretName) ?? "";
        set
        {
            if (value.Length > 0)
                Secrets.Set(SecretName, value);
            else
                Secrets.Delete(SecretName);
        }
    }

    string SecretName => $"password of {Name}";

    public T Get<T>(SavedSetting<T> setting) where T : IParsable<T> => (T)_values[setting.Index];
    public void Set<T>(SavedSetting<T> setting, T value) where T : IParsable<T> => _values[setting.Index] = value;

    /// <summary>The record as it is stored. All values are texts.</summary>
    public string GetData()
    {
        using var bytes = new MemoryStream();
        using (var json = new Utf8JsonWriter(bytes))
        {
            json.WriteStartObject();
            foreach (var setting in Settings.All)
                json.WriteString(setting.Key, SavedSetting.Write(_values[setting.Index]));
            json.WriteEndObject();
        }
        return Encoding.UTF8.GetString(bytes.ToArray());
    }

    /// <summary>Missing or invalid values keep their defaults. Null when the text cannot be parsed.</summary>
    public static AccountData? Read(string name, string text)
    {
        try
        {
            using var json = JsonDocument.Parse(text);
            if (json.RootElement.ValueKind != JsonValueKind.Object)
                return null;
            var account = new AccountData(name);
            foreach (var setting in Settings.All)
                if (json.RootElement.TryGetProperty(setting.Key, out var value) && setting.Read(value.ToString()) is { } read)
                    account._values[setting.Index] = read;
            account.HidePassword();
            return account;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Older records hold it in the clear.</summary>
    void HidePassword()
    {
        if (Get(Settings.Password) is not { Length: > 0 } password)
            return;
        MPassword = password;
        Set(Settings.Password, "");
    }
}
