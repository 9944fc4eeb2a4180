/*
 * The stages of a login; only LOGIN_SUCCESS counts as logged in.
 */
namespace Varrowmede.Runtime;

public enum LoginState
{
    NOT_LOGIN,
    CONNECTING,
    LOGIN_SUCCESS,
}
