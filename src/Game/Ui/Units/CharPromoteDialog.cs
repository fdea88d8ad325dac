/*
 * Shows what a promotion would make of a unit, asks for the materials and the price, and sends the
 * request. SetSource looks up the promotion row and lists its materials, and must run before
 * OnStart, which draws both cards and the compared stats through UpdateInfo. OnExecute checks the
 * money and closes the dialog only when the server reports success.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Raises a unit to the next grade.</summary>
public sealed class CharPromoteDialog : ConsumeDialog
{
    private CharInstanceInfo? m_sourceInfo, m_resultInfo;
    private Cost? m_costInfo;
    private Button? m_executeButton;
    private ComparedStatList? m_comparedStatList;
    private AudioClip? m_reproducingSfxClip, m_reproducingSuccessSfxClip;
    private Instance.Character? m_source;
    private Promotion? m_reproducingInfo;

    public void SetSource(Instance.Character unit)
    {
        m_source = unit;
        // The promotion is found through the reference, so that has to be refreshed first.
        unit.UpdateReference();
        ClearMaterials();
        m_reproducingInfo = PromotionTable.Instance.Find(unit.Reference?.PromotionRef);
        foreach (var material in m_reproducingInfo?.MaterialList ?? [])
            AddMaterial(material.id, material.count);
    }

    public void UpdateInfo()
    {
        if (m_source is not { } unit || m_reproducingInfo is not { } row)
            return;
        var after = CharacterTable.Instance.Find(row.Result);
        m_sourceInfo.OrNull()?.SetCharacter(unit);
        if (m_resultInfo.Alive())
        {
            // The result card starts as the present unit, then upgrade and grade are overwritten.
            // The order matters, since SetCharacter draws both from the unit.
            m_resultInfo.SetCharacter(unit);
            m_resultInfo.SetUpgrade(0);
            m_resultInfo.SetGrade((uint)(after?.Grade ?? 0));
        }
        m_costInfo.OrNull()?.SetCost(row.Cost, row.Currency);
        // Only the materials decide whether the button works; the price is checked on the click,
        // where the player can be led to the store.
        var isEnough = UpdateMaterialList();
        if (m_executeButton.Alive())
            m_executeButton.Enabled = isEnough;
        if (!m_comparedStatList.Alive())
            return;
        m_comparedStatList.SetLevel(unit.Level);
        m_comparedStatList.SetStatList(unit.FinalStatList);
        // The same unit is calculated with the next grade's row, so the difference shown comes
        // from the promotion alone. Without such a row there is nothing to compare.
        m_comparedStatList.SetCompareStatList(after is null ? null : unit.BuildStatsWithOtherReference(after).StatList, null);
    }

    public void OnExecute()
    {
        if (m_source is not { } unit || m_reproducingInfo is not { } row)
            return;
        // Comparing with true makes a missing local player count as unable to pay.
        if (PlayerManager.LocalPlayer?.HaveAsset(row.Currency, row.Cost) != true)
        {
            DialogManager.OptionalMessage("NOT_ENOUGH_" + row.Currency, () => OpenStore(row.Currency));
            return;
        }
        Audio.Manager.Instance?.PlayUISfx(m_reproducingSfxClip);
        HttpNetworkManager.Instance?.ReqUnitPromote(unit, answer =>
        {
            // The dialog may be gone by the time the answer comes, and a refusal leaves it open.
            if (!answer.isSuccess || !this.Alive())
                return;
            Close();
            Audio.Manager.Instance?.PlayUISfx(m_reproducingSuccessSfxClip);
            DialogManager.Notice("UNIT_PROMOTED", null, unit.Name, unit.Reference?.Grade);
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateInfo();
    }
}
