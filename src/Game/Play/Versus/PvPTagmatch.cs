using OVMod.Instance;

namespace OVMod.Scene;

/// <summary>An arena battle of two teams, with one unit of each fighting at a time.</summary>
public sealed class PvPTagmatch : PvP
{
    public override EPVP_TYPE GetPvPType() => EPVP_TYPE.TAGMATCH;

    protected override PvPRemotePlayer? GetOpponent() => PlayerManager.PvPTagOpponentPlayer;

    /// <summary>Lets the camera start at the unit that fights first.</summary>
    public override float OnPreparePhase(Field.Phase phase)
    {
        base.OnPreparePhase(phase);
        if (m_moveToEntryScene)
            ResetCamera();
        return 0;
    }

    public override void JimmyJibControl(Cam.Jimmyjib? jimmyJib, bool active)
    {
        if (!active)
            jimmyJib.OrNull()?.Inactivate();
        else if (jimmyJib.Alive())
        {
            jimmyJib.Set(m_mainCamera.OrNull(), null);
            jimmyJib.Activate();
        }
    }

    protected override void OnInvokeTechnique(Player player, OVMod.Instance.Character unit, Data.Technique technique) => m_environment.OrNull()?.SetAmbience();

    protected override void OnEndTechnique() => m_environment.OrNull()?.ResetAmbience();

    protected override void OnDestroy()
    {
        PlayerManager.ClearPvPTagInfo();
        base.OnDestroy();
    }
}
