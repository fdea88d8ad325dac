namespace OVMod.Helper;

/// <summary>Gives its object a number, for handlers that serve several objects.</summary>
public sealed class Index : Component
{
    private int m_id = -1;

    public int ID
    {
        get => m_id;
        set => m_id = value;
    }
}
