using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Tells of an achievement that has just been completed, and goes by itself.</summary>
public class AchievementNotiDialog : Dialog
{
    private const float Seconds = 2.5f;

    private Sprite? m_iconSprite;
    private Label? m_titleLabel, m_commentLabel;
    private Ach.Achievement? m_achievement;

    public void SetInfo(Ach.Achievement achievement)
    {
        m_achievement = achievement;
        if (achievement.Reference is not { } row)
            return;
        IconTable.SetIconToUISprite(m_iconSprite, "ACHIEVEMENTS", row.Icon);
        if (m_titleLabel.Alive())
            m_titleLabel.Text = row.Name;
        if (m_commentLabel.Alive())
            m_commentLabel.Text = row.Comment ?? "";
    }

    protected override void OnPrepareToOpen()
    {
        base.OnPrepareToOpen();
        OVFadeController.FadeIn(0.25f);
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        Delay(Seconds, Close);
    }
}
