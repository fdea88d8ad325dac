using OVMod.Network;

namespace HttpRecvData;

/// <summary>What every request passes to its caller: a code and, depending on the request, the data that came with it.</summary>
public interface IRecv
{
    /// <summary>The result code of the answer.</summary>
    ushort Code { get; }

    bool isSuccess { get; }

    /// <summary>
    /// True when the session has expired. HttpNetworkManager then renews it and sends the request again, so callers never see
    /// this.
    /// </summary>
    bool isInvalid { get; }
}

/// <summary>What all results have in common. The data of a refused request stays empty.</summary>
public abstract record Recv : IRecv
{
    public ushort DataRtn;

    public ushort Code => DataRtn;
    public bool isSuccess => DataRtn < 2;
    public bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;
}

/// <summary>The result code alone. A request that gave up answers with this one, whatever it asked for.</summary>
public sealed record SRecv : Recv
{
    public static SRecv Create(ushort Rtn) => new() { DataRtn = Rtn };
}
