namespace OVMod.Scene;

/// <summary>A battle of the campaign that is won when the stage's boss dies. Units see enemies at any distance.</summary>
public sealed class PvB : Adventure
{
    protected override bool InitializeLevel() => GlobalVisibility = base.InitializeLevel();

    protected override bool EndsWithBoss => true;
}
