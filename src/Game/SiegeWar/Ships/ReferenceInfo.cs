/*
 * Fills a card with the data of one ship model: names, figures, the buff of its upgrade step,
 * stats, modules and ownership marks. SetReference stores the model and step and calls UpdateInfo,
 * which writes all of it anew; the card also redraws itself when the building of its model starts.
 * Derived cards change what is shown by overriding ShownStats, UpdateModule and UpdateMarks, which
 * UpdateInfo reaches on its way.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using static OVMod.UI.Ship.Dock;

namespace OVMod.UI.Ship;

/// <summary>The card of a battleship model. A template carries only the widgets that it needs.</summary>
public class ReferenceInfo : Component
{
    protected StatInfo? m_statList;
    /// <summary>
    /// Null for a card outside a list; it then shows no focus, and OnSelected does nothing.
    /// </summary>
    protected BattleshipListPanel? m_listPanel;

    private Sprite? m_iconSprite;
    private Label? m_nameLabel, m_gradeLabel, m_descLabel, m_speedLabel, m_distanceLabel, m_loadageCharLabel, m_fuelLabel;

    /// <summary>What the buff of the present step adds.</summary>
    private Label? m_dmbLabel, m_amLabel, m_lifeLabel, m_heatAmLabel, m_coldAmLabel, m_electroAmLabel, m_acidAmLabel;

    /// <summary>Hidden while the step has no buff.</summary>
    private Node? m_buffObject;

    private Widget[] m_coloringWidgets = [];
    private Node? m_focusedObject;
    /// <summary>
    /// The index in each array is the slot number, and a null entry is a slot for which the card
    /// has no place.
    /// </summary>
    private ModuleInfo?[] m_weaponModules = [], m_defenceModules = [], m_supportModules = [];

    public Data.Ship? Reference { get; private set; }

    /// <summary>
    /// Picks the row of ShipUpgradeExTable, and so the buff that the card shows.
    /// </summary>
    public uint Upgrade { get; protected set; }

    protected override void OnCreate() => Bus.Listen<string>(Message.BATTLESHIP_BUILD_START, UpdateInfo);

    /// <summary>
    /// The fields are set before UpdateInfo, which reads them. With a null ship, UpdateInfo returns
    /// early and the widgets keep their content.
    /// </summary>
    public virtual void SetReference(Data.Ship? battleShip, uint upgrade = 0, BattleshipListPanel? listPanel = null)
    {
        (Reference, Upgrade, m_listPanel) = (battleShip, upgrade, listPanel);
        Get<BuildInfo>()?.SetReference(battleShip);
        UpdateInfo();
    }

    public virtual void UpdateInfo()
    {
        if (Reference is not { } ship)
            return;
        IconTable.SetIconToUISprite(m_iconSprite, "SHIP", ship.Prefab);
        m_nameLabel.Print(ship.Name);
        m_gradeLabel.Print(ship.GradeText);
        m_descLabel.Print(TextTable.Localization("BATTLESHIP_DESC_" + ship.Id));
        m_speedLabel.PrintNumber(ship.Speed);
        m_distanceLabel.PrintNumber(ship.Distance);
        m_loadageCharLabel.PrintNumber(ship.LoadageChar);
        m_fuelLabel.PrintNumber(ship.Fuel);

        // Two lookups: ship id and step give the extension row, and that row names the buff. If
        // either finds nothing, the buff group is hidden and each buff label gets "-".
        var buff = ShipUpgradeExTable.Instance.Find(ship.Id, Upgrade) is { } extension ? BuffTable.Instance.Find(extension.Buff) : null;
        m_buffObject.Reveal(buff is not null);
        m_dmbLabel.Print(BuffStat(buff, Stats.Type.DMB));
        m_amLabel.Print(BuffStat(buff, Stats.Type.AM));
        m_lifeLabel.Print(BuffStat(buff, Stats.Type.MLI));
        m_heatAmLabel.Print(BuffStat(buff, Stats.Type.HEAT_AM));
        m_coldAmLabel.Print(BuffStat(buff, Stats.Type.COLD_AM));
        m_electroAmLabel.Print(BuffStat(buff, Stats.Type.ELECTRO_AM));
        m_acidAmLabel.Print(BuffStat(buff, Stats.Type.ACID_AM));

        m_focusedObject.Reveal(m_listPanel.OrNull()?.IsFocused(ship) == true);
        m_statList.OrNull()?.SetStatList(ShownStats);
        foreach (var widget in m_coloringWidgets)
            Tint(widget, GradeColor(ship.GradeIndex));
        UpdateModuleInfo();
        if (Get<OwnedChecker>() is { } marks)
            UpdateMarks(marks, ship);
    }

    /// <summary>
    /// The stats for m_statList; here those of the bare model, whatever the Upgrade.
    /// </summary>
    protected virtual Stats.Collection? ShownStats => Reference?.StatCollection;

    public void UpdateModuleInfo()
    {
        Fill(ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON, m_weaponModules);
        Fill(ESHIP_MODULE_CATEGORY.SHIP_MODULE_DEFENCE, m_defenceModules);
        Fill(ESHIP_MODULE_CATEGORY.SHIP_MODULE_SUPPORT, m_supportModules);

        void Fill(ESHIP_MODULE_CATEGORY category, ModuleInfo?[] cards)
        {
            // The number of cards sets the loop, not the number of modules: two weapon cards ask
            // for slots 0 and 1, and further slots are not shown.
            for (var slot = 0u; slot < cards.Length; slot++)
                UpdateModule(category, slot, cards[slot], Reference?.GetModule(category, slot));
        }
    }

    /// <summary>False when the card has no place for the slot.</summary>
    protected virtual bool UpdateModule(ESHIP_MODULE_CATEGORY category, uint slot, ModuleInfo? moduleInfo, ShipModule? moduleReference)
    {
        // UpdateModuleInfo is public and can run before a model is set, so Reference is checked
        // here as well.
        if (!moduleInfo.Alive() || Reference is null)
            return false;
        // moduleReference may be null here: a slot without a module is still passed on to its
        // card.
        moduleInfo.SetInfo(Reference, slot, moduleReference);
        return true;
    }

    /// <summary>
    /// Given only the model, OwnedChecker looks up the player's own ship itself.
    /// </summary>
    protected virtual void UpdateMarks(OwnedChecker marks, Data.Ship ship) => marks.SetBattleship(ship);

    /// <summary>
    /// Gives "-" when the buff, its list or the stat is missing, so a label does not keep the value
    /// of an earlier step.
    /// </summary>
    public static string BuffStat(Data.Buff? buff, Stats.Type type) => buff?.StatList?.Find(type) is { } stat ? Stats.Stats.MakeString(stat) : "-";

    public void OnSelected() => m_listPanel.OrNull()?.SetBattleship(Reference);

    /// <summary>
    /// The message reaches every listening card, so each compares the id and only those of that
    /// model redraw.
    /// </summary>
    private void UpdateInfo(string shipId)
    {
        if (Reference?.Id == shipId)
            UpdateInfo();
    }
}
