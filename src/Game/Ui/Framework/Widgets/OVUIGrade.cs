using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>As many stars as the grade, on the grade's ground.</summary>
public sealed class OVUIGrade : Component
{
    public enum Alignment { CENTER = 0, LEFT = 1, RIGHT = 2 }

    private Alignment m_alignment;
    private Sprite? m_gradeImageSample, m_spiteGradeBack;
    private float m_scale = 0.9f;
    private readonly SpriteRow m_spriteList = new();

    public void SetGrade(uint grade)
    {
        if (!m_gradeImageSample.Alive())
            return;
        m_spriteList.Build(Node, m_gradeImageSample, (int)grade, m_scale, m_alignment switch { Alignment.LEFT => 0, Alignment.RIGHT => 1, _ => 0.5f });
        for (var i = 0; i < m_spriteList.Sprites.Count; i++)
            m_spriteList.Sprites[i].Depth = m_gradeImageSample.Depth + i;
        if (m_spiteGradeBack.Alive())
            m_spiteGradeBack.Name = Utils.Format("CHARGRADE_BACK_{0}", grade);
    }
}
