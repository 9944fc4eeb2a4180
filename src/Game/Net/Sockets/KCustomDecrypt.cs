using System.Text;

namespace Varrowmede.Net.Sockets;

/// <summary>Turns numbers back into the text that was scrambled into them. It hides nothing from anybody who looks here.</summary>
public static class KCustomDecrypt
{
    private const double Scale = 1 << 30;

    /// <param name="array">The first number begins the key; 0 or the end of the array ends the text.</param>
    public static string CustomDecrypt(int[] array)
    {
        var text = new StringBuilder();
        foreach (var (previous, element) in array.Zip(array.Skip(1)).TakeWhile(pair => pair.Second != 0))
        {
            for (var letters = element ^ (int)Math.Abs(Math.Sin(previous) * Scale); letters > 0; letters /= 256)
                text.Append((char)(letters & 0xFF));
        }

        return text.ToString();
    }
}
