/*
 * Shows a text one letter after another by raising the count of visible characters. StartEffect
 * strips the timing marks, lets ReadDelays put one entry into delays for each visible character,
 * and starts Type, which works through that list tick by tick. Skip and a new StartEffect stop the
 * running routine first, so that it can't change the count behind them.
 */
using System.Collections;
using System.Globalization;
using System.Text.RegularExpressions;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Ui.Widgets;

/// <summary>
/// Lets the text of its node appear letter by letter. <c>&lt;delay=0.5&gt;slowly&lt;/delay&gt;</c> gives the seconds
/// after each of these letters.
/// </summary>
public sealed partial class TypewriterEffect : Component
{
    private readonly List<float> delays = [];
    private Routine? typeTextRoutine;

    /// <summary>Seconds after a letter where the text says nothing else.</summary>
    public float effectDelay { get; set; } = 0.02f;

    public Text TextComponent => Node.Get<Text>()!;

    public bool IsTyping => typeTextRoutine != null;

    /// <summary>Begins with another text, which is hidden at first.</summary>
    public void StartEffect(string text)
    {
        typeTextRoutine?.Stop();
        typeTextRoutine = null;
        TextComponent.Value = OwnMark().Replace(text, "");
        TextComponent.VisibleCharacters = 0;
        ReadDelays(text);
        // Type reads delays[0] at once, so a text without letters must not start it.
        if (delays.Count > 0)
            typeTextRoutine = StartRoutine(Type());
    }

    /// <summary>Shows all of it at once.</summary>
    public void Skip()
    {
        typeTextRoutine?.Stop();
        typeTextRoutine = null;
        KAudio.Instance.StopSound(Node);
        TextComponent.VisibleCharacters = int.MaxValue;
    }

    private void ReadDelays(string text)
    {
        delays.Clear();
        var (delay, start) = (effectDelay, 0);
        foreach (Match mark in OwnMark().Matches(text))
        {
            Add(text[start..mark.Index]);
            start = mark.Index + mark.Length;
            // A closing mark has no seconds, fails to parse and so goes back to effectDelay, even
            // inside another delay. With 0.02 there, a mark of 0.5 around the c of abcd gives
            // 0.02, 0.02, 0.5, 0.02.
            if (mark.Groups["delay"].Success)
                delay = float.TryParse(mark.Groups["seconds"].Value, CultureInfo.InvariantCulture, out var own) ? own : effectDelay;
        }

        Add(text[start..]);

        // A colour mark counts for no character and a sprite for one, hence the star.
        void Add(string part) => delays.AddRange(Enumerable.Repeat(delay, Sprite().Replace(Colour().Replace(part, ""), "*").Length));
    }

    private IEnumerator Type()
    {
        var (shown, elapsed, delay) = (0, 0f, delays[0]);
        while (shown < delays.Count)
        {
            elapsed += Host.Time.Delta;
            // Time left over is carried on, so a long tick shows several letters: 0.05 seconds at
            // 0.02 each show two and keep 0.01.
            for (; elapsed > delay && shown < delays.Count; shown++)
            {
                elapsed -= delay;
                delay = delays[shown];
            }

            TextComponent.VisibleCharacters = shown;
            yield return null;
        }

        typeTextRoutine = null;
    }

    [GeneratedRegex("</?(?:(?<delay>delay)|anim|animation)(?:=(?<seconds>[^>]*))?>")]
    private static partial Regex OwnMark();

    [GeneratedRegex("<color=[^>]*>|</color>")]
    private static partial Regex Colour();

    [GeneratedRegex("<sprite=[^>]*>")]
    private static partial Regex Sprite();
}
