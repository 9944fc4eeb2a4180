using System.Numerics;

namespace Varrowmede.Battle.Map;

/// <summary>What the room asks of everybody who moves in it.</summary>
public interface IWalker
{
    int BattleObjectId { get; }

    Vector3 Position { get; }

    float ModelRadius { get; }

    CreatureMoveType MoveType { get; }

    /// <summary>Where it is going, so that others keep that place free.</summary>
    Vector3? MoveTarget { get; }
}
