/*
 * Asks for a team name and sends it to the server. SetTeamInfo looks up the team in the slot,
 * OnTyped allows the button while the trimmed text differs from its name, and OnSelectedSubmit
 * checks length and validity before the request. The callback gets the team once the answer is in,
 * and then the dialog closes.
 */
using System.Text;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Names a new team, or renames an existing one.</summary>
public sealed class TeamNameDialog : Dialog
{
    /// <summary>
    /// Bytes in UTF-8, not letters: "Ann" has 3 and is too short, while two characters of three
    /// bytes each have 6 and fit.
    /// </summary>
    private const int LeastBytes = 4, MostBytes = 16;

    private TextInput? m_inputName;

    /// <summary>Off while the field holds the name that the team has.</summary>
    private Button? m_submitButton;
    private int m_index;
    private Action<Team>? m_callback;

    public Team? Team { get; private set; }

    public bool IsRename { get; private set; }

    public void SetTeamInfo(int index, bool isRename, Action<Team>? callback)
    {
        (m_index, IsRename, m_callback) = (index, isRename, callback);
        Team = PlayerManager.LocalPlayer?.TeamTable?.Find(index);
        if (isRename && m_inputName.Alive())
            m_inputName.Value = Team?.Name ?? "";
        OnTyped();
    }

    public void OnTyped() => m_submitButton.Allow(Team?.Name != m_inputName.OrNull()?.Value.Trim());

    public void OnSelectedSubmit()
    {
        var name = m_inputName.OrNull()?.Value.Trim() ?? "";
        if (Team?.Name == name || PlayerManager.LocalPlayer?.TeamTable is not { } teams)
            return;
        if (Encoding.UTF8.GetByteCount(name) is < LeastBytes or > MostBytes)
            DialogManager.Message("OV_MESSAGE_NAME_LENGTH_ERROR");
        else if (!teams.IsValidTeamName(name))
            DialogManager.Message("THE_NAME_IS_ALREADY_IN_USE");
        else
            ServerCall.Send((http, answer) => http.ReqTeamCreate(m_index, name, answer), () =>
            {
                if (!this.Alive())
                    return;
                // Looked up again, because Team was read before the request and is null for a new
                // team.
                if (teams.Find(m_index) is { } team)
                    m_callback?.Invoke(team);
                Close();
            });
    }
}
