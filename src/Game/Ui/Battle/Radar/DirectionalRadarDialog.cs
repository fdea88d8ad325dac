namespace OVMod.UI;

/// <summary>No map, but an arrow at the edge of the picture for everybody who is out of sight.</summary>
public sealed class DirectionalRadarDialog : RadarDialog;
