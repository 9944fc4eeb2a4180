namespace Varrowmede.Ui;

/// <summary>The counters that a dialog wants to see above itself.</summary>
[Flags]
public enum ResBar
{
    /// <summary>Those of the dialog below.</summary>
    ResByParent = 1,
    ResBarGem = 2,
    ResBarEnergy = 4,
    ResBarCoin = 8,
    ResBarPart = 16,
    ResBarIron = 32,
    ResBarPoint = 64,
    ResNone = 128,
}
