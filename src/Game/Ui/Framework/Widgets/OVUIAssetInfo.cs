/*
 * Formats a currency amount once and writes it to digit sprites and a label, either of which may
 * be absent.
 */
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>Shows an amount of a currency with its icon.</summary>
public sealed class OVUIAssetInfo : Component
{
    private Sprite? m_spriteIcon;
    private Label? m_labelValue;
    private OVUIDigit? m_digitValue;

    public void SetInfo(string assetType, object value)
    {
        if (m_spriteIcon.Alive())
        {
            m_spriteIcon.Atlas = Data.IconTable.GetAtlas("COMMON") ?? m_spriteIcon.Atlas;
            m_spriteIcon.Name = "sysicon_" + assetType;
        }
        // Null converts to 0, and a value outside the range of int throws an OverflowException.
        var text = Utils.Format("{0:n0}", Convert.ToInt32(value, System.Globalization.CultureInfo.InvariantCulture));
        m_digitValue.OrNull()?.SetString(text);
        m_labelValue.Print(text);
    }
}
