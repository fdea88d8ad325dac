/*
 * Shows a captain's name and icon, and keeps the captain so that OnTip can later show the name in
 * a tip.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

public sealed class StationedPlayerInfo : Component
{
    private const float TipSeconds = 5;

    private Sprite? m_iconSprite;
    private Label? m_nameLabel;
    /// <summary>
    /// Null until SetPlayer has run; OnTip does nothing before that.
    /// </summary>
    private CConsociate? m_player;

    public void SetPlayer(CConsociate consociate)
    {
        m_player = consociate;
        m_nameLabel.Print(consociate.name);
        if (CharacterTable.Instance.Find(consociate.icon) is { } unit)
            IconTable.SetIconToUISprite(m_iconSprite, unit);
    }

    public void OnTip()
    {
        if (m_player is not null)
            DialogManager.Open<SimpleTipDialog>("SIMPLE_TIP_DIALOG")?.SetLiteralMessage(m_player.name, TipSeconds);
    }
}
