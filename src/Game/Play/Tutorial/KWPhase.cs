namespace KW;

/// <summary>The phase of the lessons and of the proving ground. It behaves as any other.</summary>
public sealed class KWPhase : OVMod.Field.Phase;
