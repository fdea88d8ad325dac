namespace OVMod.Window;

/// <summary>A temporary data folder, which is deleted at the end of the run.</summary>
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
            // On Windows the log file cannot be deleted, because it is still open.
        }
    }
}
