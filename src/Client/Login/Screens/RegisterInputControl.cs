using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace Willowgate;

/// <summary>One line of a form: what is typed, and a tick when the form accepts it.</summary>
public sealed class RegisterInputControl : Component
{
    [Field] TextField m_input = null!;
    [Field] SceneObject m_gou = null!;

    Action? m_changeCallback;

    [NoScript] public string GetInfo() => m_input.Value;
    public void SetInfo([NoScript] string text) => m_input.Value = text;
    public void SetCallback(Action changed) => m_changeCallback = changed;
    public void Gou(bool isAccepted) => m_gou.Active = isAccepted;

    public void Clear()
    {
        m_input.Value = "";
        Gou(false);
    }

    void Change() => m_changeCallback?.Invoke();
}

/// <summary>The rules for account names and passwords.</summary>
static partial class AccountRules
{
    const int MinLength = 6;

    public static bool IsLeague([NoScript] string text) => Pattern().IsMatch(text);
    public static bool IsLongEnough([NoScript] string text) => text.Length >= MinLength;

    /// <summary>What the login service gets instead of the password.</summary>
    public static string Digest(string password) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(password)));

    [GeneratedRegex(@"^(?=.*[a-zA-Z])(?=.*[0-9]).{6,16}\z")]
    private static partial Regex Pattern();
}
