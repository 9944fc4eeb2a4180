namespace Varrowmede.Util;

/// <summary>Keeps curious eyes off files on the device. It protects nothing: what comes from there is not trusted.</summary>
public static class KXOREncryption
{
    /// <summary>
    /// Scrambles a text, or makes it readable again. A key from 1 to 1023 changes no character into one that a file
    /// cannot hold.
    /// </summary>
    public static string EncryptDecrypt(string text, int key) =>
        string.Create(text.Length, (text, key), static (result, state) =>
        {
            for (var i = 0; i < result.Length; i++)
                result[i] = (char)(state.text[i] ^ state.key);
        });
}
