/*
 * Hands each row the reward at its number through a callback, so the list must not shrink while it
 * is shown.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Lists the rewards of a ranking.</summary>
public class RewardListPanel : Panel
{
    private OVUIWrapContent? m_wrapContent;

    public void SetRewardArray(MatchInfo[] array) => SetRewardList(array);

    public void SetRewardList(IReadOnlyList<MatchInfo> list) =>
        m_wrapContent.OrNull()?.Show(list.Count, (row, number) => row.Get<RewardListElement>()?.SetInfo(list[number]));
}
