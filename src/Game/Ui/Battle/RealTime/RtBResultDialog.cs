using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows the winner of a live battle and the score of each member.</summary>
public sealed class RtBResultDialog : Dialog
{
    private RtBMemberInfo[] m_leftCharInfo = [], m_rightCharInfo = [];
    private Label? m_leftScore, m_rightScore;

    /// <summary>The captions for lost, won and drawn, in this order.</summary>
    public Node[] Caption = [];

    private static RtBManager Room => RtBManager.Instance;

    public void UpdateInfo(ERESULT_TYPE result)
    {
        for (var i = 0; i < Caption.Length; i++)
            Caption[i].SetActive(i == (int)result);
        RtBMemberInfo.Fill(m_leftCharInfo, Room.GetMyTeamMemberInfo());
        RtBMemberInfo.Fill(m_rightCharInfo, Room.GetEnemyTeamMemberInfo());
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
