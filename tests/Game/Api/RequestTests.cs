/*
 * Checks what HttpNetworkManager sends, and which requests it turns down before anything is sent.
 * Each test has its own loop, a manager on a node and a ScriptedServer that gives one fixed answer
 * and keeps the bodies it received. Sent drives a request to its callback and returns a reader on
 * the last body, from which a test takes the head first and then the lists in their order.
 */
using OVMod.Engine;
using OVMod.Instance;
using OVMod.Network;
using PacketDataDef;
using PacketDef;

namespace OVMod.Tests.Game.Api;

public sealed class RequestTests : IDisposable
{
    private readonly LocalPlayer m_player = SamplePlayer.SignIn();
    private readonly HttpNetworkManager m_manager;
    /// <summary>
    /// The content of the answer does not matter to these tests. It has to come only so that the
    /// callback runs.
    /// </summary>
    private readonly ScriptedServer m_server = new(_ => (200, [2, 0]));

    /// <summary>
    /// The user id and the token set here return in the head of a request, where they are compared.
    /// </summary>
    public RequestTests()
    {
        Loop.Reset();
        m_manager = new Node("Network").Add<HttpNetworkManager>();
        NetworkUserInfo.Instance.UserIdx = 7;
        NetworkUserInfo.Instance.UserToken = "token";
        App.CurrentHttpServer.m_address = m_server.Address;
    }

    /// <summary>
    /// The manager is cleared while the server still exists.
    /// </summary>
    public void Dispose()
    {
        m_manager.Clear();
        m_server.Dispose();
    }

    /// <summary>Sends a request, waits for the answer, and returns the bytes that the server has received.</summary>
    private CPacketReader Sent(Func<ReceiveCallback, bool> request)
    {
        var isAnswered = false;
        Assert.True(request(_ => isAnswered = true));
        // The exchange runs in the background, and its callback needs frames of the loop, so the
        // two take turns. After 500 rounds without an answer the test fails instead of hanging.
        for (var i = 0; i < 500 && !isAnswered; i++)
        {
            PendingWork.WaitIdle(1);
            Loop.Frame();
        }
        Assert.True(isAnswered);
        return new CPacketReader(m_server.Seen[^1].Body);
    }

    [Fact]
    public void Lists_follow_the_record_that_counts_them()
    {
        var stage = Data.StageTable.Instance.Find("100101")!;
        // Gives unit 12 a durability of its own before the start of a stage, which reports both
        // units of the team.
        m_player.CharacterInventory.Find("12")!.SetDurability(7, SamplePlayer.Ago(-1));
        var reader = Sent(call => m_manager.ReqPveStart(stage, m_player.ActiveTeam!, [m_player.Inventory.Find("5")!], call));
        var head = reader.Read<REQ_STARTPVESTAGE>();
        Assert.Equal((7ul, "token", "100101", 1, 2), (head.UserIdx, head.szToken, head.StageRefID, head.UseItemInfoNum, head.DurabilityInfoNum));
        var booster = reader.Read<USEITEM_INFO>();
        Assert.Equal(("5", "ORE", 1u), (booster.Idx, booster.ItemRefId, booster.Amount));
        Assert.Equal(["11", "12"], reader.ReadList<DURABILITY_INFO>(2).Select(info => info.UnitIdx));
        // Nothing may be left over and nothing may be missing. This shows that the counts in the
        // head match the elements that follow.
        Assert.Equal((0, false), (reader.Left, reader.IsShort));

        // The x is no number, so it is dropped, and the count must be 2 and not the 3 of the list
        // passed in.
        reader = Sent(call => m_manager.ReqFriendGift(["12", "x", "34"], call));
        Assert.Equal(2, reader.Read<REQ_FRIENDGIFT>().FriendIdInfoNum);
        Assert.Equal([12ul, 34ul], reader.ReadList<FRIEND_ID_INFO>(2).Select(info => info.UserIdx));
    }

    [Fact]
    public void What_cannot_be_is_not_sent()
    {
        var unit = m_player.CharacterInventory.Find("11")!;
        // A request that returns false must not call back either, as its caller already knows the
        // outcome.
        ReceiveCallback never = _ => Assert.Fail("called back");
        Assert.False(m_manager.ReqItemEquip(unit, m_player.Inventory.Find("2")!, "CORE", never));
        Assert.False(m_manager.ReqItemEquip(m_player.CharacterInventory.Find("12")!, new Item("SWORD", "x"), "WEAPON", never));
        Assert.False(m_manager.ReqItemSell([new USEITEM_INFO { Idx = "5", Amount = 1 }, new USEITEM_INFO { Idx = "2", Amount = 1 }], never));
        Assert.False(m_manager.ReqItemUse([], never));
        Assert.False(m_manager.ReqItemUnEquip(m_player.Inventory.Find("5")!, never));
        Assert.False(m_manager.ReqViewPlayerInfo("-1", never));
        Assert.False(m_manager.ReqMailDelete(null, never));
        // Gives a request that was wrongly queued the chance to leave before the server is
        // checked.
        Loop.Frame();
        Assert.Empty(m_server.Seen);
    }
}
