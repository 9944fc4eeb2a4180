using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Crafting;

[Layout("pages/MainWorkshopPage")]
public sealed class MainWorkshopView : DialogViewBase
{
    /// <summary>The anvil with the places round it.</summary>
    public required Node craftNode;

    /// <summary>As many as there are places.</summary>
    public required List<BagItemIcon> materials;

    /// <summary>What is seen of a place while nothing lies there.</summary>
    public required List<Node> slotBgs;
    public required Node craftHint;
    public required ComplexButtonBinder btnCraft;

    /// <summary>The weapon that waits.</summary>
    public required Node resultNode;
    public required BagItemIcon imgResult;
    public required Text txtResultName;
    public required Text txtResultDesc;
    public required WeaponNumbers numbers;
    public required Button btnDecompose;
    public required Button btnFight;

    public required Text txtTitle;
    public required BagAdapter bagAdapter;
    public required Node bagEmptyMark;
    public required Button btnHelp;
    public required ClipPlayer animPage;
    public required ClipPlayer animProcess;
}
