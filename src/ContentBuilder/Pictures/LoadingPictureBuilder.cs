namespace OVMod.ContentBuilder.Pictures;

/// <summary>The pictures between two scenes go to their bundle as they are.</summary>
public sealed class LoadingPictureBuilder : IBuilder
{
    private const string Folder = "content/loading";

    public IEnumerable<BuildStep> Steps(Sources sources) => sources.Files(Folder, "*.jpg").Select(file =>
        new BuildStep("loading/" + Path.GetFileName(file), [file], output => output.Write("loading", Path.GetFileName(file), File.ReadAllBytes(sources.FullPath(file)))));
}
