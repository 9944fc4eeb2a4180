using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Screen;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>The name over a character's head, with an arrow if the way on leads past him.</summary>
[Layout("npc/bubble")]
public class NpcSign : View
{
    private const float Gap = 0.5f;

    /// <summary>Height of name and arrow, with some air above, so that his feet are seen.</summary>
    private const float Height = 232;

    /// <summary>How far down they have to be to lie below the parts at the upper edge of the screen.</summary>
    private const float TopEdge = 380;

    protected static readonly Quaternion UpsideDown = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI);

    /// <summary>What he and his words take to each side, and below and above his head.</summary>
    private static readonly Vector2 Room = new(220, 180);

    public required Node wayOut;
    public required Text txtName;

    public BattleObject Figure { get; private set; } = null!;

    /// <summary>False: another sign has to be seen first.</summary>
    public bool HasTurn { get; set; } = true;

    public Box PlaceOnCanvas
    {
        get
        {
            var head = new Vector2(Node.WorldPosition.X, Node.WorldPosition.Y);
            return new Box(head - Room, head + Room);
        }
    }

    protected bool IsSeen => Figure.Battle.Ui is not { IsOnTop: false };

    private Follow Place => Node.Get<Follow>()!;

    /// <param name="isWayOut">An arrow leads to him from anywhere in the room.</param>
    public void Hang(BattleObject owner, bool isWayOut, string title, params object[] arguments)
    {
        Figure = owner;
        this.HangOver(owner.Node, (owner.Node.Find<ModelView>()?.Model.Height ?? 0) + Gap);
        KLocalizeLabel.SetText(txtName, title, arguments);
        wayOut.SetActive(isWayOut);

        // it places the sign, but only when told: the place is changed afterwards
        Place.Enabled = !isWayOut;
    }

    /// <summary>It goes with its owner, and makes room for the talk itself.</summary>
    protected override void OnUpdate()
    {
        Node.GetOrAdd<Group>().Alpha = IsSeen && HasTurn ? 1 : 0;
        if (Figure.IsGone)
            Node.Destroy();
    }

    protected override void OnLateUpdate()
    {
        if (Place.Enabled)
            return;

        Place.Place();
        var top = Host.Display.Size.Y - TopEdge;
        var isTooHigh = Node.WorldPosition.Y > top;
        wayOut.Rotation = isTooHigh ? Quaternion.Identity : UpsideDown;
        if (isTooHigh && Follow.PlaceOf(Figure.Node, Vector3.Zero) is { } feet)
            Node.WorldPosition = new Vector3(Node.WorldPosition.X, MathF.Min(feet.Y - Height, top), 0);
    }
}
