namespace OVMod.Window;

/// <summary>A temporary data folder, which is deleted at the end of the run.</summary>
internal sealed class ScratchFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("ovmod-").FullName;

    /// <summary>
    /// Makes sure that this program and its server can make temporary files. The folder that the environment names can be missing
    /// or belong to another user, for example after "su".
    /// </summary>
    public static void ChooseParent()
    {
        if (OperatingSystem.IsWindows() || IsUsable())
            return;
        foreach (var folder in (string[])["/tmp", "/var/tmp", "/dev/shm"])
        {
            Environment.SetEnvironmentVariable("TMPDIR", folder);
            if (IsUsable())
                return;
        }
    }

    private static bool IsUsable()
    {
        try
        {
            using var folder = new ScratchFolder();
            File.WriteAllBytes(System.IO.Path.Combine(folder.Path, "trial"), new byte[1 << 16]);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public void Dispose()
    {
        try
        {
            Directory.Delete(Path, recursive: true);
        }
        catch (IOException)
        {
            // On Windows the log file cannot be deleted, because it is still open.
        }
    }
}
