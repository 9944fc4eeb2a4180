using Varrowmede.Engine;

namespace Varrowmede.Tools;

/// <summary>Marks a node whose touches developers want to see. Nothing reads it yet.</summary>
public sealed class ShowRaycaster : Component;
