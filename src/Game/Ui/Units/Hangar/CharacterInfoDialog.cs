/*
 * Presents one unit as a model with its panels, and lets the player step through a list of units.
 * Show opens the dialog and hands it the unit. Display stores that unit and, once OnStart has run,
 * replaces the model through UpdateEntity and refills the panels through UpdateStatus. Before that
 * it only stores, and OnStart does the first drawing. Bus messages about units run UpdateStatus
 * again, without a new model. The skin page shares Instance and the showcase's Entity with this
 * code.
 */
using HttpRecvData;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows one unit on several pages: its items, skins, decals and more. The arrow buttons step through all units of its player.</summary>
public partial class CharacterInfoDialog : Dialog
{
    /// <summary>One page: its tab, and the objects that are shown on it.</summary>
    public sealed class MainFilter
    {
        public string m_name = "";
        public Toggle? m_togle;
        public Node[] m_objects = [];
    }

    private const string Template = "CHARACTER_INFO_DIALOG", EquipmentPage = "EQUIPMENT";

    private static CharacterInfoDialog? s_instance;

    private MainFilter[] m_mainFilterInfo = [];
    private CharInstanceInfoPanel? m_characterPanel;
    private ItemListPanel? m_equipmentListPanel;
    private Showcase m_showcase = null!;
    private DecalCollectionPanel? m_decalCollectionPanel;

    /// <summary>Shown for a unit that is not exploring, for one that is, and over the item slots of an invader.</summary>
    private Node? m_normalGroup, m_exploreGroup, m_gaussBlockCover;
    private Label? m_noSparesLabel;
    private Node? m_lockSell, m_lockUpgrade, m_lockPromote, m_lockDisassemble;
    /// <summary>
    /// The units in the order of the arrow buttons, as they were when SetCharacter last received a
    /// unit and player; stepping does not rebuild the list.
    /// </summary>
    private readonly List<Instance.Character> m_characterList = [];
    /// <summary>
    /// The position in m_characterList of the unit on show.
    /// </summary>
    private int m_characterNumber;
    /// <summary>
    /// False until OnStart, so that a unit set earlier is kept but not yet drawn.
    /// </summary>
    private bool m_started;

    /// <summary>Called with each new model, or with null where none can be shown.</summary>
    public Action<Entity.Character?>? OnInstantiateEntity;

    /// <summary>The unit that the open dialog shows; null while none is open.</summary>
    public static Instance.Character? Current => s_instance.OrNull() is { IsClosing: false } page ? page.Instance : null;

    public Instance.Player? Player { get; private set; }

    public Instance.Character? Instance { get; private set; }

    public Entity.Character? Entity => m_showcase.Entity;

    public static CharacterInfoDialog? Show(Instance.Character unit, Instance.Player? player)
    {
        var dialog = DialogManager.Open<CharacterInfoDialog>(Template);
        dialog?.SetCharacter(unit, player);
        return dialog;
    }

    /// <summary>Can be called again while the dialog is open, which then changes to the new unit.</summary>
    public void SetCharacter(Instance.Character unit, Instance.Player? player)
    {
        // A null player stands for the local one. Player must be set before the list is built,
        // because SetCharacterList reads it.
        Player = player ?? PlayerManager.LocalPlayer;
        SetCharacterList();
        // IndexOf gives -1 for a unit that is not in the list. It then counts as position 0, so
        // the next arrow leads to position 1, though the given unit is still displayed.
        m_characterNumber = Math.Max(0, m_characterList.IndexOf(unit));
        Display(unit);
    }

    /// <summary>Shows the unit that the arrow buttons have stepped to.</summary>
    public void SetCharacter() => Display(m_characterList[m_characterNumber]);

    public void PrevCharacter() => Step(-1);

    public void NextCharacter() => Step(1);

    public void UpdateStatus()
    {
        // Bus messages can arrive before the start or during the closing animation, when there is
        // nothing to refill.
        if (Instance is not { } unit || !m_started || IsClosing)
            return;
        m_characterPanel.OrNull()?.SetCharacter(Player, unit);
        m_equipmentListPanel.OrNull()?.SetCharacter(unit);
        // This rebuilds the cards and puts the unit's own skin back on the model, so each refresh
        // ends a preview.
        UpdateSkins(unit);
        m_decalCollectionPanel.OrNull()?.SetCharacter(unit);
        m_normalGroup.Reveal(!unit.IsExploring);
        m_exploreGroup.Reveal(unit.IsExploring);
        var isInvader = unit.Reference is { IsInvader: true };
        m_gaussBlockCover.Reveal(isInvader);
        m_noSparesLabel.Print(TextTable.Localization(isInvader ? "UNIT_INVADER_CARRIES_NOTHING" : "UNIT_NO_SPARES"));
    }

    // ---------- pages ----------

    public void OnToggleMainFilter()
    {
        if (Toggle.Current is { Value: true } toggle)
            SetMainFilter(toggle.Node.Name);
    }

    public void SetMainFilter(string name)
    {
        // Changing the page ends a skin preview: the model gets back the skin that the unit really
        // has.
        UpdateTemporarySkin(Instance?.Skin);
        foreach (var page in m_mainFilterInfo)
        {
            // Case is ignored, since the name may come from a toggle's node or from the
            // EquipmentPage constant. A name that matches no page hides the objects of them all.
            var isWanted = string.Equals(page.m_name, name, StringComparison.OrdinalIgnoreCase);
            page.m_togle.OrNull()?.Set(isWanted, quietly: true);
            foreach (var part in page.m_objects)
                part.Reveal(isWanted);
        }
    }

    /// <summary>A click on an item slot opens its item, or for an empty slot the list of its kind.</summary>
    public void OnPlace(string place)
    {
        if (Instance?.GetEquippedItem(place) is not { } item)
            OnChange(place);
        else
            ItemInfoDialog.Show(item, null, place);
    }

    public void OnChange(string place)
    {
        // Gear has its own dialog. The other places lead to the item list on the equipment page:
        // SKILL0, SKILL1 and ULTIMATE share the filter TECHNIQUE, while any other place name is
        // itself the filter.
        if (place.StartsWith("GEAR", StringComparison.Ordinal))
            OpenGearManager(place);
        else
        {
            m_equipmentListPanel.OrNull()?.SetFilter(place is "SKILL0" or "SKILL1" or "ULTIMATE" ? "TECHNIQUE" : place);
            SetMainFilter(EquipmentPage);
        }
    }

    public void OnSelectedItem(Instance.Item? item) => ItemInfoDialog.ShowFor(Instance, item, item?.Reference?.Category);

    // ---------- buttons ----------

    public void OnOpenGearManager() => OpenGearManager(null);

    private void OpenGearManager(string? place)
    {
        // The pattern also fails when there is no unit or it has no reference data, so those cases
        // get the guide message too.
        if (Instance is not { Reference.HasGear: true } unit)
        {
            DialogManager.Message("GEAR_GUIDE_MESSAGE");
            return;
        }
        var dialog = DialogManager.Open<CharGearEquipDialog>("GEAR_MANAGEMENT_DIALOG");
        dialog?.SetCharacter(unit);
        dialog?.ShowSpares(place);
    }

    public void OnDetailStats() => CharDetailStatsDialog.Show(Instance);

    public void OnPreviewSkill()
    {
        if (Instance is not { } unit)
            return;
        OnBack();
        // The unit is handed over before the message goes out, so that a listener finds it already
        // set.
        Participant.SingleParticipant.SetCharacter(unit.Id);
        Bus.Send(Message.PREVIEW_SKIL);
    }

    public void OnSell()
    {
        // A unit can be sold only when it is in no team, not exploring and not a ship, and when
        // the player keeps at least one other. The first condition that fails decides the message.
        // The request goes out only after the player has confirmed the question about the loss.
        if (Instance is not { } unit || PlayerManager.LocalPlayer is not { } player || !Prompt.IsUnlocked(player.IsUnlockUnitSellSystem, "SYSTEM_UNLOCK_UNIT_SELL"))
            return;
        if (unit.IsAssignedTeam)
            DialogManager.Notice("CAN_NOT_SELL_DEPLOYED_CHARACTER");
        else if (unit.IsExploring)
            DialogManager.Notice("OV_MESSAGE_CANNOT_SELL_EXPLORATING_CHARACTER");
        else if (unit.isShip)
            DialogManager.Notice("SIEGEWAR_CHARACTER_CAN_NOT");
        else if (player.CharacterInventory.Count <= 1)
            DialogManager.Message("YOU_MUST_HAVE_AT_LEAST_ON_UNIT");
        else
            DialogManager.OptionalMessageIndirect(LossQuestion.ToSell([unit], unit.Reference?.SellPrice ?? 0),
                () => ServerCall.Send<SAssetRecv>((http, answer) => http.ReqUnitSell([unit], answer), OnSold));
    }

    // ---------- life ----------

    protected override void OnCreate()
    {
        base.OnCreate();
        s_instance = this;
        m_equipmentListPanel.OrNull()?.OnFocusedCallback = OnSelectedItem;
        m_skinPrefab.Reveal(false);
        // Subscribed here because the first model is announced in OnStart; a later subscription
        // would miss it.
        if (m_decalCollectionPanel.Alive())
            OnInstantiateEntity += m_decalCollectionPanel.OnInstantiateEntity;
        Bus.Listen<string>(Message.UPDATE_CHARACTER_SKIN, OnUpdateCharacterSkin);
        Bus.Listen(Message.UPDATE_CHARACTER_LIST, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_REFERECNE, UpdateStatus);
        Bus.Listen(Message.OV_MESSAGE_UPDATE_CHARACTER_LEVEL, UpdateStatus);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_started = true;
        var player = PlayerManager.LocalPlayer;
        // The pattern does not match a missing player either, so without one all four locks are
        // shown.
        m_lockSell.Reveal(player is not { IsUnlockUnitSellSystem: true });
        m_lockUpgrade.Reveal(player is not { IsUnlockUpgradeSystem: true });
        m_lockPromote.Reveal(player is not { IsUnlockPromoteSystem: true });
        m_lockDisassemble.Reveal(player is not { IsUnlockDisassembleSystem: true });
        // The first configured page is the one that opens; with no pages configured, nothing is
        // switched.
        if (m_mainFilterInfo is [var first, ..])
            SetMainFilter(first.m_name);
        // The model comes before the status, because UpdateStatus also sets the skin on it.
        UpdateEntity();
        UpdateStatus();
    }

    /// <summary>Removes the model before the closing animation, because the next page uses the same attach slot.</summary>
    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        m_showcase.Clear();
    }

    /// <summary>Lists the members of the teams first, then the units without a team.</summary>
    private void SetCharacterList()
    {
        m_characterList.Clear();
        if (Player is not { } player)
            return;
        // Distinct keeps a unit that is listed more than once among the team members from
        // appearing twice. Units in a team are left out of the second part for the same reason.
        m_characterList.AddRange(player.TeamTable?.GetTeamMemberList().Distinct() ?? []);
        m_characterList.AddRange(player.CharacterInventory.GetList().Where(unit => !unit.IsAssignedTeam));
    }

    private void Step(int by)
    {
        if (m_characterList.Count == 0)
            return;
        // Adding the count keeps the sum from going negative. With three units, stepping back from
        // 0 gives (0 - 1 + 3) % 3 = 2, and stepping on from 2 gives (2 + 1 + 3) % 3 = 0.
        m_characterNumber = (m_characterNumber + by + m_characterList.Count) % m_characterList.Count;
        SetCharacter();
    }

    private void Display(Instance.Character unit)
    {
        Instance = unit;
        // Looking at a unit is what ends its being new; the message lets other screens, such as
        // the hangar, redraw their marks.
        if (unit.IsNew)
        {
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
        var model = m_showcase.Show(Instance);
        OnInstantiateEntity?.Invoke(model);
    }

    private void OnSold(SAssetRecv result)
    {
        // The answer may arrive after the dialog is gone. The reward is shown in either case.
        if (this.Alive())
            OnBack();
        Prompt.ShowReward(null, result);
    }
}
