namespace Varrowmede.Ui;

/// <summary>The player comes from the login.</summary>
public sealed class LoginToMenuInfo : IToMenuInfo
{
    public MainPageType ShowPage => MainPageType.BATTLE;
}
