namespace OVMod.Network;

/// <summary>A text file of one line in the data folder.</summary>
public sealed class CConfigFile(string FileName)
{
    private readonly string m_fileName = FileName;

    public string Name => m_fileName;

    public string FullPath => GetApplicationPathForFile(m_fileName);

    public static string GetApplicationPathForFile(string FileName) => Path.Combine(Path.GetFullPath(App.DataPath), FileName);

    public void WriteStringToFile(string Str)
    {
        var path = GetApplicationPathForFile(m_fileName);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        WholeFile.Write(path, Str + Environment.NewLine);
    }

    /// <summary>The first line; null when the file is missing or empty.</summary>
    public string? ReadStringFromFile()
    {
        var path = GetApplicationPathForFile(m_fileName);
        return File.Exists(path) ? File.ReadLines(path).FirstOrDefault() : null;
    }

    public void DeleteFile() => File.Delete(GetApplicationPathForFile(m_fileName));
}
