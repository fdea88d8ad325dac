/*
 * Carries a unit's card from where it is dragged to a place that may take it. The two classes meet
 * in two ways: the drag announces its start and stop on the bus, which makes the drop places show
 * and hide their hints, and on release it looks for a CharDropHelper above the surface and asks it
 * directly. That helper passes the question to its OnDrop handler, and without a handler the
 * answer is no.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Lets the player drag a unit's card.</summary>
public sealed class CharDragHelper : DragItem
{
    protected override void OnClone(Node source)
    {
        base.OnClone(source);
        if (source.Get<CharInstanceInfo>() is { } card)
            Get<CharInstanceInfo>()?.CopyFrom(card);
    }

    protected override void OnDragDropStart()
    {
        base.OnDragDropStart();
        if (Get<CharInstanceInfo>()?.Instance is { } unit)
            Bus.Send(Message.DRAG_CHARACTER_START, unit.Id, unit.TeamSlot);
    }

    protected override void OnDragDropRelease(Node? surface)
    {
        // False when there is no surface, no drop place above it, no unit on the card, or when the
        // place refuses.
        var accepted = surface?.GetAbove<CharDropHelper>() is { } target
            && Get<CharInstanceInfo>()?.Instance is { } unit && target.OnDropCharacter(unit);
        // Sent for refused drops too, because the drop places rely on it to hide their hints.
        Bus.Send<bool>(Message.DRAG_CHARACTER_STOP, accepted);
        base.OnDragDropRelease(surface);
    }
}

/// <summary>A place where a unit can be dropped: a team's slot, or with a negative number the way out of the team.</summary>
public sealed class CharDropHelper : Component
{
    private int m_slotIndex;
    private Node[] m_dropAreaObjects = [];
    private Node? m_dropGuideObject;

    /// <summary>Whether the place takes the unit.</summary>
    public Func<CharDropHelper, Character, bool>? OnDrop;

    public int SlotIndex => m_slotIndex;

    public bool OnDropCharacter(Character unit) => OnDrop?.Invoke(this, unit) ?? false;

    protected override void OnCreate()
    {
        Bus.Listen<string, int>(Message.DRAG_CHARACTER_START, OnBeginDrag);
        Bus.Listen<bool>(Message.DRAG_CHARACTER_STOP, OnEndDrag);
        OnEndDrag(false);
    }

    protected override void OnDestroy()
    {
        Bus.Unlisten(Message.DRAG_CHARACTER_START, OnBeginDrag);
        Bus.Unlisten(Message.DRAG_CHARACTER_STOP, OnEndDrag);
    }

    /// <summary>
    /// The guide shows on each listening place, the area only where the drop would change the slot:
    /// for a unit in slot 2, place 2 keeps its area hidden.
    /// </summary>
    private void OnBeginDrag(string unitId, int teamSlot) => Show(true, teamSlot != m_slotIndex);

    private void OnEndDrag(bool accepted) => Show(false, false);

    private void Show(bool guide, bool area)
    {
        m_dropGuideObject.OrNull()?.SetActive(guide);
        foreach (var item in m_dropAreaObjects)
            item.OrNull()?.SetActive(area);
    }
}
