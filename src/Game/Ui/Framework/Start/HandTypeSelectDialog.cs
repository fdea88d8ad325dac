/*
 * Shows the stored hand preference on two toggles and writes it back when the player picks the
 * other side.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Lets the player choose the side of the stick in battles.</summary>
public class HandTypeSelectDialog : Dialog
{
    private Toggle? m_leftPad, m_rightPad;
    private bool m_initialized;

    public void OnLeftDPad() => Choose(true);

    public void OnRightDPad() => Choose(false);

    protected override void OnStart()
    {
        base.OnStart();
        m_leftPad.OrNull()?.Set(App.DPad4LeftHands, quietly: true);
        m_rightPad.OrNull()?.Set(!App.DPad4LeftHands, quietly: true);
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        m_initialized = true;
    }

    private void Choose(bool left)
    {
        // Ignores changes before the dialog has opened, the toggle that is being switched off, and
        // a choice that equals the stored one.
        if (m_initialized && Toggle.Current is { Value: true } && App.DPad4LeftHands != left)
            App.DPad4LeftHands = left;
    }
}
