using OVMod.Data;
using OVMod.Entity;

namespace OVMod.Stats;

/// <summary>A technique of a unit in battle, with its status: ready, in use, or cooling.</summary>
public sealed class Technique
{
    public enum Status
    {
        READY = 0,
        INVOKE = 1,
        COOLING = 2,
    }

    private readonly Data.Technique m_refTechnique;
    private readonly Actor? m_owner;
    private readonly Data.Buff? m_refBuff;

    // The owned technique, which keeps cool time and last use between battles; null without an owner.
    private readonly Instance.Technique? m_instance;

    private Node? m_techInstance;
    private Entity.Action? m_action;
    private float m_activatedTime;
    private System.Action? m_invokeCallback;
    private System.Action? m_endCallback;
    private System.Action? m_readyCallback;

    public Technique(Data.Technique refTechnique, Instance.Technique? instance, Actor? actor)
    {
        m_refTechnique = refTechnique;
        m_instance = instance;
        m_owner = actor;
        CoolTime = instance?.CoolTime ?? refTechnique.CoolTime;
        m_activatedTime = instance?.ActivatedTime ?? 0;
        // A time of 0 means "never used", also in the first seconds of the game.
        CurStatus = m_activatedTime > 0 && Elapsed < CoolTime ? Status.COOLING : Status.READY;
        m_refBuff = BuffTable.Instance.Find(refTechnique.Buff);
    }

    public Data.Technique Reference => m_refTechnique;

    public string ActionName => m_action?.m_name ?? "";

    public Data.Buff? Buff => m_refBuff;

    public Data.Buff.Target BuffTarget => m_refTechnique.BuffTarget;

    public Status CurStatus { get; private set; }

    public bool IsAvailable => CurStatus == Status.READY;

    public float CoolTime { get; }

    /// <summary>When true, the cool time is only one second.</summary>
    public bool IgnoreCooltime { private get; set; }

    /// <summary>False when the technique would have no effect, such as healing at full life.</summary>
    public bool IsMeaningful => m_refBuff is null || m_owner?.Life < m_owner?.MaxLife
        || !(m_refBuff.StatList.Find(Type.LPS)?.m_curValue > 0 || m_refBuff.StatList.Find(Type.RPS)?.m_curValue > 0);

    /// <summary>The share of the cool time that is left: 1 right after a use, 0 when ready.</summary>
    public float CoolingProgress => EffectiveCoolTime <= 0 ? 0 : RemainedCoolingTime / EffectiveCoolTime;

    public float RemainedCoolingTime => EffectiveCoolTime - Math.Min(Elapsed, EffectiveCoolTime);

    private float EffectiveCoolTime => IgnoreCooltime ? 1 : CoolTime;

    private float Elapsed => (float)GameTime.Now - m_activatedTime;

    public void SetInfo(Actor actorInstance, Node techInstance, Entity.Action action)
    {
        m_techInstance = techInstance;
        m_action = action;
    }

    public void SetHandler(System.Action? invokeCallback, System.Action? endCallback, System.Action? readyCallback)
    {
        m_invokeCallback = invokeCallback;
        m_endCallback = endCallback;
        m_readyCallback = readyCallback;
        readyCallback?.Invoke();
    }

    public bool IsValid(Actor owner, Actor? target)
    {
        if (m_action is null || m_action.m_maxRange == 0)
            return true;
        return target.Alive() && owner.CalculateDistanceToTarget(target) <= m_action.m_maxRange;
    }

    public void Invoke()
    {
        CurStatus = Status.INVOKE;
        m_invokeCallback?.Invoke();
    }

    public void End()
    {
        CurStatus = Status.COOLING;
        m_activatedTime = (float)GameTime.Now;
        if (m_instance is not null)
            m_instance.ActivatedTime = m_activatedTime;
        m_endCallback?.Invoke();
    }

    public void Update()
    {
        if (CurStatus != Status.COOLING || Elapsed < EffectiveCoolTime)
            return;
        CurStatus = Status.READY;
        m_readyCallback?.Invoke();
    }

    public void Destroy()
    {
        m_techInstance.OrNull()?.Destroy();
        m_techInstance = null;
    }
}
