namespace OVMod.UI.Tutorial;

/// <summary>Lets a lesson point at its object.</summary>
public partial class GuideHelper : Component
{
    public string m_name = "";
}
