using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace OVMod;

/// <summary>The version file: a list of all files with checksum, length and group.</summary>
public sealed class AssetVersion
{
    public sealed class Asset
    {
        public string name = "";
        public uint src_crc;
        public long src_length;

        /// <summary>Files of a group are downloaded when something of that group is entered; empty: the base set.</summary>
        public string group = "";
    }

    private static readonly JsonSerializerOptions s_form = new()
    {
        IncludeFields = true,
        WriteIndented = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public string version = "";
    public int buildnumber;

    [JsonRequired]
    public List<Asset> filelist = [];

    /// <summary>The list that is searched and changed; <see cref="filelist"/> is its copy for the file.</summary>
    private readonly List<Asset> m_assetList = [];

    /// <summary>Null when the file is missing or broken: then everything is downloaded again.</summary>
    public static AssetVersion? Load(string filePath)
    {
        try
        {
            return File.Exists(filePath) && File.ReadAllText(filePath) is { Length: > 0 } text ? Parse(text) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e.Message);
            return null;
        }
    }

    public static AssetVersion? Parse(string jsonText)
    {
        try
        {
            var version = JsonSerializer.Deserialize<AssetVersion>(jsonText, s_form);
            if (version?.filelist is null)
                return null;
            version.Initialize();
            return version;
        }
        catch (JsonException e)
        {
            Log.Error(e.Message);
            return null;
        }
    }

    /// <summary>Copies the entries of <see cref="filelist"/>, without those that name no file.</summary>
    public void Initialize()
    {
        m_assetList.Clear();
        m_assetList.AddRange(filelist.Where(asset => asset is { name: not null }));
        foreach (var asset in m_assetList)
            asset.group ??= "";
        filelist = [.. m_assetList];
    }

    public Asset? Find(string name) => m_assetList.Find(asset => asset.name == name);

    public void Update(Asset assetInfo) => Register(assetInfo.group, assetInfo.name, assetInfo.src_crc, assetInfo.src_length);

    public void Register(string group, string name, uint src_crc, long src_length)
    {
        if (Find(name) is not { } asset)
        {
            m_assetList.Add(asset = new Asset { name = name });
            filelist = [.. m_assetList];
        }
        (asset.group, asset.src_crc, asset.src_length) = (group, src_crc, src_length);
    }

    /// <summary>
    /// The files to download, in order: those that this device has never downloaded, and those that differ from the server's.
    /// Names that would lead out of the folder are refused.
    /// </summary>
    public List<Asset> CollectPatchList(AssetVersion stored, string folder)
    {
        var list = new List<Asset>();
        foreach (var asset in filelist)
        {
            if (SafePath.Inside(folder, asset.name) is not { } path)
                Logger.Error("Refused file name - " + asset.name);
            else if (stored.Find(asset.name) is null || !IsOnDisk(path, asset))
                list.Add(asset);
        }
        return list;
    }

    public static bool Save(AssetVersion assetVersion, string filePath)
    {
        WholeFile.Write(filePath, ToJsonString(assetVersion));
        return true;
    }

    public static string ToJsonString(AssetVersion assetVersion) => JsonSerializer.Serialize(assetVersion, s_form);

    /// <summary>A file that cannot be read counts as missing.</summary>
    private static bool IsOnDisk(string path, Asset asset)
    {
        try
        {
            return AssetDownloader.GetFileLength(path) > 0 && AssetDownloader.GetCRC(path) == asset.src_crc;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
