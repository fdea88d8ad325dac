/*
 * Plans, prices and checks upgrades, and leaves the requests to subclasses. SetSource leads to
 * SetUpgradeTarget, which sums the rows up to the target, and on to UpdateInfo, which prints them
 * and works out how far the player's means reach. OnExecute and OnExecuteMax test those sums again
 * and call the subclass. OnReproduceCompleted then plays the progress bar, after which the next
 * step is loaded or the dialog goes back. While the bar runs, m_isProgressing blocks both execute
 * methods and the back key.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Raises the step of one owned thing, by one or as far as the player can pay.</summary>
public abstract partial class UpgradeDialog<TAsset> : ConsumeDialog where TAsset : Refered
{
    private const float WorkSeconds = 1;

    private Cost? m_costInfo;
    private Label? m_curStepLabel, m_nextStepLabel, m_maxStepLabel, m_toMaxLabel;
    private ComparedStatList? m_comparedStatList;
    private Node? m_functionGroup, m_progressGroup;
    private ProgressBar? m_progressBar;
    private AudioClip? m_reproducingSfxClip, m_reproducingSuccessSfxClip;
    private bool m_isProgressing;

    /// <summary>
    /// Materials and price of all steps up to m_upgradeMaxStep. CalculateAvailableUpgradeStep
    /// rebuilds them at each UpdateInfo, apart from the sums for the chosen target.
    /// </summary>
    private readonly List<MaterialInfo> m_materialListToMax = [];
    private long m_upgradeCost, m_upgradeCostToMax;
    protected EPOINT_TYPE m_currency = EPOINT_TYPE.GAME_POINTS;
    /// <summary>
    /// m_upgradeStep is the last row paid, so the upgrade ends one above it; m_upgradeMaxStep is
    /// itself the step reached.
    /// </summary>
    protected uint m_upgradeStep, m_upgradeMaxStep;
    protected Upgrade? m_upgradeInfo;
    protected Stats.Collection? m_upgradeStatList;

    protected TAsset? m_source;

    public virtual void SetSource(TAsset? asset)
    {
        m_source = asset;
        asset?.UpdateReference();
        SetUpgradeTarget(asset?.Upgrade ?? 0);
    }

    /// <summary>The row of a step leads to the next one; all from the present step on are summed.</summary>
    public void SetUpgradeTarget(uint step)
    {
        // Cleared before the source is tested, so that a null source leaves no materials or cost
        // of the previous one behind.
        ClearMaterials();
        (m_upgradeStep, m_upgradeCost) = (step, 0);
        if (m_source is null)
            return;
        // The target's own row counts too: from +3 with step 5, rows 3, 4 and 5 are summed and the
        // thing ends at +6.
        for (var at = m_source.Upgrade; at <= step; at++)
        {
            if (GetUpgradeInfo(m_source, at) is not { } row)
                continue;
            m_currency = row.Currency;
            m_upgradeCost += row.Cost;
            foreach (var material in row.MaterialList)
                AddMaterial(material.id, material.count);
        }
        // Null when the target step has no row; then OnExecute refuses and no stats are previewed.
        m_upgradeInfo = GetUpgradeInfo(m_source, step);
        UpdateInfo();
    }

    public virtual void UpdateInfo()
    {
        if (m_source is null)
            return;
        m_upgradeStatList = m_upgradeInfo is { } row ? GetUpgradeStats(row.Result) : null;
        m_curStepLabel.Print(Utils.Format("+{0}", m_source.Upgrade));
        m_nextStepLabel.Print(Utils.Format("+{0}", m_upgradeStep + 1));
        m_maxStepLabel.Print(Utils.Format("+{0}", m_source.MaxUpgradeStep));
        m_costInfo.OrNull()?.SetCost(m_upgradeCost, m_currency);
        SetStatsInfo(m_source.FinalStatList, GetReproducedStatList());
        UpdateMaterialList();
        m_upgradeMaxStep = CalculateAvailableUpgradeStep();
        if (!m_toMaxLabel.Alive())
            return;
        m_toMaxLabel.Text = Utils.SafeFormat(TextTable.Localization("UPGRADE_MAX_COMMENT"), m_upgradeMaxStep);
        // Shown only if the player can get further than the chosen target. With step 3 the target
        // is +4, so the label appears from a reachable +5 on.
        m_toMaxLabel.Node.SetActive(m_upgradeStep + 1 < m_upgradeMaxStep);
    }

    public void OnExecute()
    {
        if (m_isProgressing)
            return;
        // Payment is tested at the click and not taken from the last refresh, since the player's
        // means may have changed in between.
        if (m_upgradeInfo is not null && CanPay(m_upgradeCost, m_materialList))
            ExecuteUpgrade();
        else
            DialogManager.Message("NOT_ENOUGH_MATERIALS_TO_UPGRADE");
    }

    public void OnExecuteMax()
    {
        if (m_isProgressing)
            return;
        if (m_source is { } source && source.Upgrade < m_upgradeMaxStep && CanPay(m_upgradeCostToMax, m_materialListToMax))
            ExecuteMaxUpgrade();
        else
            DialogManager.Message("NOT_ENOUGH_MATERIALS_TO_UPGRADE");
    }

    /// <summary>Nothing leads away while the work goes on.</summary>
    public override bool TryBackKey() => !m_isProgressing && base.TryBackKey();

    protected abstract void ExecuteUpgrade();

    /// <summary>Asks once more before all of it is spent.</summary>
    protected virtual void ExecuteMaxUpgrade() { }

    protected void AskForMax(string captionId, string questionId, Action yes)
    {
        if (DialogManager.Open<ConsumeInfoDialog>("MAX_UPGRADE_ITEM_DIALOG") is not { } question)
            return;
        question.SetMessage(TextTable.Localization(captionId), TextTable.Localization(questionId),
            Utils.SafeFormat(TextTable.Localization("UPGRADE_MAX_COMMENT"), m_upgradeMaxStep));
        question.SetCost(m_currency, m_upgradeCostToMax, m_materialListToMax);
        question.SetConsumeCallback(yes);
    }

    protected virtual Upgrade? GetUpgradeInfo(TAsset asset, uint step) => UpgradeTable.Instance.Find(asset, step);

    protected abstract Stats.Collection? GetUpgradeStats(string refId);

    /// <summary>
    /// Preview of the stats after the upgrade: default and additional stats plus those of the
    /// target row, which take the place of the present upgrade's. Null without a row.
    /// </summary>
    protected virtual Stats.Collection? GetReproducedStatList()
    {
        if (m_source is null || m_upgradeStatList is null)
            return null;
        var list = new Stats.Collection(m_source.DefaultStatList);
        list.Add(m_source.AdditionalStatList);
        list.Add(m_upgradeStatList);
        return list;
    }

    /// <summary>
    /// Units are compared at their own level, everything else at level 1.
    /// </summary>
    protected virtual void SetStatsInfo(Stats.Collection? before, Stats.Collection? after) =>
        m_comparedStatList.OrNull()?.Compare(before, after, (m_source as Instance.Character)?.Level ?? 1);

    protected void OnReproduceCompleted()
    {
        // The answer may come after the dialog was closed or destroyed; starting the bar or
        // loading a step would then act on a dead screen.
        if (!this.Alive() || !IsOpen)
            return;
        if (m_progressGroup.Alive())
            Run(SuccessRoutine());
        else
            TryNextStep();
    }

    protected virtual void OnReproduceFailed(int error) { }

    protected virtual void ShowResultMessage() => TryNextStep();

    /// <summary>
    /// SetSource rereads the asset's step and plans one step from there; at the maximum there is
    /// nothing left to plan, so the dialog goes back.
    /// </summary>
    protected void TryNextStep()
    {
        if (m_source is { } source && source.Upgrade < source.MaxUpgradeStep)
            SetSource(source);
        else
            OnBack();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_progressGroup.OrNull()?.SetActive(false);
    }

    /// <summary>
    /// Spreads the bar over WorkSeconds by yielding once a frame. The function group is hidden
    /// meanwhile and comes back before the result is told.
    /// </summary>
    private IEnumerator<Wait> SuccessRoutine()
    {
        m_isProgressing = true;
        m_functionGroup.OrNull()?.SetActive(false);
        m_progressGroup!.SetActive(true);
        Audio.Manager.Instance?.PlayUISfx(m_reproducingSfxClip);
        for (float done = 0; done < WorkSeconds; done += GameTime.Delta)
        {
            if (m_progressBar.Alive())
                m_progressBar.Value = done / WorkSeconds;
            yield return Wait.Frame;
        }
        Audio.Manager.Instance?.PlayUISfx(m_reproducingSuccessSfxClip);
        m_progressGroup.SetActive(false);
        m_functionGroup.OrNull()?.SetActive(true);
        // Cleared before ShowResultMessage, so that the step loaded there can be executed at once.
        m_isProgressing = false;
        ShowResultMessage();
    }

    /// <summary>The step that the player can pay for now, with what all of it costs.</summary>
    private uint CalculateAvailableUpgradeStep()
    {
        m_upgradeCostToMax = 0;
        m_materialListToMax.Clear();
        var source = m_source!;
        var reached = source.Upgrade;
        // Adds a row first and tests the sum afterwards. With 250 coins at +2 and rows of 100, 120
        // and 150, the sums are 100, 220 and 370; the third is taken back, which leaves 220 and a
        // reached step of 4.
        for (; reached < source.MaxUpgradeStep && GetUpgradeInfo(source, reached) is { } row; reached++)
        {
            m_upgradeCostToMax += row.Cost;
            foreach (var material in row.MaterialList)
                AddMaterial(m_materialListToMax, material.id, material.count);
            if (CanPay(m_upgradeCostToMax, m_materialListToMax))
                continue;
            // The refused row is taken out again, because OnExecuteMax and AskForMax use these
            // totals as the exact price of the reached step.
            m_upgradeCostToMax -= row.Cost;
            foreach (var material in row.MaterialList)
                m_materialListToMax.Find(line => line.m_reference.Id == material.id)!.count -= material.count;
            // Materials that only the refused row needed are now at 0 and would otherwise be
            // listed in the question to the player.
            m_materialListToMax.RemoveAll(line => line.count == 0);
            break;
        }
        return reached;
    }

    /// <summary>
    /// The currency is read from m_currency and not passed in, so SetUpgradeTarget has to run
    /// before this. Without a local player the result is false.
    /// </summary>
    private bool CanPay(long cost, List<MaterialInfo> materials) =>
        PlayerManager.LocalPlayer?.HaveAsset(m_currency, cost) == true && IsEnoughMaterials(materials);
}
