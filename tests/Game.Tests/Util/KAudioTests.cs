/*
 * Checks that background music follows the place the player is in. Outside a battle the request
 * for battle_bgm is passed over and main_bgm goes on; after the EnterBattle event the same request
 * succeeds. The sound btn_click stays loaded across the change.
 */
using Varrowmede.Engine;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Util;

public sealed class KAudioTests : HostTest
{
    [Fact]
    public void Music_changes_only_to_what_the_place_has()
    {
        KGameSettings.Instance.Init();
        var audio = KAudio.Instance;
        audio.Init();
        audio.PlayBGM("main_bgm", 1);
        audio.PlayBGM("battle_bgm", 1);
        Assert.Equal("main_bgm", audio.GetBGMName());
        Assert.True(audio.IsSoundBankLoaded("btn_click"));

        KGameEventComponent.Create(new Node("battle")).Send(GameEvents.EnterBattle.Create());
        audio.PlayBGM("battle_bgm", 1);
        Assert.Equal("battle_bgm", audio.GetBGMName());
        Assert.True(audio.IsSoundBankLoaded("btn_click"));
        Assert.False(audio.IsSoundBankLoaded("forge"));
    }
}
