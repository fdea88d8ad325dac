using OVMod.Instance;

namespace OVMod.Participant;

/// <summary>One side of a battle.</summary>
public abstract partial class Participant : Component
{
    public Player? Player { get; protected set; }

    public virtual bool IsAvailable => NotBuilt.Yet(false);

    public virtual uint CurTotalHp => NotBuilt.Yet(0u);

    public virtual uint MaxTotalHp => NotBuilt.Yet(0u);

    public virtual void SetTactics(OVTactics.Type type) => NotBuilt.Yet();

    public virtual Entity.Character? GetCharacter(int index) => NotBuilt.Yet<Entity.Character?>(null);

    /// <summary>None past the end of the list.</summary>
    public virtual Entity.Character? GetSupportUnit(int index) => NotBuilt.Yet<Entity.Character?>(null);
}
