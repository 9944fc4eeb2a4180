namespace Varrowmede.Util;

public static partial class GameUtils
{
    /// <summary>Removes an element at once by putting the last one in its place.</summary>
    public static void UnorderedListFastRemoveAt<T>(List<T> list, int index)
    {
        list[index] = list[^1];
        list.RemoveAt(list.Count - 1);
    }
}
