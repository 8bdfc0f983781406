namespace Willowgate;

/// <summary>The account in use, and the one that was made last. In memory only.</summary>
public sealed class LoginData : SingleInstance<LoginData>
{
    public string m_account = "", m_registerAccount = "";

    [NoScript] public string m_password = "", m_registerPassword = "";

    /// <summary>The player's real name is confirmed.</summary>
    public bool _isRealNameConfirm;
    public bool _isGetRealNameReward;
    public bool m_tourist;

    /// <summary>The game server that was entered last offers its rankings.</summary>
    public bool IsRankingOpen;

    /// <summary>The id of the most recently created account.</summary>
    public long UserId;

    public string account { get => m_account; set => m_account = value; }
    [NoScript] public string password { get => m_password; set => m_password = value; }
    public bool tourist { get => m_tourist; set => m_tourist = value; }
    public bool isRealNameConfirm { get => _isRealNameConfirm; set => _isRealNameConfirm = value; }
}
