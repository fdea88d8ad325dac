/*
 * Keeps two lists in step: the techniques of a unit and the actions that carry them out. Init
 * fills them from the ids in m_techArray, and AddTech and RemoveTech change them later. While the
 * unit is awake, each frame updates the techniques, and ProcessManualAction picks one for a
 * computer-controlled unit without starting it.
 */
using OVMod.Data;

namespace OVMod.Entity;

/// <summary>Gives a unit its techniques, with their objects and actions.</summary>
public class TechBooster : ActorBooster
{
    [Names("tb_technique.ID")]
    public string[] m_techArray = [];

    private readonly List<Stats.Technique> m_techTable = [];
    private readonly List<Action> m_actionList = [];

    public IReadOnlyList<Action> ActionList => m_actionList;

    public IReadOnlyList<Stats.Technique> Techniques => m_techTable;

    public override void Init(Actor actor)
    {
        // Sets m_actor, which each new technique needs, so it must come before the first AddTech.
        base.Init(actor);
        foreach (var id in m_techArray)
            AddTech(TechniqueTable.Instance.Find(id, 0), null);
    }

    public bool AddTech(Instance.Technique technique) => AddTech(technique.Reference, technique);

    public bool AddTech(Data.Technique? refTechnique, Instance.Technique? instance)
    {
        if (refTechnique is null)
            return false;
        // An id may occur once only, since lookup and removal go by id. A second one is refused
        // and the first stays.
        if (GetTechnique(refTechnique.Id) is not null)
        {
            Logger.Error("ALREADY REGISTERED TECHNIQUE - ID: " + refTechnique.Id);
            return false;
        }
        var technique = new Stats.Technique(refTechnique, instance, m_actor);
        if (TechniqueTable.GetImplementObject(refTechnique) is { } implement)
            Attach(technique, implement);
        else
            Logger.Error("INVALID TECHNIQUE IMPLEMENT - ID: " + refTechnique.Id);
        // Reached even without an implementing object: the technique is then listed but has no
        // action.
        m_techTable.Add(technique);
        return true;
    }

    private void Attach(Stats.Technique technique, Node implement)
    {
        // Equipment goes to a mount of the unit; if it isn't equipment or no mount takes it, it
        // hangs directly below the unit's node.
        if (implement.Get<Equip.Equipment>() is not { } equipment || !Equip.MountHelper.Attach(m_actor.MountHelper, equipment))
            implement.Attach(m_actor.Node);
        if (implement.GetBelow<ActionTechnique>(true) is not { } action)
            return;
        action.m_name = technique.Reference.Id;
        action.Technique = technique;
        m_actionList.Add(action);
        technique.SetInfo(m_actor, implement, action);
    }

    public void RemoveTech(string techniqueId)
    {
        if (GetTechnique(techniqueId) is not { } technique)
            return;
        Drop(technique);
        m_techTable.Remove(technique);
    }

    public void Cleanup()
    {
        foreach (var technique in m_techTable)
            Drop(technique);
        m_techTable.Clear();
    }

    private void Drop(Stats.Technique technique)
    {
        // Leaves m_techTable to the callers, because Cleanup is looping over that list and
        // removing from it there would throw.
        m_actionList.RemoveAll(action => action is ActionTechnique { Technique: var own } && own == technique);
        technique.Destroy();
    }

    public Stats.Technique? GetTechnique(string id)
    {
        foreach (var technique in m_techTable)
            if (technique.Reference.Id == id)
                return technique;
        return null;
    }

    public void UpdateManualAction()
    {
        foreach (var technique in m_techTable)
            technique.Update();
    }

    protected override void OnUpdate()
    {
        if (m_actor.Alive() && m_actor.IsWakeUp)
            UpdateManualAction();
    }

    /// <summary>The technique that a computer would use now: the first one that is ready, useful and in reach; null for none.</summary>
    public Stats.Technique? ProcessManualAction()
    {
        if (m_techTable.Count == 0 || !m_actor.IsAIMode || !m_actor.IsControlable)
            return null;
        // List order is priority: if the second and third are both usable, the second is returned,
        // however good the third is.
        foreach (var technique in m_techTable)
            if (technique is { IsAvailable: true, ActionName.Length: > 0, IsMeaningful: true } && technique.IsValid(m_actor, m_actor.Target))
                return technique;
        return null;
    }
}
