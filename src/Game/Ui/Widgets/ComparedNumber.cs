using System.Globalization;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets;

/// <summary>A number, and how it differs from another one.</summary>
public sealed class ComparedNumber : View
{
    public static readonly Colour Better = new(0x6E, 0xC6, 0xE8);
    public static readonly Colour Worse = new(0xFF, 0x9A, 0xA4);

    /// <summary>From here on parts of one don't matter.</summary>
    private const float Many = 10;

    public required Text txtValue;
    public Text? txtDifference;

    /// <param name="asShare">Tells the difference in per cent of the other number.</param>
    public void Show(float value, float other, bool asShare = false)
    {
        txtValue.Value = value.ToString(value < Many ? "0.##" : "0", CultureInfo.InvariantCulture);
        if (txtDifference == null)
            return;

        var difference = MathF.Round(asShare ? 100 * ((value / other) - 1) : value - other, 2);
        txtDifference.Value = difference.ToString(asShare ? "+0 '%';-0 '%';''" : "+0.##;-0.##;''", CultureInfo.InvariantCulture);
        txtDifference.Colour = difference > 0 ? Better : Worse;
    }
}
