/*
 * Gathers the Scale parts below the node in Prepare, then passes each new factor on to them and
 * switches them on and off together with itself.
 */
namespace OVMod.Fx;

/// <summary>A flame whose parts pulse in size.</summary>
public sealed class ScaleBooster : Booster
{
    private List<Scale> m_scaleleList = [];

    protected override void Prepare()
    {
        base.Prepare();
        m_scaleleList = Node.GetAllBelow<Scale>();
        foreach (var scale in m_scaleleList)
            scale.m_playTime = 0; // for as long as the thruster burns
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Switch(true);
    }

    protected override void OnDisable()
    {
        Switch(false);
        base.OnDisable();
    }

    protected override void OnUpdateScale(float scaleFactor)
    {
        foreach (var scale in m_scaleleList)
            scale.m_scaleFactor = scaleFactor;
    }

    private void Switch(bool on)
    {
        // The list is kept from Prepare, so a part may have been destroyed since, for instance
        // while the scene closes.
        foreach (var scale in m_scaleleList)
            if (scale.Alive())
                scale.Enabled = on;
    }
}
