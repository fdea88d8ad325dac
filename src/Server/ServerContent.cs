namespace OVMod.Server;

/// <summary>The texts that belong to the server alone, from "content/server".</summary>
public static class ServerContent
{
    /// <summary>Empty when there is no such file.</summary>
    public static string Read(string file)
    {
        using var stream = typeof(ServerContent).Assembly.GetManifestResourceStream(file);
        return stream is null ? "" : new StreamReader(stream).ReadToEnd();
    }
}
