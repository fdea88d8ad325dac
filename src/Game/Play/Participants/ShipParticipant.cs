using OVMod.Instance;

namespace OVMod.Participant;

/// <summary>A side with a battleship.</summary>
public partial class ShipParticipant : Participant
{
    public Entity.Ship? ShipEntity { get; protected set; }

    public Instance.Ship? ShipInstance { get; protected set; }

    /// <summary>The modules of the round.</summary>
    public List<ShipModule> MobuleList { get; } = [];

    /// <summary>Copies the list; without one, takes the first three that the ship has prepared.</summary>
    public void SetBattleModules(IReadOnlyList<ShipModule>? list) => NotBuilt.Yet();

    public override uint PrepareParticipant(Player player) => NotBuilt.Yet(0u);

    public override bool CheckAvailableMember() => NotBuilt.Yet(false);

    public override Instance.Character? GetCharacter(int index) => null;
}
