using Google.Protobuf;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Player;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>Base of the guild's dialogs. They ask the server, and show that they wait for it.</summary>
public abstract class GuildDialogBase<TView> : KGameDialogBase<TView>
    where TView : MainLoadingView
{
    /// <summary>While it waits for the server, its buttons do nothing.</summary>
    public bool IsLoading
    {
        get;
        protected set
        {
            field = value;
            view.imgLoading.SetActive(value);
        }
    }

    protected static UserData Player => UserData.Current;

    protected static GuildLogic Logic => KGameRuntime.Instance.GetLogic<GuildLogic>()!;

    /// <summary>Asks the server and waits for it.</summary>
    /// <param name="answered">Hears the reply, or null when none came; never after the dialog has closed.</param>
    protected void Ask<TReply>(IMessage request, Action<TReply?> answered)
        where TReply : class, IMessage, new()
    {
        IsLoading = true;
        GuildRequest.Send<TReply>(request, this, reply =>
        {
            IsLoading = false;
            answered(reply);
        });
    }

    /// <summary>Lets a click do something, unless the dialog waits for the server.</summary>
    protected void OnClick(Button button, Action handler) => GameUtils.SetListener(button, () =>
    {
        if (!IsLoading)
            handler();
    });

    /// <summary>The player as he presents himself to a guild.</summary>
    protected static GuildMemberInfo Self(string role) => new()
    {
        UserId = Player.UserId,
        NickName = Player.UserNameOrUserId,
        Avatar = $"{Player.UserPortrait}",
        Role = role,
    };
}
