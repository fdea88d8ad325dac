/*
 * Builds the motion clips from the repository's sources into a temporary folder and makes
 * MotionLibrary use the result. Set reads these built clips through the static library, while Text
 * and Model read the sources directly. Dispose deletes the folder, so the object must live as long
 * as the tests that use it.
 */
using OVMod.ContentBuilder;
using OVMod.ContentBuilder.Models;
using OVMod.ContentBuilder.Motion;
using OVMod.Engine.Content;
using OVMod.Engine.Models;
using OVMod.Engine.Motion;

namespace OVMod.Tests.Support;

/// <summary>The game's own clips, built once for all tests.</summary>
public sealed class BuiltClips : IDisposable
{
    public static readonly string[] Bodies = ["shooter", "infighter", "defender"];
    public static readonly string[] Weapons = ["m_unarmed", "m_dual", "m_two", "m_oneset", "r_one", "r_dual", "r_two"];

    private readonly string m_folder = Directory.CreateTempSubdirectory("clips").FullName;
    private readonly Sources m_sources;

    public BuiltClips()
    {
        // Tests run from an output folder, so this climbs until it finds the folder with
        // OVMod.slnx. It must start somewhere below that folder.
        var root = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(root.FullName, "OVMod.slnx")))
            root = root.Parent!;
        m_sources = new Sources(root.FullName);
        var log = new StringWriter();
        Assert.True(new ContentBuild(m_sources, m_folder, log).Run([new MotionBuilder()], []), log.ToString());
        MotionLibrary.Use(new ContentFolder(m_folder));
    }

    public MotionSet Set(string body, string weapon) => MotionLibrary.Find(body, weapon) ?? throw new InvalidOperationException($"no {body}.{weapon}");

    public ClipText Text(string weapon) => ClipText.Read(weapon, Source("common"), Source(weapon));

    public Model Model(string body)
    {
        // A missing file becomes null, which leaves the decision to the reader. Only "tones" is
        // required.
        string? Open(string file) => m_sources.Exists($"content/models/{file}.xml") ? m_sources.ReadText($"content/models/{file}.xml") : null;
        return ModelReader.Read($"bodies/plain/{body}", Open, ToneSets.Parse(Open("tones")!, "tones"), out _, shaded: false);
    }

    /// <summary>
    /// A fault in the clip text fails the test at once, with its file and line.
    /// </summary>
    private ClipSource Source(string name)
        => new(name, m_sources.ReadText($"content/clips/{name}.txt"), (file, line, message) => Assert.Fail($"{file}:{line}: {message}"));

    public void Dispose() => Directory.Delete(m_folder, recursive: true);
}
