using OVMod.Data;
using OVMod.Engine.Ui;
using static OVMod.UI.Ship.Dock;

namespace OVMod.UI.Ship;

/// <summary>The head of a class of ships, with how many of them the player has.</summary>
public sealed class GradeInfo : Component
{
    private Label? m_gradeLabel, m_curCountLabel, m_maxCountLabel;
    private ShipGrade m_grade;

    protected override void OnCreate() => Bus.Listen<Instance.Ship>(Message.BATTLESHIP_BUILD_END, OnBuilt);

    public void SetGrade(ShipGrade grade)
    {
        m_grade = grade;
        m_gradeLabel.Print(TextTable.Localization("BATTLESHIP_G" + (int)grade));
        Tint(m_gradeLabel, GradeColor((int)grade));
        m_curCountLabel.PrintNumber(PlayerManager.LocalPlayer?.GetShipCount(grade) ?? 0);
        m_maxCountLabel.PrintNumber(ShipTable.Instance.GetShipCount((int)grade));
    }

    private void OnBuilt(Instance.Ship ship)
    {
        if (ship.Reference.Grade == m_grade)
            SetGrade(m_grade);
    }
}

/// <summary>What it takes to build a ship: level, time, price.</summary>
public sealed class BuildInfo : Component
{
    private Label? m_buildPlayerLevelLabel, m_buildTimeLabel;
    private Cost? m_buildCost;

    public Data.Ship? Reference { get; private set; }

    public void SetReference(Data.Ship? battleShip)
    {
        if ((Reference = battleShip) is not { } ship)
            return;
        m_buildPlayerLevelLabel.Reveal(PlayerManager.LocalPlayer?.Level < ship.BuildLevel);
        m_buildPlayerLevelLabel.Print(Text("REQUIRE_PLAYER_LEVEL", ship.BuildLevel));
        m_buildTimeLabel.Print(ship.BuildTime <= 0 ? Text("IMMEDIATE_COMPLETION") : TextTable.MakeTimeText(ship.BuildTime * 60));
        m_buildCost.OrNull()?.SetCost(ship.BuildCostValue, ship.BuildCostTye);
    }
}

/// <summary>The marks of a card: owned or not, at the siege or at home, to be built, being built, out of reach.</summary>
public sealed class OwnedChecker : Component
{
    private Node? m_ownedMark, m_noGotMark, m_activatedMark, m_inactivatedMark, m_buildMark, m_buildingMark, m_lockedMark;

    /// <summary>On the ship that goes to the realm war, and on the owned ones that could.</summary>
    private Node? m_flagshipMark, m_reserveMark;

    private BattleshipBuildStatus? m_buildStatus;

    public Instance.Ship? Instance { get; private set; }

    public Data.Ship? Reference { get; private set; }

    protected override void OnCreate() => Bus.Listen<string>(Message.BATTLESHIP_ACTIVATED, OnActivated);

    /// <summary>A ship may have come home from the siege while this page lay covered.</summary>
    protected override void OnEnable() => OnActivated("");

    public void SetBattleship(Data.Ship refShip)
    {
        (Reference, Instance) = (refShip, Owned(refShip));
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
