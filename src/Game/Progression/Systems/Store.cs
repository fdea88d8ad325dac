namespace OVMod.SubSystem;

/// <summary>What is sold for money.</summary>
public sealed partial class Store : Base;
