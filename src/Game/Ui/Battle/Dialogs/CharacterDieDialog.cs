using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Offers to revive a dead unit for an item or for crystals.</summary>
public class CharacterDieDialog : Dialog
{
    private const float NoticeSeconds = 1.5f;

    private Button? m_confirmButton_Cash, m_confirmButton_Item;
    private Label? m_confirmText_Cash, m_confirmText_Item;
    private Label? m_labelRule;
    private Action? m_confirmCallBack_Cash, m_confirmCallBack_Item, m_closeCallBack;

    private static uint Cost => Prices.Revival;

    private static uint Cash => PlayerManager.LocalPlayer?.CashPoints ?? 0;

    private static uint Owned => PlayerManager.LocalPlayer?.Inventory.FindWithRef(Configure.Instance.GetString("CHARACTER_REVIVAL_ITEM", ""))?.Count ?? 0;

    protected override bool ClosesInPause => true;

    public void Initalize(Action itemCallback, Action cashCallback, Action closeCallback)
    {
        (m_confirmCallBack_Item, m_confirmCallBack_Cash, m_closeCallBack) = (itemCallback, cashCallback, closeCallback);
        Show(m_confirmText_Cash, m_confirmButton_Cash, "CHARACTER_DIE_CASH", Cash, Cost);
        Show(m_confirmText_Item, m_confirmButton_Item, "CHARACTER_DIE_USE", Owned, 1);
        ShowFree(false);
    }

    /// <summary>Says what follows if the player pays nothing: the choice between a revival for a video and the defeat, or the defeat at once.</summary>
    public void ShowFree(bool isFree) => m_labelRule.Print(TextTable.Localization(isFree ? "BATTLE_REVIVE_FREE" : "BATTLE_REVIVE_OR_LOSE"));

    private static void Show(Label? label, Button? button, string textId, uint has, uint needs)
    {
        var isEnough = has >= needs;
        label.Print(TextTable.Format(textId, Utils.Format(isEnough ? "[00FF00]{0}[-]" : "[FF0000]{0}[-]", has), needs));
        button.Allow(isEnough);
    }

    public void OnItem()
    {
        if (Owned == 0)
            DialogManager.Notification("NOT_CASH_POINTS_CHARACTER_ITEM", NoticeSeconds);
        else
            Answer(m_confirmCallBack_Item);
    }

    public void OnCash()
    {
        if (Cash < Cost)
            DialogManager.Notification("NOT_CASH_POINTS_CHARACTER_DIE", NoticeSeconds);
        else
            Answer(m_confirmCallBack_Cash);
    }

    public void OnGiveUp() => Answer(m_closeCallBack);

    /// <summary>Calls the handler of the player's first answer. Later answers are ignored.</summary>
    private void Answer(Action? callback)
    {
        m_confirmCallBack_Item = m_confirmCallBack_Cash = m_closeCallBack = null;
        callback?.Invoke();
        Close();
    }
}
