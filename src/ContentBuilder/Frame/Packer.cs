/*
 * Turns step folders into bundles, which are zip files in the output folder. Each step folder has
 * one subfolder for each bundle it writes to, so Pack first gathers these by bundle name and then
 * zips the bundles whose combined step key has changed. PackOne also notes which other bundles the
 * XML files name. From these notes WriteManifest works out the full needs of each bundle, and
 * WriteVersion lists names, checksums and lengths in asset.info. Order and timestamps are fixed
 * throughout, so that equal content gives equal checksums.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using OVMod.Engine;
using OVMod.Engine.Content;

namespace OVMod.ContentBuilder;

/// <param name="Key">A checksum of the files inside</param>
/// <param name="Uses">Other bundles that its templates name</param>
internal sealed record PackedBundle(string Key, uint Checksum, long Length, string[] Uses);

/// <summary>Packs the files of all steps into bundles, and writes the manifest and the version file.</summary>
internal sealed partial class Packer(string output)
{
    /// <summary>Each kind of device asks for the manifest under another name.</summary>
    private static readonly string[] s_mainBundles = ["Android", "Windows", "iOS"];

    /// <summary>
    /// Compressing these again would cost time and save next to nothing.
    /// </summary>
    private static readonly string[] s_packedAlready = [".png", ".jpg", ".ogg", ".mp3", ".qoa"];

    /// <summary>
    /// Finds the bundle name in a quoted reference: "hud/main:row" gives hud/main. A slash after
    /// the colon rules out web addresses.
    /// </summary>
    [GeneratedRegex("\"([a-z0-9_./-]+):[^\"/]")]
    private static partial Regex Reference();

    /// <summary>Packs the changed bundles and returns their number.</summary>
    public int Pack(IEnumerable<(string Folder, string Key)> steps, Dictionary<string, PackedBundle> bundles)
    {
        var parts = new SortedDictionary<string, List<(string Folder, string Key)>>(StringComparer.Ordinal);
        foreach (var (folder, key) in steps)
            foreach (var part in Directory.EnumerateDirectories(folder))
            {
                // A folder name cannot contain "/", so "+" stands for it on disk.
                var name = Path.GetFileName(part).Replace('+', '/');
                if (!parts.TryGetValue(name, out var list))
                    parts[name] = list = [];
                // The list keeps the order of the steps, and KeyOf depends on that order.
                list.Add((part, key));
            }

        // The key is made from the step keys and not from the files, so a step that ran with new
        // inputs repacks its bundles even if its result is the same. A bundle missing from the
        // output folder is packed again as well.
        var stale = parts.Where(part => bundles.GetValueOrDefault(part.Key)?.Key != KeyOf(part.Value)
            || !File.Exists(Path.Combine(output, part.Key))).ToList();
        var gone = bundles.Keys.Where(name => !parts.ContainsKey(name)).ToList();
        foreach (var name in gone)
        {
            File.Delete(Path.Combine(output, name));
            bundles.Remove(name);
        }
        // If only asset.info is missing, the manifest and version file are written again and the
        // result is still 0.
        if (stale.Count == 0 && gone.Count == 0 && File.Exists(Path.Combine(output, "asset.info")))
            return 0;

        var packed = new PackedBundle[stale.Count];
        // Each thread writes to its own slot. The dictionary is changed afterwards by one thread,
        // because it does not allow writing in parallel.
        Parallel.For(0, stale.Count, i => packed[i] = PackOne(stale[i].Key, stale[i].Value, parts.Keys));
        for (var i = 0; i < stale.Count; i++)
            bundles[stale[i].Key] = packed[i];
        // The manifest comes first because its checksums belong in the version file. Thus
        // asset.info is written after all the files it lists.
        WriteVersion(bundles, WriteManifest(bundles));
        return stale.Count;
    }

    private static string KeyOf(List<(string Folder, string Key)> parts)
        => Convert.ToHexString(MD5.HashData(Encoding.ASCII.GetBytes(string.Concat(parts.Select(part => part.Key)))));

    private PackedBundle PackOne(string name, List<(string Folder, string Key)> parts, ICollection<string> all)
    {
        // Sorted by file name alone, so the order in the zip does not depend on which step wrote a
        // file.
        var files = parts.SelectMany(part => Directory.EnumerateFiles(part.Folder))
            .OrderBy(Path.GetFileName, StringComparer.Ordinal).ToList();
        var uses = new SortedSet<string>(StringComparer.Ordinal);
        var zip = new MemoryStream();
        using (var archive = new ZipArchive(zip, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var file in files)
            {
                var bytes = File.ReadAllBytes(file);
                var ending = Path.GetExtension(file);
                // A name counts only if it is another bundle of this build, so other text with a
                // colon does no harm.
                if (ending == ".xml")
                    foreach (Match match in Reference().Matches(Encoding.UTF8.GetString(bytes)))
                        if (match.Groups[1].Value != name && all.Contains(match.Groups[1].Value))
                            uses.Add(match.Groups[1].Value);
                var entry = archive.CreateEntry(Path.GetFileName(file),
                    s_packedAlready.Contains(ending) ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
                // The zip stores this time, and the current time would change the checksum at
                // every build.
                entry.LastWriteTime = new DateTimeOffset(2020, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var stream = entry.Open();
                stream.Write(bytes);
            }
        // Checked before Publish, so a clash leaves the bundle in the output folder as it was.
        if (files.GroupBy(Path.GetFileName).FirstOrDefault(group => group.Count() > 1) is { } twice)
            throw new InvalidOperationException($"Two steps write \"{name}:{twice.Key}\"");
        var key = KeyOf(parts);
        var (checksum, length) = Publish(name, zip.ToArray());
        return new PackedBundle(key, checksum, length, [.. uses]);
    }

    private (uint Checksum, long Length) Publish(string name, byte[] bytes)
    {
        var path = Path.Combine(output, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        WholeFile.Write(path, bytes);
        // The checksum is the first four bytes of the MD5 hash. It is no CRC, although asset.info
        // calls it src_crc.
        return (BinaryPrimitives.ReadUInt32LittleEndian(MD5.HashData(bytes)), bytes.Length);
    }

    /// <summary>Writes for each bundle which others it needs, directly or through others.</summary>
    private List<(string Name, uint Checksum, long Length)> WriteManifest(Dictionary<string, PackedBundle> bundles)
    {
        var manifest = new JsonObject();
        foreach (var name in bundles.Keys.Order(StringComparer.Ordinal))
        {
            var needed = new SortedSet<string>(StringComparer.Ordinal);
            var open = new Stack<string>([name]);
            // Follows uses of uses. If a uses b, b uses c and c uses a, then a needs b and c: the
            // test against name leaves out a itself, and Add returns false for known names, which
            // ends the circle. Program bundles are neither listed nor followed.
            while (open.TryPop(out var next))
                foreach (var use in bundles[next].Uses)
                    if (use != name && bundles.ContainsKey(use) && !IsProgram(use) && needed.Add(use))
                        open.Push(use);
            if (!IsProgram(name))
                manifest[name] = new JsonArray([.. needed.Select(use => JsonValue.Create(use))]);
        }
        var zip = new MemoryStream();
        using (var archive = new ZipArchive(zip, ZipArchiveMode.Create, leaveOpen: true))
        {
            var entry = archive.CreateEntry("manifest.json");
            entry.LastWriteTime = new DateTimeOffset(2020, 1, 1, 0, 0, 0, TimeSpan.Zero);
            using var stream = entry.Open();
            stream.Write(Encoding.UTF8.GetBytes(manifest.ToJsonString()));
        }
        // The same bytes go out under each name. The pattern serves to split the pair into two
        // variables.
        return [.. s_mainBundles.Select(name => Publish(name, zip.ToArray()) is var (checksum, length) ? (name, checksum, length) : default)];
    }

    private void WriteVersion(Dictionary<string, PackedBundle> bundles, List<(string Name, uint Checksum, long Length)> main)
    {
        var files = main.Concat(bundles.Where(bundle => !IsProgram(bundle.Key))
                .Select(bundle => (Name: bundle.Key, bundle.Value.Checksum, bundle.Value.Length)))
            .OrderBy(file => file.Name, StringComparer.Ordinal).ToList();
        // The build number depends on nothing but the names, checksums and lengths in the list, so
        // it stays the same while they do. The mask clears the sign bit to keep it from being
        // negative.
        var build = MD5.HashData(Encoding.UTF8.GetBytes(string.Join(' ', files)));
        var info = new JsonObject
        {
            ["version"] = typeof(Packer).Assembly.GetName().Version!.ToString(3),
            ["buildnumber"] = BinaryPrimitives.ReadInt32LittleEndian(build) & int.MaxValue,
            ["filelist"] = new JsonArray([.. files.Select(file => new JsonObject
            {
                ["name"] = file.Name,
                ["src_crc"] = file.Checksum,
                ["src_length"] = file.Length,
                ["group"] = file.Name.Contains('/') ? file.Name[..file.Name.IndexOf('/')] : "",
            })]),
        };
        var options = new JsonSerializerOptions { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
        WholeFile.Write(Path.Combine(output, "asset.info"), Encoding.UTF8.GetBytes(info.ToJsonString(options)));
    }

    private static bool IsProgram(string bundle) => bundle.StartsWith(ContentFolder.Program + "/", StringComparison.Ordinal);
}
