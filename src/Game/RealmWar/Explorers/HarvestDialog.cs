namespace OVMod.UI;

/// <summary>The explorers, for collecting what they have found. Its list and its cards do all the work.</summary>
public class HarvestDialog : Dialog;
