namespace OVMod.UI;

/// <summary>A radar without a map. For each unit outside the picture it shows an arrow at the edge.</summary>
public sealed class DirectionalRadarDialog : RadarDialog;
