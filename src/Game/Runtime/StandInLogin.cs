namespace Varrowmede.Runtime;

/// <summary>STAND-IN until there is a login: everybody is logged in at once, without a server.</summary>
public sealed class StandInLogin : KLogicBase
{
    protected override void registerEvents()
    {
        KLocalStorage.Init("");
        KGlobalValues.LoginState = LoginState.LOGIN_SUCCESS;
    }
}
