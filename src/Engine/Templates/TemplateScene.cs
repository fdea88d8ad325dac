namespace OVMod.Engine.Templates;

/// <summary>A scene written as a template: the objects under its <c>Scene</c> element become the scene's roots.</summary>
public sealed class TemplateScene(Func<NodeTemplate?> load) : ISceneContent
{
    private NodeTemplate? _template;

    public void Prepare()
    {
        _template ??= load() ?? throw new FileNotFoundException("The scene's template is missing");
        _template.Preload();
    }

    public void Build() => _template!.InstantiateRoots();
}
