namespace OVMod.Server.Requests;

/// <summary>Ends a request with a result code. Nothing that it has changed so far is kept.</summary>
public sealed class Refusal(ushort code) : Exception($"Refused with {code}")
{
    public ushort Code { get; } = code;

    /// <summary>For rules that the screens keep too, so that only a wrong client breaks them.</summary>
    public static void Unless(bool allowed, ushort code = DEF.DB_ERROR)
    {
        if (!allowed)
            throw new Refusal(code);
    }
}
