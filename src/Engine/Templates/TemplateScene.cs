namespace OVMod.Engine.Templates;

/// <summary>A scene written as a template: the objects under its <c>Scene</c> element become the scene's roots.</summary>
public sealed class TemplateScene(Func<NodeTemplate?> load) : ISceneContent
{
    private NodeTemplate? m_template;

    public void Prepare()
    {
        m_template ??= load() ?? throw new FileNotFoundException("The scene's template is missing");
        m_template.Preload();
    }

    public void Build() => m_template!.InstantiateRoots();
}
