/*
 * Tells the resource counters over the event bus what to show: all or none, the set a dialog
 * wants, a slide in or out, or a pop-up with a store's fill. Each Create packs its arguments into
 * a value that a static lambda unpacks into the event's fields, and the listeners of that class
 * read them during the send.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;

namespace Varrowmede.Runtime.Events;

public static partial class GameEvents
{
    /// <summary>Show or hide all counters.</summary>
    public sealed class SetResBarVisible : KGameEventBaseNoDefaultCreate<SetResBarVisible>
    {
        public bool isShow;

        public static SetResBarVisible Create(bool isShow) => Create(isShow, static (made, value) => made.isShow = value);
    }

    /// <summary>Change to the counters that a dialog wants.</summary>
    public sealed class ShowResBarAnim : KGameEventBase<ShowResBarAnim>
    {
        /// <summary>
        /// Null until Create fills it; the null! only quiets the compiler.
        /// </summary>
        public KGameDialogBase dialog = null!;
        public ResBar resBar;

        public static ShowResBarAnim Create(KGameDialogBase dialog, ResBar resBar) =>
            Create((dialog, resBar), static (made, v) => (made.dialog, made.resBar) = v);
    }

    /// <summary>Slide counters in or out, then call back.</summary>
    public sealed class ShowSlideResBar : KGameEventBase<ShowSlideResBar>
    {
        public Node? trans;
        public bool isShow;
        public ResBar resBar;
        /// <summary>
        /// Null when nobody waits for the end of the slide, so check it before the call.
        /// </summary>
        public Action? callback;

        public static ShowSlideResBar Create(Node? trans, bool isShow, ResBar resBar, Action? callback) => Create(
            (trans, isShow, resBar, callback),
            static (made, v) => (made.trans, made.isShow, made.resBar, made.callback) = v);
    }

    /// <summary>Show how full a store is, beside the given rectangle, or hide it.</summary>
    public sealed class UpdateResPopup : KGameEventBaseNoDefaultCreate<UpdateResPopup>
    {
        public bool show;
        public string title = "";
        public string content = "";
        public int currentValue;
        public int capacityValue;
        public Rect? relative;

        /// <summary>
        /// Keep the tuple and the assignment in the same order: title and content are both strings,
        /// and the two amounts both ints, so a swapped pair would still compile and show the wrong
        /// values.
        /// </summary>
        public static UpdateResPopup Create(
            bool show, string title, string content, int currentValue, int capacityValue, Rect? relative) => Create(
            (show, title, content, currentValue, capacityValue, relative),
            static (made, v) =>
                (made.show, made.title, made.content, made.currentValue, made.capacityValue, made.relative) = v);
    }
}
