namespace OVMod.Entity;

/// <summary>A mark on a model or a weapon. It shows once it is given one.</summary>
public sealed class Decal : Component
{
    private Data.Decal? m_decal;

    public Data.Decal? Reference => m_decal;

    protected override void OnCreate()
    {
        if (m_decal is null)
            Node.SetActive(false);
    }

    public void SetDecal(Data.Decal? decal)
    {
        m_decal = decal;
        Node.SetActive(decal is not null);
    }
}
