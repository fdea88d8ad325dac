namespace OVMod.Window;

/// <summary>A data folder for one run, among the system's temporary files.</summary>
internal sealed class ScratchFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("ovmod-").FullName;

    public void Dispose()
    {
        try
        {
            Directory.Delete(Path, recursive: true);
        }
        catch (IOException)
        {
            // Windows keeps the log file, which is still open.
        }
    }
}
