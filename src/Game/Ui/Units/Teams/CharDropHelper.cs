using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A target for dragged units: a team's slot or, with a negative slot index, the area that takes units out of the team.</summary>
public sealed class CharDropHelper : Component
{
    private int m_slotIndex;
    private Node[] m_dropAreaObjects = [];
    private Node? m_dropGuideObject;

    /// <summary>Receives a dropped unit. Returns whether it was accepted.</summary>
    public Func<CharDropHelper, Character, bool>? OnDrop;

    public int SlotIndex => m_slotIndex;

    public bool OnDropCharacter(Character unit) => OnDrop?.Invoke(this, unit) ?? false;

    protected override void OnCreate()
    {
        Bus.Listen<string, int>(Message.DRAG_CHARACTER_START, OnBeginDrag);
        Bus.Listen<bool>(Message.DRAG_CHARACTER_STOP, OnEndDrag);
        OnEndDrag(false);
    }

    private void OnBeginDrag(string unitId, int teamSlot) => Show(true, teamSlot != m_slotIndex);

    private void OnEndDrag(bool accepted) => Show(false, false);

    private void Show(bool guide, bool area)
    {
        m_dropGuideObject.Reveal(guide);
        foreach (var item in m_dropAreaObjects)
            item.Reveal(area);
    }
}
