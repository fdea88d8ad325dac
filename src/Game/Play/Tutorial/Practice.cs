using OVMod.Data;
using OVMod.Entity;
using OVMod.SubSystem.Tutorial;
using OVMod.UI;
using OVMod.UI.Tutorial;

namespace OVMod.ScriptActions;

/// <summary>
/// Keeps a lesson's pointer on the screen until the player has done, with effect, what it teaches. Until then a new wave of
/// enemies follows each one that is dead, techniques are soon ready again, and no unit falls. No blow keeps the unit from the
/// technique that it is to use.
/// </summary>
public sealed class Practice : ScriptAction
{
    public enum Deed
    {
        /// <summary>Hit an enemy.</summary>
        Hit,
        /// <summary>Hit an enemy with a technique.</summary>
        Technique,
        /// <summary>Hit an enemy with the ultimate technique.</summary>
        Ultimate,
        /// <summary>Use the unit's special move.</summary>
        Special,
        /// <summary>Let another unit take over.</summary>
        Switch,
    }

    /// <summary>Seconds between two waves, and how long after its start a technique can hit.</summary>
    private const float Pause = 1.2f, TechniqueSeconds = 5;

    /// <summary>Seconds without a hit until the player is told to finish the enemies that are left, and how long that is shown.</summary>
    private const float Patience = 4, NoticeSeconds = 4;

    /// <summary>Longer than a tick.</summary>
    private const float ShelterSeconds = 0.2f;

    public Deed m_deed;

    private readonly List<Actor> m_enemies = [];
    private Actor? m_firstUnit;

    /// <summary>The first wave, which the same state waits for.</summary>
    private Node? m_enemyRoot;

    private bool m_isLearned;
    private float m_techniqueTime, m_pause, m_patience;

    private static Entity.Character? Unit => Scene.Play.Instance.OrNull()?.Participant?.GetActivatedCharacterEntity().OrNull();

    protected override void OnEnter()
    {
        (m_isLearned, m_techniqueTime, m_pause, m_patience, m_firstUnit) = (false, 0, Pause, Patience, Unit);
        m_enemyRoot = Node.Get<IsDestroyEnemies>()?.m_enemyRoot;
        Watch(m_enemyRoot);
        Bus.Listen<Instance.Player, Instance.Character, Data.Technique>(Message.INVOKE_TECHNIQUE, OnTechnique);
    }

    protected override void OnExit()
    {
        Bus.Unlisten(Message.INVOKE_TECHNIQUE, (Action<Instance.Player, Instance.Character, Data.Technique>)OnTechnique);
        foreach (var enemy in m_enemies)
            enemy.RemoveHitCallback(OnHit);
        m_enemies.Clear();
    }

    protected override void OnUpdate()
    {
        m_techniqueTime -= GameTime.Delta;
        if (Unit is { } fighter)
            Help(fighter);
        if (DialogManager.Instance?.GetDialog(IndicatorGuide.DialogName) is GuideIndicator { IsClosing: false } pointer)
        {
            pointer.EndsByPress = false;
            if (m_deed is Deed.Technique or Deed.Ultimate)
                Unit?.Shelter(ShelterSeconds);
            m_isLearned |= m_deed == Deed.Special ? Unit is { IsInvokedCharacteristic: true } : m_deed == Deed.Switch && Unit is { } unit && unit != m_firstUnit;
            if (m_isLearned)
                pointer.OnConfirm();
        }
        if (m_enemies.Exists(static enemy => enemy.Alive() && enemy.IsLive()))
        {
            m_pause = Pause;
            if (m_isLearned && (m_patience -= GameTime.Delta) <= 0)
            {
                DialogManager.Notification("DRILL_FINISH", NoticeSeconds);
                m_patience = Patience + NoticeSeconds;
            }
        }
        else if (m_isLearned)
            Finish();
        else if (m_enemyRoot.Alive() && (m_pause -= GameTime.Delta) <= 0)
            SendWave(m_enemyRoot);
    }

    private void Help(Entity.Character unit)
    {
        foreach (var technique in unit.Techniques)
            technique.IgnoreCooltime = !m_isLearned;
        if (unit.Life < unit.MaxLife / 2 && BuffTable.Instance.Find("TUORIALBUFF") is { } help && unit.StatController?.Buffs.Any(buff => buff.Reference == help) == false)
            unit.AddBuff(help);
    }

    private void SendWave(Node first)
    {
        m_pause = Pause;
        var wave = first.Clone();
        Watch(wave);
        WakeupActors.WakeUp(wave);
    }

    private void Watch(Node? wave)
    {
        foreach (var enemy in wave?.GetAllBelow<Actor>(inactiveToo: true) ?? [])
        {
            m_enemies.Add(enemy);
            enemy.AddHitCallback(OnHit);
        }
    }

    private void OnTechnique(Instance.Player player, Instance.Character unit, Data.Technique technique)
    {
        if (m_deed == (technique.Id == unit.GetEquippedTech("ULTIMATE")?.Reference?.Id ? Deed.Ultimate : Deed.Technique))
            m_techniqueTime = TechniqueSeconds;
    }

    private void OnHit(Actor enemy, int damage)
    {
        m_patience = Patience;
        m_isLearned |= damage > 0 && (m_deed == Deed.Hit || m_techniqueTime > 0);
    }
}
