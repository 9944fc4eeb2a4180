/*
 * Checks that a new listener hears the music setting's current value first and its change after,
 * and that switching music off leaves sound on.
 */
using Varrowmede.Engine;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Game.Tests.Runtime;

public sealed class KGameSettingsTests : HostTest
{
    [Fact]
    public void Switches_are_on_at_first_tell_their_changes_and_stay()
    {
        KGameSettings.Instance.Init();
        List<bool> heard = [];
        KGameEventComponent.Create(new Node("listener"))
            .Listen<KSettingEvents.MusicEnabled>(setting => heard.Add(setting.enabled));
        KGameSettings.Instance.MusicEnabled = false;
        Assert.Equal([true, false], heard);
        Assert.True(KGameSettings.Instance.SoundEnabled);
        // The switch is stored as a number, so false reads 0.
        Assert.Contains("\"k.st.music\": 0", Host.Files.ReadText("preferences.json"));
    }
}
