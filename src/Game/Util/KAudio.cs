using Varrowmede.Engine;
using Varrowmede.Engine.Sound;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Util;

/// <summary>
/// All sounds and music by name. A sound's folder is its bank; the banks of the home screen and those of a battle take
/// turns, and what is not loaded is silent.
/// </summary>
public sealed class KAudio : Singleton<KAudio>
{
    public const string MainBGM = "main_bgm";

    private const string commonSoundBank = "sounds/CommonSound/";
    private const string mainBGMBank = "sounds/MainBGM/";
    private const string mainSoundBank = "sounds/MainSound/";
    private const string battleBGMBank = "sounds/BattleBGM/";
    private const string battleSoundBank = "sounds/BattleSound/";
    private const string Environment = "environment";

    /// <summary>Per cent of health below which the music grows dull.</summary>
    private const float WeakHealth = 30;
    private const float DullestAlive = 0.6f;

    private readonly Dictionary<string, string> switches = [];
    private string[] loadedBanks = [];
    private string? currentBGM;
    private PlayerStateEnum playerState;
    private float playerHealth = 100;
    private float soundVolumeBGM = 1;

    public enum BattleStateEnum
    {
        Gameplay,
        CombatEnemy,
        Boss,
        Victory,
    }

    public enum PlayerStateEnum
    {
        Alive,
        Dead,
    }

    public bool IsPlayBGM { get; private set; } = true;

    public bool IsPlaySE { get; private set; } = true;

    public void Init()
    {
        LoadMainBank();
        var events = GetEventComp();
        events.Listen<KSettingEvents.MusicEnabled>(setting => SetVolumes(setting.enabled, IsPlaySE));
        events.Listen<KSettingEvents.SoundEnabled>(setting => SetVolumes(IsPlayBGM, setting.enabled));
        events.Listen<GameEvents.OnMenuPageWillChange>(OnPage);
        events.Listen<GameEvents.UpdateAudioByAd>(OnAdvert);
        events.Listen<GameEvents.EnterBattle>(() =>
        {
            StopSound(Environment);
            LoadBattleBank();
        });
    }

    /// <summary>Makes the sounds of the home screen ready and ends all others.</summary>
    public void LoadMainBank()
    {
        LoadBanks(mainBGMBank, mainSoundBank);
        PrepareBGM(MainBGM);

        // the hero's wounds dull only the music of his battle
        Host.Sounds.Muffle = 0;
    }

    /// <summary>Makes the sounds of a battle ready and ends all others.</summary>
    public void LoadBattleBank() => LoadBanks(battleBGMBank, battleSoundBank);

    public bool IsSoundBankLoaded(string sound)
    {
        if (Host.Sounds.AddressOf(sound) is not { } address)
            return false;

        // every blow asks, so it makes no garbage
        foreach (var bank in loadedBanks)
        {
            if (address.StartsWith(bank, StringComparison.Ordinal))
                return true;
        }

        return false;
    }

    /// <summary>Makes music that will be wanted soon: it takes a moment, which would be silent.</summary>
    public void PrepareBGM(string name) => Host.Sounds.PrepareMusic(name);

    /// <summary>
    /// Changes the music. It goes on when it is the same, or when the new one is not loaded; after a change of banks stop it
    /// first.
    /// </summary>
    public void PlayBGM(string name, float volume)
    {
        if (name == currentBGM || !IsSoundBankLoaded(name))
            return;

        currentBGM = name;
        Host.Sounds.PlayMusic(name);
        soundVolumeBGM = volume;
        SetVolumes(IsPlayBGM, IsPlaySE);
    }

    public void StopBGM()
    {
        currentBGM = null;
        Host.Sounds.PlayMusic(null);
    }

    public string? GetBGMName() => currentBGM;

    /// <summary>Plays a sound, for a node if one is given: what plays on a node can be stopped with it.</summary>
    /// <param name="rise">Semitones by which it is higher than written.</param>
    public void PlaySound(string name, Node? on = null, int rise = 0)
    {
        if (IsSoundBankLoaded(name))
            Host.Sounds.Play(Vary(name), on, rise);
        else if (name != "" && Host.Sounds.AddressOf(name) == null)
            Host.Log.Error("sound", $"There is no sound {name}");
    }

    public void PlayButtonSound() => PlaySound("btn_click");

    public void PlayRandomSound(IReadOnlyList<string>? names)
    {
        if (names is { Count: > 0 } && KGameSettings.Instance.SoundEnabled)
            PlaySound(GameUtils.RandomElement(names));
    }

    public void StopSound(string name) => Host.Sounds.Stop(Vary(name));

    public void StopSound(Node on) => Host.Sounds.StopOn(on);

    public void StopAllSound() => Host.Sounds.StopAll();

    /// <summary>Holds the sounds of a battle that pauses.</summary>
    public void Pause() => Host.Sounds.Pause();

    public void Resume() => Host.Sounds.Resume();

    /// <summary>Chooses variants: with "move" on "water", "step" plays as "step_water" where there is one.</summary>
    public void SetSwitch(string group, string state) => switches[group] = state;

    public void SetBattleState(BattleStateEnum state) => Host.Sounds.SetMusicState($"{state}");

    public void SetPlayerState(PlayerStateEnum state)
    {
        playerState = state;
        MuffleByHealth();
    }

    /// <summary>Tells how well the hero is, in per cent.</summary>
    public void SetPlayerHpValue(float health)
    {
        playerHealth = health;
        MuffleByHealth();
    }

    public void ResetBattleControl()
    {
        SetPlayerState(PlayerStateEnum.Alive);
        SetBattleState(BattleStateEnum.Gameplay);
        SetPlayerHpValue(100);
    }

    /// <summary>The weaker the hero, the duller everything sounds to him.</summary>
    private void MuffleByHealth() => Host.Sounds.Muffle =
        playerState == PlayerStateEnum.Dead ? 1 : Math.Clamp(1 - (playerHealth / WeakHealth), 0, DullestAlive);

    private void LoadBanks(string music, string sounds)
    {
        if (loadedBanks.Contains(sounds))
            return;

        // the music of the opening goes on while the game loads
        if (loadedBanks.Length > 0)
            Host.Sounds.StopAll();
        loadedBanks = [commonSoundBank, music, sounds];
    }

    private string Vary(string name) => switches.Values.Select(state => $"{name}_{state}")
        .FirstOrDefault(variant => Host.Sounds.AddressOf(variant) != null) ?? name;

    private void SetVolumes(bool music, bool sounds)
    {
        (IsPlayBGM, IsPlaySE) = (music, sounds);
        Host.Sounds.SetVolume(SoundBus.Music, music ? soundVolumeBGM : 0);
        Host.Sounds.SetVolume(SoundBus.Effects, sounds ? 1 : 0);
    }

    private void OnPage(GameEvents.OnMenuPageWillChange change)
    {
        if (change.to == MainPageType.CITADEL)
            PlaySound(Environment);
        else if (loadedBanks.Contains(mainSoundBank))
            StopSound(Environment);
    }

    private void OnAdvert(GameEvents.UpdateAudioByAd advert)
    {
        Host.Sounds.SetVolume(SoundBus.Music, advert.on && IsPlayBGM ? 1 : 0);
        Host.Sounds.SetVolume(SoundBus.Effects, advert.on && IsPlaySE ? 1 : 0);
    }
}
