using OVMod.Engine.Models;
using OVMod.Entity;
using OVMod.Field;
using OVMod.Instance;

namespace OVMod.Participant;

/// <summary>One side of a battleship duel: the ship, and the module that it uses in each turn of a round.</summary>
public sealed class ShipParticipant : Participant
{
    /// <summary>
    /// Seconds without shots at the start and the end of a turn, so that the last shots arrive while the stats of their
    /// module still apply.
    /// </summary>
    private const float Pause = 2;

    private static readonly Color s_ownDamage = new(1, 0.36f, 0.3f), s_otherDamage = new(1, 0.92f, 0.016f);

    /// <summary>The colours of this side's ship; null for those of its model.</summary>
    public ToneSet? m_livery;

    public Color m_flameColor = new(3.6f, 1.1f, 0.35f);

    public Node? ShipAnchor { get; set; }
    public Scene.RvRShipPlay? ShipScene { get; private set; }

    public Entity.Ship? ShipEntity { get; private set; }

    public Instance.Ship? ShipInstance { get; private set; }

    /// <summary>The modules of the round, one for each turn.</summary>
    public List<ShipModule> MobuleList { get; } = [];

    public override void Initialize(Scene.Play playScene, List<Data.Buff> envBuffList, Player? player, System.Action? deathCallback)
    {
        base.Initialize(playScene, envBuffList, player, deathCallback);
        ShipScene = playScene as Scene.RvRShipPlay;
        MobuleList.Clear();
        if ((ShipInstance = player?.RvRShip) is null)
            return;
        // These two queries also complete upgrades that have finished meanwhile.
        ShipInstance.IsProgressInUpgrade();
        ShipInstance.IsProgressInModuleUpgrade(ESHIP_MODULE_CATEGORY.SHIP_MODULE_UNKNOWN, -1);
        ShipInstance.PrepareModulesToFight();
        if (Data.ShipTable.Instantiate(ShipInstance.Reference) is not { } node || node.Get<Entity.Ship>() is not { } ship)
            return;
        Enlist(node);
        ShipEntity = ship;
        ship.SetInstance(ShipInstance);
        if (m_livery is not null)
            ship.Repaint(m_livery, m_flameColor);
        ship.m_damageLabelColor = m_isLocalPlayer ? s_ownDamage : s_otherDamage;
        if (m_isLocalPlayer)
            ship.OnStruckCallback = OnImpactByCharacter;
        else
            ship.m_hostileLayerMask = Layers.Mask("Player");
        ship.OnDeathCallback += OnDestroyBattleShip;
        node.Attach(ShipAnchor ?? Node);
    }

    /// <summary>Copies the modules for the round. Null takes the first three that the ship has prepared.</summary>
    public void SetBattleModules(IReadOnlyList<ShipModule>? list)
    {
        MobuleList.Clear();
        MobuleList.AddRange(list ?? ShipInstance?.PreparedModuleList.Take(Instance.Ship.MAX_MODULES_TO_FIGHT) ?? []);
    }

    public override void OnStartPhase(Phase phase)
    {
        var turn = (int)(ShipScene?.CurTurn ?? 1) - 1;
        if (MobuleList.Count == 0)
            SetBattleModules(null);
        if (turn < MobuleList.Count && m_playScene.OrNull()?.PhaseController is { } phases)
            ShipEntity.OrNull()?.ActivateModule(MobuleList[turn], phases.m_phaseDuration - 2 * Pause, Pause);
        if (turn == Instance.Ship.MAX_MODULES_TO_FIGHT - 1)
            ShipInstance?.PrepareModulesToFight();
    }

    public override void OnEndPhase(Phase phase) => ShipEntity.OrNull()?.InactivateModule();

    public override void SetControlType(ControlType type)
    {
        base.SetControlType(type);
        ShipEntity.OrNull()?.SetControlType(type);
    }

    public override uint PrepareParticipant(Player player) => 0;

    /// <summary>Always false: a side has one ship, and losing it ends the battle.</summary>
    public override bool CheckAvailableMember() => false;

    public override Instance.Character? GetCharacter(int index) => null;

    private static void OnImpactByCharacter(Actor actor) => Cam.Controller.Shake(0.5f, 0.1f, 1);

    private void OnDestroyBattleShip(Actor actor) => m_deathCallback?.Invoke();

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (ShipEntity.Alive() && ShipEntity.IsLive())
            ShipInstance!.Update(GameTime.Delta);
    }
}
