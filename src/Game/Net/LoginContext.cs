namespace Varrowmede.Net;

/// <summary>Why a login runs.</summary>
public enum LoginContext
{
    GAME_START = 1,
    LOGOUT_OR_RELOGIN = 2,

    /// <summary>The player changes to the account that a social account belongs to.</summary>
    BIND = 4,
}
