/// <summary>A name and its value; as a text it is the value.</summary>
public readonly record struct XMLAttribute(string name, string value = "")
{
    public override string ToString() => value;
}
