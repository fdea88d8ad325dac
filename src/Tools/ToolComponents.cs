using OVMod.Engine.Templates;

namespace OVMod.Tools;

/// <summary>The game does not know the tools. A program that opens their scenes or checks their templates registers them first.</summary>
public static class ToolComponents
{
    public static void Register() => ComponentTypes.Add(typeof(ToolComponents).Assembly);
}
