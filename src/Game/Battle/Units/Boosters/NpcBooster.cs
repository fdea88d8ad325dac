using OVMod.Data;

namespace OVMod.Entity;

/// <summary>Gives a unit of a stage its stats, from the table of computer-controlled units.</summary>
public class NpcBooster : ActorBooster
{
    public enum Type
    {
        Melee = 0,
        Range = 1,
        PhaseBoss = 2,
        StageBoss = 3,
        _Max = 4,
    }

    private const string CharacterPrefix = "CHAR_", InfoDialog = "NPC_INFO_DIALOG";

    /// <summary>No limit to the distance at which the unit sees.</summary>
    private const float Everywhere = -1;

    public Type m_type;
    [Names("tb_npc")]
    public string m_refId = "UNKNOWN";

    /// <summary>The unit's level if the stage sets none.</summary>
    public int m_refLevel = 1;

    /// <summary>The distance at which the awake unit sees. Guards have a limit, so they stay at their post until somebody comes near.</summary>
    public float m_sight = Everywhere;

    private OVDBNPCStats? m_statsInfo;

    public string? Name { get; set; }

    /// <summary>The playable unit after which this one is named, or null.</summary>
    public Data.Character? RefCharacter =>
        m_statsInfo?.Name is { } name && name.Contains(CharacterPrefix) ? CharacterTable.Instance.Find(name[CharacterPrefix.Length..] + "G1") : null;

    public override void Init(Actor actor)
    {
        base.Init(actor);
        actor.OnStartCallback += OnStart;
    }

    public virtual void OnStart(Actor actor)
    {
        if (m_statsInfo is not null || !Stats.Booster.IsValidInstance)
            return;
        var stage = Stats.Booster.Instance!;
        var level = stage.Level > 0 ? stage.Level : m_refLevel;
        m_statsInfo = NPCTable.Instance.Find(m_refId, stage.Diff, level);
        if (m_statsInfo is null)
        {
            Logger.Error($"NpcBooster::Start() - COULD NOT BE FOUND STATS INFO - ID: {m_refId}, DIFF: {stage.Diff}, LEVEL: {level}");
            m_statsInfo = FindNearest(stage.Diff, level);
        }
        if (m_statsInfo is null)
        {
            // A unit without stats cannot be hit, and the battle would never end.
            if (actor.StatController is null)
                actor.OnDeath();
            return;
        }
        if (m_statsInfo.Name.Length > 0)
            Name = TextTable.Localization(m_statsInfo.Name);
        var stats = new Stats.Controller(m_statsInfo.StatList);
        stats.SetBuffCallback(actor.OnBuffStart, actor.OnBuffEnd);
        stats.SetRegeneratorCallback(actor.OnRegen);
        actor.StatController = stats;
        stats.SetInstantStats(stage.GetCollection(m_type));
        stats.LifeRefill();
        if (m_type > Type.Range)
            actor.m_visibility = Everywhere;
    }

    /// <summary>The row of the same unit at the nearest other level, also in an easier difficulty; null when there is none.</summary>
    private OVDBNPCStats? FindNearest(int diff, int level)
    {
        const int mostLevels = 100;
        for (var d = diff; d >= 0; d--)
            for (var away = 0; away <= mostLevels; away++)
            {
                var row = (level > away ? NPCTable.Instance.Find(m_refId, d, level - away) : null)
                    ?? NPCTable.Instance.Find(m_refId, d, level + away);
                if (row is not null)
                    return row;
            }
        return null;
    }

    public override void OnWakeup(Actor actor) => actor.m_visibility = m_sight;

    public override void OnDeath(Actor actor)
    {
        if (m_type == Type.StageBoss && UI.DialogManager.IsValidInstance)
            UI.DialogManager.Instance!.Close(InfoDialog);
    }

    protected override void OnUpdate()
    {
        if (m_actor.Alive() && m_actor.IsAttackable())
            m_actor.StatController?.Update(GameTime.Delta);
    }
}
