namespace Varrowmede.Runtime;

/// <summary>The system's answer when the game asked to show notifications.</summary>
public enum NotificaionAuthorization
{
    NotDetermined = -1,
    Denied = 0,
    Authorized = 1,
}
