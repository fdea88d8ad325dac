namespace Common;

/// <summary>A reference id with a quantity: a reward, a material, a price.</summary>
public sealed class CPack
{
    public CPack() { }

    public CPack(string id, uint count)
    {
        this.id = id;
        this.count = count;
    }

    public uint count { get; set; }
    public string id { get; set; } = "";
}
