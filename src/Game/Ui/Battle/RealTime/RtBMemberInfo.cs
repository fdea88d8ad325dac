using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows a member of a live battle: unit, name and score.</summary>
public sealed class RtBMemberInfo : Component
{
    private CharInstanceInfo? m_card;
    private Label? m_labelName, m_labelUnit, m_labelScore;

    /// <summary>Mark the local player, and a member who has left.</summary>
    private Node? m_localMark, m_leftMark;

    /// <summary>Shows the members in order and hides the remaining places.</summary>
    public static void Fill(RtBMemberInfo[] places, List<RtBManager.CMemberInfo> members)
    {
        for (var i = 0; i < places.Length; i++)
            places[i].SetMember(i < members.Count ? members[i] : null);
    }

    public void SetMember(RtBManager.CMemberInfo? member)
    {
        Node.SetActive(member is not null);
        if (member is null)
            return;
        m_card?.SetCharacter(member.Unit);
        m_localMark?.SetActive(member.IsLocal);
        m_leftMark?.SetActive(member.HasLeft);
        m_labelName?.Text = member.Player.Name;
        m_labelUnit?.Text = member.Unit?.Name ?? TextTable.Localization("RTB_CHOOSING");
        m_labelScore?.Text = Utils.Format("[00ff00]{0}[-] / [ff0000]{1}[-]", member.Kill, member.Death);
    }
}
