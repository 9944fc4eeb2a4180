using System.Runtime.CompilerServices;
using Varrowmede.Protocol;

namespace Varrowmede.Util;

/// <summary>Tells one item from another that has the same contents.</summary>
public sealed class ReferenceComparer : IEqualityComparer<GameItem>
{
    public bool Equals(GameItem? x, GameItem? y) => ReferenceEquals(x, y);

    public int GetHashCode(GameItem obj) => RuntimeHelpers.GetHashCode(obj);
}
