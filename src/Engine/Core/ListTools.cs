namespace Varrowmede.Engine;

public static class ListTools
{
    /// <summary>Removes an object, looking from the end: in long lists the young ones go first.</summary>
    public static bool Drop<T>(this List<T> list, T item)
        where T : class
    {
        for (var i = list.Count - 1; i >= 0; i--)
        {
            if (!ReferenceEquals(list[i], item))
                continue;

            list.RemoveAt(i);
            return true;
        }

        return false;
    }
}
