using Varrowmede.Ui;

namespace Varrowmede.Data.Meta;

public enum DialogType
{
    NULL,
    NORMAL,
    FULLSCREEN,
    TINY,
}

/// <summary>What lies under a dialog.</summary>
public enum Underlayer
{
    NULL,
    BLUR,
    NONE,
    BLACK_IMAGE,
}

/// <summary>How dialogs lie over what is below them.</summary>
public sealed class KTableDialog : KTable<Dialog, KTableDialog.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public Dialog Id { get; init; }
        public string Name { get; init; } = "";
        public DialogType Type { get; init; }
        public Underlayer Underlayer { get; init; }

        /// <summary>1: a touch beside the dialog closes it.</summary>
        public int TouchClose { get; init; }

        /// <summary>0 to 255.</summary>
        public int BlackMaskOpacity { get; init; }
        public string PackType { get; init; } = "";
    }
}
