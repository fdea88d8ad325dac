/*
 * Carries a unit's card along with a drag, tells listeners when the drag starts and stops, and
 * offers the unit to the drop target under it.
 */
using OVMod.Engine.Ui;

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
        var accepted = surface?.GetAbove<CharDropHelper>() is { } target
            && Get<CharInstanceInfo>()?.Instance is { } unit && target.OnDropCharacter(unit);
        // Sent for a refused drop too, because drop targets hide their guides on this message.
        Bus.Send<bool>(Message.DRAG_CHARACTER_STOP, accepted);
        base.OnDragDropRelease(surface);
    }
}
