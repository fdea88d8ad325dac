namespace OVMod.ContentBuilder.Pictures;

/// <summary>Copies whole pictures into the bundle that has the name of their folder.</summary>
public sealed class PictureBuilder : IBuilder
{
    private static readonly string[] s_bundles = ["loading", "stages", "store"];

    public IEnumerable<BuildStep> Steps(Sources sources) => s_bundles
        .SelectMany(bundle => sources.Files("content/pictures/" + bundle), (bundle, file) => new BuildStep(
            $"pictures/{bundle}/{Path.GetFileNameWithoutExtension(file)}",
            [file],
            output => output.Write(bundle, Path.GetFileName(file), File.ReadAllBytes(sources.FullPath(file)))));
}
