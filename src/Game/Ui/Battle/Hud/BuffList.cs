/*
 * Keeps a row of icons cloned from one hidden node, at most one for each buff id. Both kinds of
 * buff go through Add, which clones, registers and places the icon before SetBuff fills it.
 * Removal finds the entry by id, destroys its node and lays out the icons that are left.
 */
namespace OVMod.UI;

/// <summary>A row of buff icons, one for each buff id.</summary>
public class BuffList : Component
{
    public enum AlignmentType { CENTER = 0, LEFT = 1, RIGHT = 2 }

    private AlignmentType m_alignment = AlignmentType.LEFT;

    /// <summary>The hidden icon that is copied for each buff.</summary>
    private Node? m_buffPrefab;

    /// <summary>The distance between the centres of two icons.</summary>
    private float m_space = 40;
    private readonly List<(string Id, Buff Icon)> m_buffTable = [];

    protected override void OnCreate() => m_buffPrefab.Reveal(false);

    public void AddBuff(Stats.Buff buff) => Add(buff.Reference.Id)?.SetBuff(buff);

    public void AddBuff(Data.Buff buff) => Add(buff.Id)?.SetBuff(buff);

    public void AddBuff(IEnumerable<Data.Buff> list)
    {
        foreach (var buff in list)
            AddBuff(buff);
    }

    private Buff? Add(string id)
    {
        // An id that is already in the row gives null, so the caller skips SetBuff and the
        // existing icon keeps the buff it was given first.
        if (m_buffTable.Exists(entry => entry.Id == id) || m_buffPrefab.OrNull()?.Clone(Node) is not { } copy)
            return null;
        if (copy.Get<Buff>() is not { } icon)
        {
            copy.Destroy();
            return null;
        }
        copy.SetActive(true);
        m_buffTable.Add((id, icon));
        Alignment();
        return icon;
    }

    public void RemvoeBuff(Stats.Buff buff)
    {
        var index = m_buffTable.FindIndex(entry => entry.Id == buff.Reference.Id);
        if (index >= 0)
        {
            m_buffTable[index].Icon.Node.Destroy();
            m_buffTable.RemoveAt(index);
        }
        Alignment();
    }

    public void Clear()
    {
        foreach (var (_, icon) in m_buffTable)
            icon.Node.Destroy();
        m_buffTable.Clear();
    }

    public void Alignment()
    {
        // x is the centre of the first icon. With three icons 40 apart, CENTER gives -40, 0 and
        // 40, RIGHT gives -80, -40 and 0, and LEFT gives 0, 40 and 80.
        var x = m_alignment switch
        {
            AlignmentType.CENTER => -m_space * (m_buffTable.Count - 1) / 2,
            AlignmentType.RIGHT => -m_space * (m_buffTable.Count - 1),
            _ => 0,
        };
        foreach (var (_, icon) in m_buffTable)
        {
            icon.Node.Position = new Vector3(x, 0, 0);
            x += m_space;
        }
    }
}
