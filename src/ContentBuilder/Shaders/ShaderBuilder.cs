namespace OVMod.ContentBuilder.Shaders;

/// <summary>Copies the shaders. Shared parts lie in a folder of their own, but get into the same bundle without it.</summary>
public sealed class ShaderBuilder : IBuilder
{
    public const string Bundle = "program/shaders";

    public IEnumerable<BuildStep> Steps(Sources sources) =>
    [
        new("shaders", ["content/shaders"], output =>
        {
            var names = sources.Files("content/shaders").Select(Path.GetFileName).ToHashSet();
            foreach (var file in sources.Files("content/shaders"))
            {
                var text = sources.ReadText(file);
                var lines = text.Split('\n');
                for (var i = 0; i < lines.Length; i++)
                {
                    if (lines[i].StartsWith("#include ", StringComparison.Ordinal) && !names.Contains(lines[i][9..].Trim()))
                        output.Error(file, i + 1, $"no shader file \"{lines[i][9..].Trim()}\"");
                }
                output.Write(Bundle, Path.GetFileName(file), text);
            }
        }),
    ];
}
