/*
 * Shows a unit beside the row that its promotion leads to, and sends the promotion to the server.
 * UpdateInfo finds that row through the recipe, and the stat methods then build on it. A catalogue
 * row from SetSource leaves m_sourceAsset null, so cards are filled but nothing is compared. A
 * status message renews the dialog, and a successful promotion opens the show dialog.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Raises a unit to the next grade.</summary>
public sealed class CharPromoteDialog : ReproduceDialog<Instance.Character, Promotion>
{
    private CharInstanceInfo? m_sourceInfo;
    private CharInfo? m_resultInfo;

    /// <summary>What becomes of the unit's set.</summary>
    private Label? m_setNoteLabel;

    private Character? m_refCharacter, m_afterCharacter;

    /// <summary>Shows what the promotion of a catalogue unit costs. The execute button stays off, as there is no owned unit to promote.</summary>
    public void SetSource(Character row)
    {
        (m_sourceAsset, m_refCharacter) = (null, row);
        UpdateReproducingInfo(PromotionTable.Instance.Find(row.PromotionRef));
    }

    public override void UpdateInfo()
    {
        // Set before the base update, because GetReproducedStatList and SetStatsInfo read it.
        m_afterCharacter = CharacterTable.Instance.Find(Recipe?.Result);
        m_sourceInfo.OrNull()?.SetCharacter(m_sourceAsset);
        m_resultInfo.OrNull()?.SetCharacter(m_afterCharacter);
        m_setNoteLabel.PrintSetNote(m_sourceAsset, m_afterCharacter is null ? null : new() { Row = m_afterCharacter }, "PROMOTION_BREAKS_SET", "PROMOTION_COMPLETES_SET");
        base.UpdateInfo();
        if (m_sourceAsset is not null)
            return;
        // The card was given null above, so the catalogue row fills it now. The button is switched
        // off after the base update, so that this has the last word.
        m_sourceInfo.OrNull()?.SetCharacter(m_refCharacter);
        m_executeButton.Allow(false);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_CHARACTER_STATUS, Renew);
    }

    protected override Promotion? FindReproducingInfo(Instance.Character unit) => PromotionTable.Instance.Find(unit.Reference?.PromotionRef);

    protected override Stats.Collection? GetReproducedStatList() =>
        m_afterCharacter is { } after ? m_sourceAsset?.BuildStatsWithOtherReference(after).StatList : null;

    protected override void SetStatsInfo(Stats.Collection? before, Stats.Collection? after)
    {
        // Compares from the unit and the new row; the two collections passed in are not used.
        if (m_sourceAsset is { } unit)
            m_statList.OrNull()?.Compare(unit, new() { Row = m_afterCharacter });
    }

    protected override void ExecuteReproduce()
    {
        base.ExecuteReproduce();
        ServerCall.Send<IRecv>((http, answer) => http.ReqUnitPromote(m_sourceAsset!, answer), OnReproduceCompleted, OnReproduceFailed);
    }

    protected override void OnReproduceCompleted(IRecv response)
    {
        base.OnReproduceCompleted(response);
        CharShowDialog.Present(m_sourceAsset!.Id, "UNIT_SHOW_PROMOTED");
    }
}
