/*
 * Times decoding a player's sign-in answer, and damage calculation between that player's units.
 * Setup loads the tables, builds an answer with 500 units and 2000 items, and decodes it once,
 * because the hits need the characters this leaves in the local player's inventory.
 */
using System.Reflection;
using BenchmarkDotNet.Attributes;
using OVMod.Data;
using OVMod.Engine.Content;
using OVMod.Network;
using PacketDataDef;
using PacketDef;

namespace OVMod.Benchmarks;

/// <summary>Measures the sign-in of a large account, and a hit in a battle.</summary>
[MemoryDiagnoser]
public class PlayerBenchmarks
{
    private MessageHandler m_decode = null!;
    private byte[] m_answer = [];
    private Instance.Character[] m_units = [];

    [GlobalSetup]
    public void Load()
    {
        Logger.SetLevel(Logger.Level.Error);
        TableManager.LoadAll(ContentFolder.Locate() ?? throw new InvalidOperationException("Build the content first"));
        // The handler is not public, so it is found by its name; renaming it breaks the setup. The
        // delegate keeps the cost of reflection out of the measurement.
        m_decode = typeof(HttpNetworkManager).GetMethod("AnsPlayerInfo", BindingFlags.Static | BindingFlags.NonPublic)!.CreateDelegate<MessageHandler>();
        m_answer = Answer(500, 2000);
        m_decode(m_answer);
        m_units = [.. PlayerManager.LocalPlayer!.CharacterInventory.GetList()];
    }

    [Benchmark]
    public bool DecodePlayer() => m_decode(m_answer).isSuccess;

    [Benchmark]
    public int Hits1000()
    {
        var damage = 0;
        // Each unit meets the one seven places on, wrapping at 500: unit 499 meets unit 6. The
        // list must hold at least 500.
        for (var i = 0; i < 1000; i++)
            damage += Stats.Controller.CalculateDamage(m_units[i % 500].StatController, m_units[(i + 7) % 500].StatController, 1, out _);
        return damage;
    }

    /// <summary>
    /// Writes the header, then the items, then each unit directly followed by its one equipment
    /// record. The header's counts must match what follows. Unit i wears item i, so there must be
    /// at least as many items as units.
    /// </summary>
    private static byte[] Answer(int units, int items)
    {
        var kinds = CharacterTable.GetList();
        var weapons = ItemTable.Instance.GetItemList("WEAPON", "", 0, "");
        var writer = new CPacketWriter();
        writer.Write(new ANS_PLAYERINFO { szPlayerId = "1", szName = "Bench", ItemInfoNum = (ushort)items, UnitInfoNum = (ushort)units });
        for (var i = 0; i < items; i++)
            writer.Write(new ITEM_INFO { Idx = $"{i}", ItemRefId = weapons[i % weapons.Count].Id, Amount = 1, BaseStatKey = (uint)i });
        for (var i = 0; i < units; i++)
        {
            writer.Write(new UNIT_INFO { Idx = $"{i}", UnitRefId = kinds[i % kinds.Count].Id, Lev = 5, BaseStatKey = (uint)i, EquipInfoNum = 1 });
            writer.Write(new EQUIP_INFO { Slot = "WEAPON", EquipId = $"{i}" });
        }
        return writer.Buff!;
    }
}
