namespace KW;

/// <summary>The phase type of the lessons and the proving ground. It adds nothing to its base class.</summary>
public sealed class KWPhase : OVMod.Field.Phase;
