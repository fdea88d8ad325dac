/*
 * Runs the content build on small source trees in a temporary folder and checks what it writes,
 * what it skips and what it reports. A test lays files below "content" with Source and calls
 * Build, which hands over Copier for the steps and MissingHawk for the check and returns the
 * success and the log. Copier notes in m_ran which steps really ran. Build empties that list
 * first, so a test has to look at it before it builds again. The folder stays between the builds
 * of one test, since the later builds are judged by what the earlier ones left there.
 */
using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text.Json;
using OVMod.ContentBuilder;
using OVMod.Engine.Content;

namespace OVMod.Tests.Content;

public sealed class ContentBuildTests : IDisposable
{
    private readonly string m_root = Directory.CreateTempSubdirectory("ovmod-content").FullName;
    private readonly List<string> m_ran = [];

    public void Dispose() => Directory.Delete(m_root, recursive: true);

    /// <summary>A builder with one step for each file: "content/mech/hawk.xml" becomes "mech:hawk.xml".</summary>
    private sealed class Copier(List<string> ran) : IBuilder
    {
        public IEnumerable<BuildStep> Steps(Sources sources) => sources.Files("content").Select(file =>
            new BuildStep(file, [file], output =>
            {
                // The steps share one list, so the lock keeps it whole if several of them run at
                // the same time.
                lock (ran)
                    ran.Add(Path.GetFileName(file));
                var text = sources.ReadText(file);
                if (text.Contains("broken"))
                    output.Error(file, 2, "This is broken");
                // The bundle is the path between "content/" and the last slash:
                // "content/ep01/npc/grunt.xml" gives "ep01/npc". A file directly in "content"
                // would make the range end before its start and throw, so sources need a folder.
                var bundle = file["content/".Length..file.LastIndexOf('/')];
                output.Write(bundle, Path.GetFileName(file), text);
            }));
    }

    private sealed class MissingHawk : IChecker
    {
        public void Check(CheckContext context)
        {
            // The name is in capitals and has no extension, while the source is hawk.xml. The
            // check therefore passes only if the lookup ignores case and finds the extension
            // itself.
            if (!context.Content.TryRead("mech:HAWK", out _))
                context.Error("content/units.xml", 7, "No hawk");
        }
    }

    private (bool Done, string Log) Build()
    {
        m_ran.Clear();
        var log = new StringWriter();
        var done = new ContentBuild(new Sources(m_root), Path.Combine(m_root, "out"), log).Run([new Copier(m_ran)], [new MissingHawk()]);
        return (done, log.ToString());
    }

    private void Source(string file, string text)
    {
        var path = Path.Combine(m_root, "content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    [Fact]
    public void Only_changes_are_built_again_and_the_version_file_follows()
    {
        Source("mech/hawk.xml", "<Part skin=\"decal:red\" />");
        Source("mech/crow.xml", "<Part />");
        Source("decal/red.xml", "<Decal base=\"store:paint\" />");
        Source("store/paint.xml", "<Paint />");
        Source("ep01/npc/grunt.xml", "<Part />");
        Source("program/ui/start.xml", "<Screen />");
        Assert.True(Build().Done);
        Assert.Equal(6, m_ran.Count);

        var output = Path.Combine(m_root, "out");
        var content = new ContentFolder(output);
        Assert.Equal(["crow.xml", "hawk.xml"], content.Open("Mech")!.Files);
        // Neither the folder before the name nor its case matters here, and the extension may be
        // left out.
        Assert.Equal("<Part skin=\"decal:red\" />", content.Open("mech")!.ReadText("anything/Hawk"));
        Assert.True(content.TryRead("mech:hawk", out _, ".png", ".xml"));
        Assert.False(content.TryRead("mech:hawk", out _, ".png"));
        // The path leads back to a bundle that exists, so null shows that a name may not climb out
        // of the folder.
        Assert.Null(content.Open("../out/mech"));

        using var manifest = JsonDocument.Parse(Bundle.Open(Path.Combine(output, "Android"), "Android").Read("manifest"));
        // hawk.xml names only "decal:red", but red.xml names "store:paint", so the dependencies of
        // "mech" include the indirect one.
        Assert.Equal("""["decal","store"]""", manifest.RootElement.GetProperty("mech").GetRawText());

        var before = Version(output);
        // Ordinal order puts capitals first. The bundle "program/ui" was built from a source too
        // but has no place in the version file, while the three platform manifests have one.
        Assert.Equal(["Android", "Windows", "decal", "ep01/npc", "iOS", "mech", "store"], before.Keys.Order(StringComparer.Ordinal));
        Assert.Equal("ep01", before["ep01/npc"].GetProperty("group").GetString());
        foreach (var (name, entry) in before)
        {
            var bytes = File.ReadAllBytes(Path.Combine(output, name));
            // The value src_crc is the first four bytes of the file's MD5 hash, read as a
            // little-endian number.
            Assert.Equal(BinaryPrimitives.ReadUInt32LittleEndian(MD5.HashData(bytes)), entry.GetProperty("src_crc").GetUInt32());
            Assert.Equal(bytes.Length, entry.GetProperty("src_length").GetInt64());
        }

        // Nothing has changed, so the second build succeeds with an empty log and runs no step.
        Assert.Equal((true, ""), Build());
        Assert.Empty(m_ran);

        Source("mech/crow.xml", "<Part size=\"2\" />");
        File.Delete(Path.Combine(m_root, "content/store/paint.xml"));
        Assert.True(Build().Done);
        // One source was changed and one deleted, yet only the changed one runs: a deletion needs
        // no step, but its bundle has to vanish from the disk and from the version file.
        Assert.Equal(["crow.xml"], m_ran);
        var after = Version(output);
        Assert.NotEqual(before["mech"].GetProperty("src_crc").GetUInt32(), after["mech"].GetProperty("src_crc").GetUInt32());
        Assert.Equal(before["decal"].GetProperty("src_crc").GetUInt32(), after["decal"].GetProperty("src_crc").GetUInt32());
        Assert.False(after.ContainsKey("store") || File.Exists(Path.Combine(output, "store")));
    }

    [Fact]
    public void Every_mistake_is_told_until_it_is_mended()
    {
        Source("mech/crow.xml", "broken");
        Source("mech/hawk.xml", "broken");
        string[] mistakes = ["content/mech/crow.xml:2: This is broken", "content/mech/hawk.xml:2: This is broken"];
        // The second round changes no source. It shows that a failed step does not count as done,
        // or its mistake would be silent from then on.
        for (var i = 0; i < 2; i++)
        {
            var (done, log) = Build();
            Assert.False(done);
            // The filter would also let a line about units.xml through, so the checker must add no
            // mistake of its own here.
            Assert.Equal(mistakes, log.ReplaceLineEndings("\n").Split('\n').Where(line => line.Contains("xml")));
        }

        Source("mech/crow.xml", "whole");
        File.Delete(Path.Combine(m_root, "content/mech/hawk.xml"));
        // Now the steps succeed and only the checker fails. Its mistake too must come back in a
        // build without any changes.
        for (var i = 0; i < 2; i++)
        {
            var (done, log) = Build();
            Assert.False(done);
            Assert.EndsWith("content/units.xml:7: No hawk\n", log.ReplaceLineEndings("\n"));
        }

        Source("mech/hawk.xml", "whole");
        Assert.True(Build().Done);
    }

    private static Dictionary<string, JsonElement> Version(string output)
    {
        // The document is left undisposed because the returned elements read from it and would
        // throw once it was disposed.
        var info = JsonDocument.Parse(File.ReadAllText(Path.Combine(output, "asset.info"))).RootElement;
        Assert.Equal(["version", "buildnumber", "filelist"], info.EnumerateObject().Select(member => member.Name));
        // ToDictionary throws on a repeated key, so a bundle listed twice fails the test as well.
        return info.GetProperty("filelist").EnumerateArray().ToDictionary(entry => entry.GetProperty("name").GetString()!);
    }
}
