/*
 * Lets a tester set the last stage of a run and a clear grade, starting from a stage given through
 * SetStage. The step handlers pass through Choose, which stores the new state and redraws it.
 * OnStart hands start, end and grade to the callback.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.Dev;

/// <summary>Lets a tester choose a run of stages and the grade to clear them with.</summary>
public sealed class DevStagePlayer : Dialog
{
    private const int BestGrade = 2;

    private Label? m_endStageLabel;
    private Node[] m_clearMark = [];
    private int m_clearGrade = BestGrade;
    private Stage? m_startStage, m_endStage;
    private Action<Stage, Stage, int>? m_callback;

    public void SetStage(Stage startStage) => Choose(m_startStage = startStage, m_clearGrade);

    public void SetStartCallback(Action<Stage, Stage, int>? callback) => m_callback = callback;

    public void OnNext() => Choose(StageTable.Instance.NextStage(m_endStage), m_clearGrade);

    /// <summary>
    /// At the start stage this passes null, which Choose takes as no change, so the end cannot step
    /// back past the start.
    /// </summary>
    public void OnPrev() => Choose(m_endStage?.Id == m_startStage?.Id ? null : StageTable.Instance.PrevStage(m_endStage), m_clearGrade);

    public void OnNextGrade() => Choose(null, m_clearGrade + 1);

    public void OnPrevGrade() => Choose(null, m_clearGrade - 1);

    /// <summary>Passes the choice to the callback and closes.</summary>
    public void OnStart(object? button)
    {
        if (m_startStage is not null && m_endStage is not null)
            m_callback?.Invoke(m_startStage, m_endStage, m_clearGrade);
        Close();
    }

    /// <summary>
    /// A null stage keeps the present one. The grade is held between 0 and 2: a step up from 2 asks
    /// for 3 and gives 2.
    /// </summary>
    private void Choose(Stage? endStage, int grade)
    {
        (m_endStage, m_clearGrade) = (endStage ?? m_endStage, Math.Clamp(grade, 0, BestGrade));
        UpdateData();
    }

    private void UpdateData()
    {
        m_endStageLabel.Print(m_endStage?.Title);
        // Grade 0 lights one mark and grade 2 lights three.
        for (var i = 0; i < m_clearMark.Length; i++)
            m_clearMark[i].SetActive(i <= m_clearGrade);
    }
}
