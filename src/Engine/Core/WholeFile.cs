using System.Text;

namespace OVMod.Engine;

/// <summary>Writes files beside their places and then renames them. A program that ends meanwhile leaves the old file, never half of the new one.</summary>
public static class WholeFile
{
    /// <param name="write">Writes the new file at the path that it gets. If that fails, nothing of it stays: a full disk needs the room</param>
    public static void Write(string path, Action<string> write)
    {
        var beside = path + ".new";
        try
        {
            write(beside);
            File.Move(beside, path, overwrite: true);
        }
        catch
        {
            try
            {
                File.Delete(beside);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // The first error tells more.
            }
            throw;
        }
    }

    public static void Write(string path, byte[] bytes) => Write(path, beside => File.WriteAllBytes(beside, bytes));

    /// <summary>Writes a text in UTF-8.</summary>
    public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));
}
