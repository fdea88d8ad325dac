/// <summary>A note for whoever builds the scene.</summary>
public sealed class SimpleComment : OVMod.Engine.Component
{
    public string m_comment = "";
}
