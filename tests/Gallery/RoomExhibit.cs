using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Gallery.Scenes;

namespace Varrowmede.Gallery;

/// <summary>A region's room with the fullest fight that it may have to bear.</summary>
internal static class RoomExhibit
{
    public static void Show(Node parent, string address) =>
        _ = new FullFight(new Node("stage", parent).Add<Stage>(), address);
}
