using static OVMod.UI.Ship.Dock;

namespace OVMod.UI.Ship;

/// <summary>The marks of a card: owned or not, at the siege or at home, to be built, being built, out of reach.</summary>
public sealed class OwnedChecker : Component
{
    private Node? m_ownedMark, m_noGotMark, m_activatedMark, m_inactivatedMark, m_buildMark, m_buildingMark, m_lockedMark;

    /// <summary>Marks the ship that goes to the realm war, and the owned ones that could.</summary>
    private Node? m_flagshipMark, m_reserveMark;

    private BattleshipBuildStatus? m_buildStatus;

    public Instance.Ship? Instance { get; private set; }

    public Data.Ship? Reference { get; private set; }

    protected override void OnCreate() => Bus.Listen<string>(Message.BATTLESHIP_ACTIVATED, OnActivated);

    /// <summary>A ship may have come home from the siege war while this page was covered.</summary>
    protected override void OnEnable() => OnActivated("");

    public void SetBattleship(Instance.Ship battleShip) => Show(battleShip.Reference, battleShip);

    public void SetBattleship(Data.Ship refShip) => Show(refShip, Owned(refShip));

    private void Show(Data.Ship refShip, Instance.Ship? owned)
    {
        (Reference, Instance) = (refShip, owned);
        var player = PlayerManager.LocalPlayer;
        var isOwned = Instance is not null;
        var isBuilding = !isOwned && player?.IsBuilding(refShip) == true;
        var isFlagship = player?.IsActivatedRvRShip(Instance) == true;
        m_ownedMark.Reveal(isOwned);
        m_noGotMark.Reveal(!isOwned);
        m_activatedMark.Reveal(Instance is { IsSiegeWar: true });
        m_inactivatedMark.Reveal(Instance is { IsSiegeWar: false });
        m_flagshipMark.Reveal(isFlagship);
        m_reserveMark.Reveal(isOwned && !isFlagship);
        m_buildMark.Reveal(!isOwned && !isBuilding);
        m_buildingMark.Reveal(isBuilding);
        m_lockedMark.Reveal(!isOwned && !isBuilding && player?.Level < refShip.BuildLevel);
        if (isBuilding)
            (m_buildStatus ??= Node.GetBelow<BattleshipBuildStatus>(true))?.SetBattleship(refShip);
    }

    private void OnActivated(string shipId)
    {
        if (Reference is not null)
            SetBattleship(Reference);
    }
}
