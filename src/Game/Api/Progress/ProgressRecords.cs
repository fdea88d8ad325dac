/*
 * Defines the records for research and tutorial commands. Requests open with the user index and
 * token, followed by a reference id where one item is meant; answers end with Rtn after the counts
 * of their lists.
 */
using static PacketDataDef.Constant;

namespace PacketDef;

public struct REQ_RESEARCHLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct REQ_TUTORIALLIST
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
}

public struct REQ_RESEARCHSTART
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ResearchRefId;
}

public struct REQ_RESEARCHEND
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    [Text(REF_ID_SIZE)] public string ResearchRefId;
}

public struct REQ_TUTORIALCHAPTER
{
    public ulong UserIdx;
    [Text(SESSION_TOKEN_SIZE)] public string szToken;
    /// <summary>
    /// The same record reports both the start and the end of a chapter; no field tells them apart.
    /// </summary>
    [Text(REF_ID_SIZE)] public string RefId;
}

public struct ANS_RESEARCHLIST
{
    public ushort ResearchInfoNum, Rtn;
}

public struct ANS_RESEARCHSTART
{
    [Text(REF_ID_SIZE)] public string ResearchRefId;
    public uint TargetLevel, LeftTime;
    public ushort PointInfoNum, Rtn;
}

public struct ANS_RESEARCHEND
{
    [Text(REF_ID_SIZE)] public string ResearchRefId;
    public uint Level;
    public ushort PointInfoNum, Rtn;
}

public struct ANS_TUTORIALLIST
{
    public ushort TutorialInfoNum, Rtn;
}

public struct ANS_TUTORIALCHAPTER
{
    public uint Lev, Exp;
    /// <summary>
    /// The reward counts keep the order used by the other answers decoded with an SAsset.
    /// </summary>
    public ushort TicketInfoNum, PointInfoNum, ItemInfoNum, DecalInfoNum, UnitInfoNum, Rtn;
}
