/*
 * Keeps one Research for each id in the research table and sends the player's requests about them.
 * Reset builds the records at their starting state, and they must exist before an answer can be
 * applied, since FindTech looks them up by id. Starting and finishing change a record only from
 * the server's answer.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.UI;

namespace OVMod.SubSystem;

/// <summary>All researches with the player's levels. Only one level-up runs at a time.</summary>
public sealed class ResearchSystem : Base
{
    private const string Refused = "RESEARCH_REFUSED";

    private readonly OrderedDictionary<string, Research> m_researchTable = [];

    public override void Reset()
    {
        m_researchTable.Clear();
        // Makes new objects, so a Research held from before is no longer the one that FindTech
        // returns. For a repeated id the first row stays.
        foreach (var row in ResearchTable.Instance.GetList())
            m_researchTable.TryAdd(row.Id, new Research(row));
    }

    public override bool Initialize(Action? callback, Action? failed = null)
    {
        ServerCall.Load((http, answer) => http.ReqResearchList(answer), callback, failed, refusalText: null);
        return true;
    }

    public List<Research> GetTechList(uint grade) => [.. m_researchTable.Values.Where(research => research.Reference.Grade == grade)];

    public Research? FindTech(string id) => m_researchTable.GetValueOrDefault(id);

    /// <summary>
    /// Reading IsProgress also ends overdue level-ups, so one whose time is over does not block the
    /// next.
    /// </summary>
    public bool IsAvailableTechUp() => !m_researchTable.Values.Any(research => research.IsProgress);

    public void StartResearch(Research research, Action<Research>? callback) =>
        ServerCall.Send<SResearchStartRecv>((http, answer) => http.ReqResearchStart(research.Id, answer), answer =>
        {
            // Updated before the callback, which can then read the running level-up.
            FindTech(answer.ResearchRefId)?.Start(answer.TargetLevel, answer.TimeRequired);
            callback?.Invoke(research);
            DialogManager.NoticeIndirect(TextTable.Format("RESEARTH_START_MESSAGE", research.Reference.Name));
        }, refusalText: Refused);

    /// <summary>Pays to finish the running level-up at once.</summary>
    public void CompletionResearch(Research research, Action<Research>? callback) =>
        ServerCall.Send<SResearchEndRecv>((http, answer) => http.ReqResearchEnd(research.Id, answer), answer =>
        {
            // The new level comes from the answer; the callback is handed to the message instead
            // of being run here.
            FindTech(answer.ResearchRefId)?.Complete(answer.Level);
            DialogManager.MessageIndirect(
                TextTable.Format("RESEARCH_COMPLETION", research.Reference.Name, answer.Level),
                () => callback?.Invoke(research));
        }, refusalText: Refused);
}
