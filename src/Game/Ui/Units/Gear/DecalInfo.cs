/*
 * Draws one decal and its two marks. The marks come from callbacks and not from stored flags, so
 * each UpdateInfo asks again and follows a changed choice. SetDecal has to come first, as
 * UpdateInfo does nothing without a decal.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>One decal of the collection.</summary>
public sealed class DecalInfo : Component
{
    private Sprite? m_iconSprite;
    private Node? m_equippedMark, m_focusedMark;

    public Decal? Decal { get; private set; }
    public Func<Decal, bool>? IsEquipped { get; private set; }
    public Func<Decal, bool>? IsFocused { get; private set; }

    public void SetDecal(Decal decal, Func<Decal, bool>? equippedDelegate, Func<Decal, bool>? focusedDelegate)
    {
        (Decal, IsEquipped, IsFocused) = (decal, equippedDelegate, focusedDelegate);
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        if (Decal is not { } decal)
            return;
        IconTable.SetIconToUISprite(m_iconSprite, decal);
        // A missing callback gives null, which is not true, so its mark stays hidden.
        m_equippedMark.Reveal(IsEquipped?.Invoke(decal) == true);
        m_focusedMark.Reveal(IsFocused?.Invoke(decal) == true);
    }
}
