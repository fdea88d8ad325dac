namespace OVMod.UI;

/// <summary>The campaign: an episode's planet with its stages.</summary>
public partial class AdventureMapDialog : Dialog
{
    /// <summary>An episode as the screen lists it.</summary>
    public sealed class Episode
    {
        public int m_index;
        public string m_name = "";
        public Engine.Templates.NodeTemplate? m_planetPrefab;
    }
}
