namespace Varrowmede.Ui;

/// <summary>How a counter above a dialog behaves.</summary>
[Flags]
public enum ResBarStyle
{
    /// <summary>It only shows its number.</summary>
    Universal = 0,

    /// <summary>It has a plus.</summary>
    BuyPrompt = 2,

    /// <summary>It answers to clicks.</summary>
    ClickResponse = 4,

    /// <summary>It stays as it was.</summary>
    Ignore = 1024,
}
