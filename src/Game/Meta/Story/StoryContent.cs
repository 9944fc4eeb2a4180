using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Heroes;
using Varrowmede.Player;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Story;

/// <summary>A place for somebody who speaks in a story. He stays as long as nobody else has the word.</summary>
[Layout("story/speaker")]
public sealed class StoryContent : DialogViewBase
{
    /// <summary>The name that stands for the player's own.</summary>
    private const string Player = "player";

    public required HeroDrawerUI roleRoot;
    public required Text dialogueText, nameText;

    public string CurrentRole { get; private set; } = "";

    public TypewriterEffect typewriter => dialogueText.Node.GetOrAdd<TypewriterEffect>();

    /// <summary>Lets him say a line, and answers how many seconds his coming takes.</summary>
    public float Show(KTableStoryline.Entry line, bool withAnim)
    {
        CurrentRole = line.RoleModel;
        Node.SetActive(true);
        roleRoot.Node.SetActive(line.RoleModel != "");
        if (line.RoleModel != "")
            roleRoot.Show(line.RoleModel);
        nameText.Value = line.RoleName == Player
            ? UserData.Current.UserNameOrUserId
            : GameUtils.Localization(line.RoleName);
        typewriter.StartEffect(line.Dialogue == "" ? "" : GameUtils.Localization(line.Dialogue));
        if (line.SoundEffect != "")
            typewriter.Delay(KTableUtil.GameConfig.SoundEffectDelay, () => KAudio.Instance.PlaySound(line.SoundEffect, typewriter.Node));
        return withAnim ? Play(openAnimName) : 0;
    }

    /// <summary>Lets him go, and answers how many seconds that takes.</summary>
    public float Hide() => Play(closeAnimName);

    protected override void OnCreate() => InitAnimation();

    private float Play(string clip)
    {
        if (Node.Get<ClipPlayer>() is not { } clips || clip == "")
            return 0;

        clips.Play(clip);
        return clips.LengthOf(clip);
    }
}
