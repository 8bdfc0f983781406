namespace Willowgate;

/// The account in use, and the one that was made last. In memory only.
public sealed class LoginData : SingleInstance<LoginData>
{
    public string m_account = "", m_registerAccount = "";

    [NoScript] public string m_password = "", m_registerPassword = "";

    /// The player's real name is confirmed.
    public bool _isRealNameConfirm;
    public bool _isGetRealNameReward;
    public bool m_tourist;

    /// The game server that was entered last offers its rankings.
    public bool IsRankingOpen;

    /// The id of the most recently created account.
    public long UserId;

    public string account { get => m_account; set => m_account = value; }
    [NoScript] public string password { get => m_password; set => m_password = value; }
    public bool tourist { get => m_tourist; set => m_tourist = value; }
    public bool isRealNameConfirm { get => _isRealNameConfirm; set => _isRealNameConfirm = value; }
}
