using System.Buffers;
using Abnormal = OVMod.Data.Buff.Abnormal;
using Category = OVMod.Data.Buff.BuffCategory;

namespace OVMod.Stats;

// Buffs and regenerators.
public sealed partial class Controller
{
    private readonly Dictionary<string, Buff> m_buffTable = [];

    // Buff records are kept and reused, so that a fight allocates nothing.
    private readonly Dictionary<string, Buff> m_knownBuffs = [];

    // The sums that the running buffs add to each kind of stat, and the kinds that they change.
    private readonly float[] m_buffSums = new float[KindCount + 2];
    private readonly bool[] m_buffed = new bool[KindCount + 2];

    private Action<Buff>? m_startBuffCallback;
    private Action<Buff>? m_endBuffCallback;
    private Action<Type, float>? m_regenCallback;

    private readonly List<Regenerator> m_regeneratorTable = [], m_tempRegeneratorList = [];
    private readonly Dictionary<Type, Regenerator> m_knownRegenerators = [];
    private float m_regeneratorInterval;

    /// <summary>Tells which abnormal states do nothing at all to the unit, not even end another one.</summary>
    public Predicate<Abnormal>? Withstands { get; set; }

    public Dictionary<string, Buff>.ValueCollection Buffs => m_buffTable.Values;

    public void SetBuffCallback(Action<Buff>? start, Action<Buff>? end)
    {
        m_startBuffCallback = start;
        m_endBuffCallback = end;
    }

    public void SetRegeneratorCallback(Action<Type, float>? callback) => m_regenCallback = callback;

    /// <summary>Applies a buff. With <paramref name="recalculate"/>, a unit at full life is also at full life afterwards.</summary>
    public void AddBuff(Data.Buff? refBuff, bool recalculate)
    {
        if (refBuff is null)
        {
            Logger.Warning("Invalid buff info");
            return;
        }
        if (m_buffTable.ContainsKey(refBuff.Id))
        {
            if (Logger.IsOn(Logger.Level.Warn))
                Logger.Warning("Already applied buff - id: " + refBuff.Id);
            return;
        }

        var full = m_life >= MaxLife;
        if (refBuff.AbnormalType == Abnormal.CURE)
            RemoveAllDebuff();
        else if (refBuff.AbnormalType == Abnormal.DISPEL)
            RemoveAllBuff();
        else
            StartBuff(refBuff);
        ApplyBuffs();
        if (recalculate && full)
            LifeRefill();
    }

    private void StartBuff(Data.Buff refBuff)
    {
        if (!m_knownBuffs.TryGetValue(refBuff.Id, out var buff))
            m_knownBuffs[refBuff.Id] = buff = new Buff(refBuff);
        (buff.Reference, buff.Remained) = (refBuff, refBuff.Duration);
        if (refBuff.AbnormalType != Abnormal.NONE)
        {
            // A unit suffers one timed abnormal state at a time: the new one ends the old one.
            if (refBuff.Duration > 0 && Withstands?.Invoke(refBuff.AbnormalType) != true && FindBuff(static running => running.AbnormalType != Abnormal.NONE) is { } old)
                RemoveBuff(old);
            // A reduction of 100 % or more ends the state at once. A negative rest would count as endless.
            buff.Remained *= 1 - Math.Min(1, Raw(Type.DEBUFF_REDUCE));
        }
        m_buffTable[refBuff.Id] = buff;
        SumBuffs();
        m_startBuffCallback?.Invoke(buff);
    }

    public void RemoveBuff(string id)
    {
        if (!m_buffTable.Remove(id, out var buff))
            return;
        ApplyBuffs();
        m_endBuffCallback?.Invoke(buff);
    }

    /// <summary>Adds the buffs to the final stats. Those are rebuilt only if a list has changed since the last time.</summary>
    private void ApplyBuffs()
    {
        if (m_isStale)
            BuildFinalStats();
        else
            RegisterBuffs();
        m_life = Math.Min(m_life, MaxLife);
        UpdateRegenerator();
    }

    private void RegisterBuffs()
    {
        SumBuffs();
        for (var kind = 0; kind < KindCount; kind++)
            if (m_buffed[kind] && m_finalStats[kind] is null)
                Register(new Stats((Type)kind));
    }

    public void RemoveBuffWithType(string? type)
    {
        if (!string.IsNullOrEmpty(type))
            RemoveBuffs(buff => buff.Reference.Type == type);
    }

    public void RemoveAllBuff() => RemoveBuffs(static buff => buff.Reference.Category == Category.BUFF);

    public void RemoveAllDebuff() => RemoveBuffs(static buff => buff.Reference.Category == Category.DEBUFF);

    public void RemoveSlows() => RemoveBuffs(static buff => buff.Reference.AbnormalType == Abnormal.SLOW);

    /// <summary>Removes buffs, debuffs and the instant stats at once, without callbacks.</summary>
    public void RemoveAllBuffAndDebuff()
    {
        m_instantStatList = null;
        m_buffTable.Clear();
        VerifyStatAbility();
    }

    public bool UpdateBuffTable(float elapsedTime)
    {
        var over = false;
        foreach (var buff in m_buffTable.Values)
        {
            if (buff.Remained < 0)
            {
                if (Logger.IsOn(Logger.Level.Warn))
                    Logger.Warning($"Invalid remained time - Buff: {buff.Reference.Id}, Time: {buff.Remained}");
                continue;
            }
            buff.Remained -= elapsedTime;
            over |= buff.Remained <= 0;
        }
        if (over)
            RemoveBuffs(static buff => buff.Remained <= 0 && buff.Reference.Duration >= 0);
        return over;
    }

    public void AddRegenerator(Type type, float value, float duration)
    {
        // Only a trace, because this runs at every rebuild of a unit that regenerates.
        if (Logger.IsOn(Logger.Level.Trace))
            Logger.Trace($"Add regenerator - type: {Stats.TYPE2STR(type)}, value: {value}, duration{duration}");
        if (!m_knownRegenerators.TryGetValue(type, out var regenerator))
            m_knownRegenerators[type] = regenerator = new Regenerator(type, value, duration);
        (regenerator.m_value, regenerator.m_duration, regenerator.m_remainedTime, regenerator.m_accumulatedValue) = (value, duration, duration, 0);
        if (IndexOfRegenerator(type) < 0)
            m_regeneratorTable.Add(regenerator);
    }

    public void RemoveRegenerator(Type type)
    {
        if (IndexOfRegenerator(type) is not (>= 0 and var index))
            return;
        m_regeneratorTable.RemoveAt(index);
        if (Logger.IsOn(Logger.Level.Trace))
            Logger.Trace("Remove regenerator - type: " + Stats.TYPE2STR(type));
    }

    private int IndexOfRegenerator(Type type)
    {
        var index = m_regeneratorTable.Count - 1;
        while (index >= 0 && m_regeneratorTable[index].m_type != type)
            index--;
        return index;
    }

    public void ClearGenerator() => m_regeneratorTable.Clear();

    public void UpdateRegenerator()
    {
        UpdateRegenerator(Type.LPS);
        UpdateRegenerator(Type.RPS);
    }

    private void UpdateRegenerator(Type type)
    {
        var value = Raw(type);
        if (MathUtils.IsZeroFloat(value))
            RemoveRegenerator(type);
        else
            AddRegenerator(type, value, 0);
    }

    /// <summary>Regenerates once a second. A call makes up for one second at most.</summary>
    public void UpdateRegeneratorSystem()
    {
        if (m_regeneratorInterval < 1)
            return;

        var total = 0;
        foreach (var regenerator in m_regeneratorTable)
        {
            if (regenerator.m_remainedTime > 0 && --regenerator.m_remainedTime <= 0)
                m_tempRegeneratorList.Add(regenerator);
            else if (regenerator.m_type is Type.LPS or Type.RPS)
                total += (int)regenerator.Regen(this);
        }
        foreach (var expired in m_tempRegeneratorList)
            m_regeneratorTable.Remove(expired);
        m_tempRegeneratorList.Clear();
        if (total != 0)
        {
            m_life = (uint)Math.Clamp(m_life + (long)total, 0, MaxLife);
            m_regenCallback?.Invoke(Type.LPS, total);
        }
        m_regeneratorInterval -= 1;
    }

    private void SumBuffs()
    {
        Array.Clear(m_buffSums);
        Array.Clear(m_buffed);
        foreach (var buff in m_buffTable.Values)
        {
            foreach (var stat in buff.Reference.StatList)
            {
                m_buffSums[(int)stat.m_statType] += stat.m_maxValue;
                m_buffed[(int)stat.m_statType] = true;
            }
        }
    }

    private string? FindBuff(Predicate<Data.Buff> match)
    {
        foreach (var buff in m_buffTable.Values)
            if (match(buff.Reference))
                return buff.Reference.Id;
        return null;
    }

    private void RemoveBuffs(Predicate<Buff> match)
    {
        // The ids are copied first, because the end callback may change the table.
        var ids = ArrayPool<string>.Shared.Rent(m_buffTable.Count);
        var count = 0;
        foreach (var buff in m_buffTable.Values)
            if (match(buff))
                ids[count++] = buff.Reference.Id;
        for (var i = 0; i < count; i++)
            RemoveBuff(ids[i]);
        ArrayPool<string>.Shared.Return(ids);
    }
}
