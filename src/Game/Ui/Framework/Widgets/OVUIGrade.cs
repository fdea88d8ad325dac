using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>Shows a grade as a row of stars on the grade's background. A small portrait can have the background alone.</summary>
public sealed class OVUIGrade : Component
{
    public enum Alignment { CENTER = 0, LEFT = 1, RIGHT = 2 }

    private Alignment m_alignment;
    private Sprite? m_gradeImageSample, m_spiteGradeBack, m_gradeFrame;

    /// <summary>Sprite names with {0} for the grade. Without a name the stars look like the sample.</summary>
    private string m_backName = "CHARGRADE_BACK_{0}", m_markName = "";

    /// <summary>The distance from star to star, as a share of the sample's width.</summary>
    private float m_scale = 0.9f;

    /// <summary>The greatest width of the row, in units. Stars that need more move closer together.</summary>
    private float m_mostWidth = float.MaxValue;
    private readonly SpriteRow m_spriteList = new();

    public void SetGrade(uint grade)
    {
        m_spiteGradeBack.OrNull()?.Name = Utils.Format(m_backName, grade);
        m_gradeFrame.OrNull()?.Name = Utils.Format("unit-frame-{0}", grade);
        if (m_gradeImageSample.OrNull() is not { } sample)
            return;
        var scale = grade > 1 ? Math.Min(m_scale, (m_mostWidth / sample.Width - 1) / (grade - 1)) : m_scale;
        m_spriteList.Build(sample, (int)grade, scale, m_alignment switch { Alignment.LEFT => 0, Alignment.RIGHT => 1, _ => 0.5f });
        var name = m_markName.Length > 0 ? Utils.Format(m_markName, grade) : sample.Name;
        for (var i = 0; i < grade; i++)
            (m_spriteList[i].Name, m_spriteList[i].Depth) = (name, sample.Depth + i);
    }

    protected override void OnCreate() => m_gradeImageSample.Reveal(false);
}
