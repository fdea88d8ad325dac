using OVMod.Engine.Templates;

namespace OVMod.Tools;

/// <summary>
/// Registers the components of the tools for templates. Programs that open or check the tools' scenes call this first,
/// because the game does not know them.
/// </summary>
public static class ToolComponents
{
    public static void Register() => ComponentTypes.Add(typeof(ToolComponents).Assembly);
}
