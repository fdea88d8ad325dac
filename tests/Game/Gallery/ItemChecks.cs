namespace OVMod.Tests.Game.Gallery;

public sealed class ItemChecks : IShelfChecks
{
    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["item-work-panels"] = (game, _) => game.Play("expect Upgrading/Then \"+\""),
    };
}
