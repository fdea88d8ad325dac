using OVMod.Network;

namespace HttpRecvData;

/// <summary>What every request hands to its caller in the end: a result code and, by request, what came with it.</summary>
public interface IRecv
{
    /// <summary>The result code of the answer.</summary>
    ushort Code { get; }

    bool isSuccess { get; }

    /// <summary>The session has run out: the transport renews it and sends the request again.</summary>
    bool isInvalid { get; }
}

/// <summary>The result code alone. A request that gave up answers with this one, whatever it asked for.</summary>
public struct SRecv : IRecv
{
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SRecv Create(ushort Rtn) => new() { DataRtn = Rtn };
}
