/*
 * Fills one cell of the bay path from a table row and the player's progress. SetBay does all the
 * work and can be called again with another bay, as it sets each part anew.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>One bay of the break-through: its required level, the reward for the first time, and the reward for each time.</summary>
public sealed class BayInfo : Component
{
    public delegate bool delegateIsActiveBay(BThroughBay bay);

    private Label? m_numberLabel, m_requiredLevel;
    private Node? m_clearedObject, m_unclearedObject, m_lockedObject, m_focusedObject;
    private ArticleInfo? m_firstClearRewardInfo, m_clearRewardInfo;

    public BThroughBay? Reference { get; private set; }

    public void SetBay(BThroughBay bay, delegateIsActiveBay? callback)
    {
        Reference = bay;
        // Without a local player the comparison with null is false, so the bay counts as open.
        var isLocked = PlayerManager.LocalPlayer?.Level < bay.PlayerLevel;
        m_numberLabel.Print(TextTable.Format("BTHROUGH_TAG", bay.Index));
        m_requiredLevel.Print(Utils.Format(isLocked ? "[FF5A4F]Lv.{0:n0}[-]" : "Lv.{0:n0}", bay.PlayerLevel));
        // Bays count as cleared up to the farthest one: with a FinalBay of 7, bay 7 is cleared and
        // bay 8 is not. A locked bay never is, so it shows the uncleared and locked objects
        // together.
        var isCleared = !isLocked && bay.Index <= Manager.GetSystem<ModeSystem>()?.GetModeInfo(EDAILY_MODES.BREAK_THROUGH).FinalBay;
        m_clearedObject.Reveal(isCleared);
        m_unclearedObject.Reveal(!isCleared);
        m_lockedObject.Reveal(isLocked);
        m_focusedObject.Reveal(callback?.Invoke(bay) == true);
        m_firstClearRewardInfo.OrNull()?.SetArticle(bay.FirstClearRewardType, (uint)bay.FirstClearRewardValue);
        m_clearRewardInfo.OrNull()?.SetArticle(bay.ClearRewardType, (uint)bay.ClearRewardValue);
    }
}
