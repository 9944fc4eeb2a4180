namespace Varrowmede.Ui;

/// <summary>What brings the player to the home menu, and which page opens for it.</summary>
public interface IToMenuInfo
{
    MainPageType ShowPage { get; }
}
