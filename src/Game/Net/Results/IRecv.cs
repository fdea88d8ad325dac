using OVMod.Network;

namespace HttpRecvData;

/// <summary>The result that every request passes to its caller: a code and, depending on the request, the data that came with it.</summary>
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

/// <summary>The result code alone. A request that gave up answers with this one, whatever it asked for.</summary>
public struct SRecv : IRecv
{
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SRecv Create(ushort Rtn) => new() { DataRtn = Rtn };
}
