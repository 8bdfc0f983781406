namespace Willowgate;

/// One line of a form: what is typed, and a tick when the form accepts it.
public sealed class RegisterInputControl : Component
{
    [Field] TextField m_input = null!;
    [Field] SceneObject m_gou = null!;

    Action? m_changeCallback;

    public string GetInfo() => m_input.Value;
    public void SetCallback(Action changed) => m_changeCallback = changed;
    public void Gou(bool isAccepted) => m_gou.Active = isAccepted;

    /// Empty, and nothing accepted.
    public void Clear()
    {
        m_input.Value = "";
        Gou(false);
    }

    void Change() => m_changeCallback?.Invoke();
}

/// What names and passwords must be like.
static partial class AccountRules
{
    const int Shortest = 6;

    public static bool IsLeague(string text) => Form().IsMatch(text);
    public static bool IsLongEnough(string text) => text.Length >= Shortest;

    [System.Text.RegularExpressions.GeneratedRegex(@"^(?=.*[a-zA-Z])(?=.*[0-9]).{6,16}\z")]
    private static partial System.Text.RegularExpressions.Regex Form();
}
