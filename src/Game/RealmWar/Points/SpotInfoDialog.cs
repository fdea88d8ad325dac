/*
 * Passes the spot on to its SpotInfo, which hides itself for null.
 */
using OVMod.Data;

namespace OVMod.UI.RvR;

public sealed class SpotInfoDialog : Dialog
{
    private SpotInfo? m_spotInfo;

    public void SetSpot(Spot? spot) => m_spotInfo?.SetInfo(spot);
}
