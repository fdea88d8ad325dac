namespace OVMod.Engine;

/// <summary>What templates give to this member must exist. The content build checks it.</summary>
/// <param name="kind">A table, a table's column such as "tb_technique.ID", "dialog", "music", "scene", "view" or "layer"</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NamesAttribute(string kind) : Attribute
{
    public string Kind { get; } = kind;
}
