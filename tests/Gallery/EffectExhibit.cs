/*
 * Plays one effect over and over in two places of a room, so that it can be judged at rest and in
 * motion. Show sets up the stage and its floor and gives each of two nodes a Repeater, which runs
 * the endless loop; the second node also gets a Runner, which moves it on each update.
 */
using System.Collections;
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Gallery;

/// <summary>An effect again and again: standing, and on a node that runs in a circle.</summary>
internal static class EffectExhibit
{
    public static void Show(Node parent, string address)
    {
        var stage = new Node("stage", parent).Add<Stage>();
        stage.Camera.Width = 8;
        stage.Camera.Centre = new Vector2(0, 12);
        stage.Floor = new RoomFloor(new RoomTheme(), 13, 21);
        new Node("standing", stage.Node) { Position = new Vector3(0, 0, 14) }.Add(new Repeater(address));
        new Node("running", stage.Node).Add(new Repeater(address)).Node.Add<Runner>();
    }

    private sealed class Repeater(string address) : Component
    {
        protected override void OnCreate() => StartRoutine(Repeat());

        private IEnumerator Repeat()
        {
            var view = Node.Add<EffectView>();
            while (true)
            {
                view.Play(address);
                // The view is used again, so the next Play waits until the last one is over.
                yield return Wait.Until(() => view.IsOver);
                yield return Wait.Seconds(0.4);
            }
        }
    }

    private sealed class Runner : Component
    {
        protected override void OnUpdate()
        {
            var (sin, cos) = MathF.SinCos((float)Host.Time.Now * 2);
            Node.Position = new Vector3(sin * 2.4f, 0.6f, 9 + cos * 2.4f);
            // The node runs at 2 radians a second, a round in about 3.1 seconds. The quarter turn
            // added to the angle points its z axis along the path instead of away from the centre.
            Node.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, (float)Host.Time.Now * 2 + MathF.PI / 2);
        }
    }
}
