using Varrowmede.Engine;
using Varrowmede.Runtime;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>Where a long list, which has nodes only for the rows in view, gets them from.</summary>
public abstract class LoopScrollDelagate : KComponentBase
{
    /// <summary>Fills a row with what belongs to its place in the list.</summary>
    public abstract void ProvideData(Node item, int index);

    /// <summary>Hands out a row, a new one or one that came back.</summary>
    public abstract Node GetObject(Node list, int index);

    /// <summary>Takes back a row that has left the view.</summary>
    public abstract void ReturnObject(Node item);
}
