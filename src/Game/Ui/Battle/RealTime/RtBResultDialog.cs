using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Who has won a real-time battle, and what each member did in it.</summary>
public sealed class RtBResultDialog : Dialog
{
    private RtBMemberInfo[] m_LeftCharInfo = [], m_RigthCharInfo = [];
    private Label? m_leftScore, m_rightScore;

    /// <summary>By result: lost, won, drawn.</summary>
    public Node[] Caption = [];

    private static RtBManager Room => RtBManager.Instance;

    public void UpdateInfo(ERESULT_TYPE result)
    {
        for (var i = 0; i < Caption.Length; i++)
            Caption[i].SetActive(i == (int)result);
        RtBMemberInfo.Fill(m_LeftCharInfo, Room.GetMyTeamMemberInfo());
        RtBMemberInfo.Fill(m_RigthCharInfo, Room.GetEnemyTeamMemberInfo());
        m_leftScore?.Text = Room.MyTeamScore.ToString(Utils.Culture);
        m_rightScore?.Text = Room.EnemyTeamScore.ToString(Utils.Culture);
    }

    public void OnConfirm()
    {
        if (IsClosing)
            return;
        Room.Clear();
        Room.ReqExitInstanceRoom();
        Bus.Send(Message.LEVEL_EXIT);
        Close();
    }

    public override bool TryBackKey()
    {
        OnConfirm();
        return true;
    }
}
