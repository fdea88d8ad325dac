namespace OVMod.UI;

/// <summary>Who is around, as seen from above.</summary>
public partial class RadarDialog : Dialog
{
    /// <summary>Who stands in its middle.</summary>
    public static Node? Center { get; set; }

    /// <summary>False while no radar is open.</summary>
    public static bool AddTarget(Node transform, Color color) => false;

    public static void RemoveTarget(Node transform) { }
}
