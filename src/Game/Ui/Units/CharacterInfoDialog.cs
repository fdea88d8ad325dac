/*
 * Shows one unit of a player, steps through the player's other units and can sell the one on
 * display. Show opens the dialog and hands the unit to SetCharacter, which builds the list, finds
 * the unit's position in it and calls Display. Until OnStart has run, Display only records the
 * unit; after that it also rebuilds the model and refills the panel. The static s_character
 * follows Instance and is cleared on closing. Bus messages refresh the panel or the model in
 * between, and OnDestroy takes back the two listeners that OnCreate registers.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Everything about one unit of the player. The arrows lead through all of them.</summary>
public partial class CharacterInfoDialog : Dialog
{
    private const string Template = "CHARACTER_INFO_DIALOG";

    private static Instance.Character? s_character;

    private CharInstanceInfoPanel? m_characterPanel;
    private Node? m_lockSell, m_lockUpgrade, m_lockPromote;
    /// <summary>
    /// Rebuilt only by SetCharacter, so units gained or lost while the page is open do not change
    /// what the arrows step through.
    /// </summary>
    private readonly List<Instance.Character> m_characterList = [];
    private int m_characterNumber;
    /// <summary>
    /// Set by OnStart. Display tests it so that no model or panel is built earlier than that.
    /// </summary>
    private bool m_started;

    /// <summary>The unit on display; none while no page is open.</summary>
    public static Instance.Character? Current => s_character;

    public Instance.Player? Player { get; private set; }

    public Instance.Character? Instance { get; private set; }

    public Entity.Character? Entity { get; private set; }

    public static CharacterInfoDialog? Show(Instance.Character unit, Instance.Player? player)
    {
        var dialog = DialogManager.Open<CharacterInfoDialog>(Template);
        dialog?.SetCharacter(unit, player);
        return dialog;
    }

    /// <summary>A page that is open already changes to the new unit at once.</summary>
    public void SetCharacter(Instance.Character unit, Instance.Player? player)
    {
        Player = player ?? PlayerManager.LocalPlayer;
        SetCharacterList();
        // IndexOf gives -1 for a unit outside the list, and Max turns that into 0. The unit is
        // still displayed, but NextCharacter then goes to entry 1.
        m_characterNumber = Math.Max(0, m_characterList.IndexOf(unit));
        Display(unit);
    }

    public void PrevCharacter() => Step(-1);

    public void NextCharacter() => Step(1);

    public void UpdateStatus()
    {
        if (Instance is { } unit)
            m_characterPanel.OrNull()?.SetCharacter(Player, unit);
    }

    public void OnSell()
    {
        if (Instance is not { } unit || PlayerManager.LocalPlayer is not { } player)
            return;
        // The first reason that applies is the only one shown. The request is sent from the
        // callback of the last message, and its answer goes to OnSold.
        if (!player.IsUnlockUnitSellSystem)
            DialogManager.Notice("THIS_FEATURE_IS_NOT_YET_AVAILABLE");
        else if (unit.IsAssignedTeam)
            DialogManager.Notice("CAN_NOT_SELL_DEPLOYED_CHARACTER");
        else if (unit.IsExploring)
            DialogManager.Notice("OV_MESSAGE_CANNOT_SELL_EXPLORATING_CHARACTER");
        else if (unit.isShip)
            DialogManager.Notice("SIEGEWAR_CHARACTER_CAN_NOT");
        else if (player.CharacterInventory.Count <= 1)
            DialogManager.Message("YOU_MUST_HAVE_AT_LEAST_ON_UNIT");
        else
            DialogManager.OptionalMessageIndirect(Utils.SafeFormat(TextTable.Localization("SELL_UNITS_MESSAGE"), 1, unit.Reference?.SellPrice ?? 0),
                () => HttpNetworkManager.Instance?.ReqUnitSell([unit], OnSold));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_characterPanel.OrNull()?.SetParent(this);
        Bus.Listen(Message.UPDATE_CHARACTER_LIST, UpdateStatus);
        Bus.Listen<string>(Message.UPDATE_CHARACTER_SKIN, OnUpdateCharacterSkin);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_started = true;
        var player = PlayerManager.LocalPlayer;
        // The pattern also fails when there is no local player, so the three lock marks are shown
        // then too.
        m_lockSell.OrNull()?.SetActive(player is not { IsUnlockUnitSellSystem: true });
        m_lockUpgrade.OrNull()?.SetActive(player is not { IsUnlockUpgradeSystem: true });
        m_lockPromote.OrNull()?.SetActive(player is not { IsUnlockPromoteSystem: true });
        // Catches up on what Display left out for a unit that was set before the start.
        UpdateEntity();
        UpdateStatus();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        LobbyNavigationDialog.Show(false);
        Entity.OrNull()?.Node.SetActive(true);
    }

    protected override void OnDisable()
    {
        Entity.OrNull()?.Node.SetActive(false);
        LobbyNavigationDialog.Show(true);
        base.OnDisable();
    }

    protected override void OnClosed()
    {
        // OnDestroy calls this again. The second call finds Entity null and does nothing.
        RemoveEntity();
        s_character = null;
        base.OnClosed();
    }

    protected override void OnDestroy()
    {
        RemoveEntity();
        Bus.Unlisten(Message.UPDATE_CHARACTER_LIST, UpdateStatus);
        Bus.Unlisten(Message.UPDATE_CHARACTER_SKIN, OnUpdateCharacterSkin);
        base.OnDestroy();
    }

    /// <summary>The teams' members first, then all who serve in none.</summary>
    private void SetCharacterList()
    {
        m_characterList.Clear();
        if (Player is not { } player)
            return;
        // Distinct lists a unit once even if the member list repeats it. Without a team table this
        // part is empty.
        m_characterList.AddRange(player.TeamTable?.GetTeamMemberList().Distinct() ?? []);
        m_characterList.AddRange(player.CharacterInventory.GetList().Where(unit => !unit.IsAssignedTeam));
    }

    private void Step(int by)
    {
        if (m_characterList.Count == 0)
            return;
        // Adding the count keeps the sum from going negative, so both ends wrap. With 5 units,
        // stepping back from 0 gives (0 - 1 + 5) % 5 = 4, and stepping on from 4 gives 10 % 5 = 0.
        m_characterNumber = (m_characterNumber + by + m_characterList.Count) % m_characterList.Count;
        Display(m_characterList[m_characterNumber]);
    }

    private void Display(Instance.Character unit)
    {
        Instance = s_character = unit;
        if (unit.IsNew)
        {
            // Cleared before the message goes out, so a listener that reads the flag in response
            // finds it already off.
            unit.IsNew = false;
            Bus.Send(Message.UPDATE_NEW_INSTANCE_MARK);
        }
        if (!m_started)
            return;
        UpdateEntity();
        UpdateStatus();
    }

    private void UpdateEntity()
    {
        // The old model goes first, or it would stay beside the new one. Without a current display
        // group Entity stays null.
        RemoveEntity();
        if (DisplayGroup.Current is { } group)
            Entity = OVUIOtherCharacterInfoDialog.Display(group, 0, Instance);
    }

    private void RemoveEntity()
    {
        Entity.OrNull()?.Node.Destroy();
        Entity = null;
    }

    private void OnUpdateCharacterSkin(string unitId)
    {
        // The message carries the id of the unit whose skin changed; for another unit the model is
        // left alone.
        if (Instance?.Id == unitId)
            UpdateEntity();
    }

    private void OnSold(IRecv answer)
    {
        if (!answer.isSuccess)
            return;
        // The answer can arrive after the page is gone, so only a living page goes back. The
        // reward is opened in either case.
        if (this.Alive())
            OnBack();
        if (answer is SAssetRecv { DataAsset: { } reward })
            RewardDialog.Open("", reward);
    }
}
