using Varrowmede.Engine;

namespace Varrowmede.Platform.Desktop;

/// <summary>The folder in which the player has his pictures.</summary>
internal static class Pictures
{
    /// <summary>Copies a file into a folder there, and never beside it. Answers where it lies, or null when that failed.</summary>
    /// <param name="name">What it is called there; as before without one.</param>
    public static string? Keep(string folder, string path, string? name = null)
    {
        try
        {
            // unverified: a player without such a folder gets one
            var pictures = Environment.GetFolderPath(
                Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify);
            var file = name == null ? Path.GetFileName(path) : name + Path.GetExtension(path);
            var goal = Path.GetFullPath(Path.Combine(pictures, folder, file));
            if (!goal.StartsWith(pictures + Path.DirectorySeparatorChar, StringComparison.Ordinal))
                throw new ArgumentException($"{folder} lies outside the pictures.");

            Directory.CreateDirectory(Path.GetDirectoryName(goal)!);
            File.Copy(path, goal, overwrite: true);
            return goal;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Host.Current.Log.Error("gallery", error.Message);
            return null;
        }
    }
}
