/*
 * Splits the vocation text at each | and gives every part its own copy of the sample sprite. The
 * SetVocation overloads lead to Build, which has a SpriteRow place the copies and then names them.
 * An empty text in Build hides the whole node.
 */
using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Shows the icons of one or several vocations. The text names them with "|" between them.</summary>
public sealed class OVUIVocation : Component
{
    public enum Alignment { CENTER = 0, LEFT = 1, RIGHT = 2 }

    private Alignment m_alignment;
    private string m_vocationPrefix = "";
    private Sprite? m_vocationSpite;
    private float m_scale = 1;
    private readonly SpriteRow m_spriteList = new();

    public void Build(string? vocation)
    {
        Node.SetActive(!string.IsNullOrEmpty(vocation));
        if (!m_vocationSpite.Alive())
            return;
        var parts = string.IsNullOrEmpty(vocation) ? [] : vocation.Split('|');
        m_spriteList.Build(m_vocationSpite, parts.Length, m_scale, m_alignment switch { Alignment.LEFT => 0, Alignment.RIGHT => 1, _ => 0.5f });
        // With the prefix p_, Warrior|Mage gives the sprite names p_warrior_s and p_mage_s.
        for (var i = 0; i < parts.Length; i++)
            m_spriteList[i].Name = m_vocationPrefix + parts[i].ToLowerInvariant() + "_s";
        ResetDepth();
    }

    public void SetVocation(Data.Character? row)
    {
        if (row is not null)
            Build(row.Vocation);
    }

    public void SetVocation(Data.Item? row)
    {
        if (row is not null)
            Build(row.Vocation);
    }

    /// <summary>
    /// Unlike in Build, an empty text changes nothing here, so the icons shown before stay.
    /// </summary>
    public void SetVocation(string? vocation)
    {
        if (!string.IsNullOrEmpty(vocation))
            Build(vocation);
    }

    public void ResetDepth()
    {
        // Count is above zero only after a Build that had the sample, hence the null-forgiving
        // access.
        for (var i = 0; i < m_spriteList.Count; i++)
            m_spriteList[i].Depth = m_vocationSpite!.Depth;
    }
}
