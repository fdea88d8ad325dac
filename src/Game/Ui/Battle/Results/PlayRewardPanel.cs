/*
 * Turns a reward asset into a list of actions that each fill one slot, and plays them back in a
 * coroutine. SetResultInfo stores the rewards and calls UpdateInfo, which clears the previous
 * display, collects the actions and starts Reveal. Action i fills slot i, so the order in which
 * Fillers yields is the order on screen.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Shows the rewards of a battle one after another: first units, then items, then money.</summary>
public class PlayRewardPanel : Panel
{
    private const float DropSeconds = 0.5f, BetweenRewards = 0.2f;

    private AssetInfo[] m_rewardInfo = [];

    /// <summary>Says why there is nothing to show.</summary>
    private Label? m_emptyLabel;
    private AudioClip? m_sfxClip;
    private SAsset m_rewards;
    private Routine? m_revealing;

    protected override void OnCreate()
    {
        base.OnCreate();
        HideSlots();
    }

    public void SetResultInfo(SAsset rewards, float delay)
    {
        m_rewards = rewards;
        UpdateInfo(delay);
    }

    /// <summary>Fills the slots and reveals them; rewards beyond the last slot are not shown.</summary>
    public void UpdateInfo(float delay)
    {
        // An earlier reveal that is still waiting would otherwise go on filling slots from its old
        // list.
        m_revealing?.Stop();
        HideSlots();
        // The limit keeps the index in Reveal inside m_rewardInfo: with 12 rewards and 8 slots, 8
        // actions remain.
        var fillers = Fillers().Take(m_rewardInfo.Length).ToList();
        m_emptyLabel.PrintOrHide(fillers.Count > 0 ? null : TextTable.Localization(IsFull ? "BATTLE_NO_ROOM" : "BATTLE_NO_ITEMS"));
        m_revealing = Run(Reveal(fillers, delay));
    }

    public override float Close()
    {
        // The routine must stop first, or it could switch an effect on again after the loop has
        // ended it.
        m_revealing?.Stop();
        foreach (var slot in m_rewardInfo)
            slot.InActiveEffect();
        return base.Close();
    }

    /// <summary>True when the server sends by mail what would need a place.</summary>
    private static bool IsFull => PlayerManager.LocalPlayer is { } player
        && (player.Inventory.Count >= player.ItemInvenSize || player.CharacterInventory.Count >= player.CharInvenSize);

    /// <summary>
    /// A default asset may have null lists, which count as empty. Amounts of 0 or less are skipped,
    /// so they take no slot and never reach the cast to uint, where -1 could turn into 4294967295.
    /// </summary>
    private IEnumerable<Action<AssetInfo>> Fillers()
    {
        foreach (var unit in m_rewards.SetUnitInfo ?? [])
            yield return slot => slot.SetCharacter(CharacterTable.Instance.Find(unit.UnitInfo.UnitRefId), 1);
        foreach (var (id, count) in m_rewards.AddItemInfo ?? [])
            if (count > 0)
                yield return slot => slot.SetItem(ItemTable.Instance.Find(id), (uint)count);
        foreach (var (type, amount) in m_rewards.AddPointInfo ?? [])
            if (amount > 0)
                yield return slot => slot.SetMoney(new Money(((EPOINT_TYPE)type).ToString(), (uint)amount));
    }

    private IEnumerator<Wait> Reveal(List<Action<AssetInfo>> fillers, float delay)
    {
        yield return Wait.Seconds(delay);
        for (var i = 0; i < fillers.Count; i++)
        {
            var slot = m_rewardInfo[i];
            slot.Node.SetActive(true);
            fillers[i](slot);
            slot.Node.Scale = new Vector3(2);
            OVTransform.ScaleTo(slot.Node, Vector3.One, DropSeconds, "easeOutBack");
            Audio.Manager.Instance?.PlayUISfx(m_sfxClip);
            // Slots start 0.2 seconds apart, so after a delay of 2 the third one appears at about
            // 2.4 seconds. Each is still shrinking when its effect and the next slot begin.
            yield return Wait.Seconds(BetweenRewards);
            slot.ActiveEffect();
        }
    }

    private void HideSlots()
    {
        foreach (var slot in m_rewardInfo)
            slot.Node.SetActive(false);
    }
}
