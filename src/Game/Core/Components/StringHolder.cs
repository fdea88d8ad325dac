/// <summary>A list of texts.</summary>
public sealed class StringHolder
{
    public string[] content = [];
}
