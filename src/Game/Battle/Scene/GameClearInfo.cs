using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;

namespace Varrowmede.Battle.Scene;

/// <summary>What a battle sends home: its result, everything it knew, and the page that opens.</summary>
public sealed record GameClearInfo(GameClearResult Result, BattleGameData Data, MainPageType ShowPage) : IToMenuInfo
{
    /// <summary>Key of <see cref="OtherInfos"/>: whether the chapter played is the newest one.</summary>
    public const int KEY_PLAY_LASTEST_CHAPTER = 0;

    /// <summary>Key of <see cref="OtherInfos"/>: the player was asked to share his result.</summary>
    public const int SHOW_SHARE = 1;

    public GameClearInfo(bool success, BattleGameData data, MainPageType page)
        : this(success ? GameClearResult.CHAPTER_CLEAR : GameClearResult.JUST_FINISHED, data, page) => IsWon = success;

    /// <summary>The battle was won. Progress comes also to those who fall on the last floor.</summary>
    public bool IsWon { get; init; }

    /// <summary>What the hero found there.</summary>
    public List<GameItem> Rewards { get; init; } = [];

    /// <summary>The player has the rewards already; else they are only shown to him.</summary>
    public bool KeepsRewards { get; init; } = true;

    /// <summary>How many of them, the first ones, are for the first time that the chapter was won.</summary>
    public int FirstClearRewards { get; init; }

    public Dictionary<int, int> OtherInfos { get; } = [];
}
