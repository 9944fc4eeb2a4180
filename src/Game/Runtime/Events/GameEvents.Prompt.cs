/*
 * Carries a short text to the layer that shows it, and the tap on such a text back with the same
 * Type, so that a listener can tell which kind was tapped.
 */
using Varrowmede.Engine;

namespace Varrowmede.Runtime.Events;

public static partial class GameEvents
{
    /// <summary>Show a short text at the top of the screen.</summary>
    public sealed class PromptShowText : KGameEventBaseNoDefaultCreate<PromptShowText>
    {
        public string text = "";

        /// <summary>The layer's own colour when null.</summary>
        public Colour? color;
        public Type type;

        public enum Type
        {
            TIPS,
            QUEST_COMPLETED,
        }

        /// <summary>
        /// Leaves the colour null and hands on to the overload below: Create("Hi") gives text "Hi",
        /// no colour and TIPS.
        /// </summary>
        public static PromptShowText Create(string text, Type type = Type.TIPS) => Create(text, null, type);

        public static PromptShowText Create(string text, Colour? color, Type type = Type.TIPS) =>
            Create((text, color, type), static (made, v) => (made.text, made.color, made.type) = v);
    }

    public sealed class OnPromptTextClicked : KGameEventBaseNoDefaultCreate<OnPromptTextClicked>
    {
        public PromptShowText.Type type;

        public static OnPromptTextClicked Create(PromptShowText.Type type) =>
            Create(type, static (made, value) => made.type = value);
    }
}
