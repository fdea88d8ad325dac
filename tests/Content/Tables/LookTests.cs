/*
 * Checks what icons and colours show when an entry or the whole table is missing. The test asks
 * first with no table present, then adds both tables on one node and asks again with known and
 * unknown names.
 */
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Ui;

namespace OVMod.Tests.Content.Tables;

public sealed class LookTests
{
    private static readonly Atlas s_icons = Atlas.Read("test:icons", """
        icons 64 64
        UNKNOWN 0 0 8 8 8 8 0 0 0 0 0 0 0 0
        buff-stun 8 0 8 8 8 8 0 0 0 0 0 0 0 0
        """);

    [Fact]
    public void Icons_and_colours_fall_back()
    {
        Loop.Reset();
        var sprite = new Node("sprite").Add<Sprite>();
        Assert.False(IconTable.SetIconToUISprite(sprite, "BUFF", "buff-stun"));
        Assert.Equal(Color.White, ColorTable.Get("RARITY_1"));

        var node = new Node("managers");
        // The entries are filled in while the node is inactive, so that both tables have them when
        // it is switched on.
        node.SetActive(false);
        node.Add<IconTable>().m_elements = [new() { m_type = "BUFF", m_atlas = s_icons }];
        // RARITY_1 is listed twice; the black expected below shows that the first entry counts.
        node.Add<ColorTable>().m_colorReferences = [new() { m_name = "RARITY_1", m_color = Color.Black }, new() { m_name = "RARITY_1" }];
        node.SetActive(true);

        Assert.True(IconTable.SetIconToUISprite(sprite, "BUFF", "buff-stun"));
        Assert.Equal("buff-stun", sprite.Name);
        // An unknown name of a known type still succeeds and shows UNKNOWN, while an unknown type
        // fails.
        Assert.True(IconTable.SetIconToUISprite(sprite, "BUFF", "buff-none"));
        Assert.Equal("UNKNOWN", sprite.Name);
        Assert.False(IconTable.SetIconToUISprite(sprite, "SHIP", "buff-stun"));
        Assert.Equal((Color.Black, Color.White), (ColorTable.Get("RARITY_1"), ColorTable.Get("RARITY_2")));
    }
}
