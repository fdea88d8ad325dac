using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.Ship;

/// <summary>Helpers for all battleship screens.</summary>
internal static class Dock
{
    /// <summary>The player's own ship of a model.</summary>
    public static Instance.Ship? Owned(Data.Ship? model) => PlayerManager.LocalPlayer?.FindShip(model?.Id);

    /// <summary>Asks whether to pay crystals to end a waiting time at once.</summary>
    public static void Hurry(string question, int cost, Action yes) =>
        DialogManager.ConsumeMessageIndirect(question, EPOINT_TYPE.CASH_POINTS, cost, () =>
        {
            if (PlayerManager.LocalPlayer?.HaveAsset(EPOINT_TYPE.CASH_POINTS, cost) == true)
                yes();
            else
                DialogManager.Message("NOT_ENOUGH_CASH_POINTS");
        });

    /// <summary>Asks whether to pay crystals to finish the ship under construction, and then finishes it.</summary>
    public static void HurryBuild(Data.Ship model, Action done) =>
        Hurry(TextTable.Format("BATTLESHIP_IMM_BUILD_MESSAGE"), PlayerManager.LocalPlayer?.CalculateImmShipBuildCost() ?? 0, () => EndBuild(model, done));

    public static void EndBuild(Data.Ship model, Action done) => ServerCall.Send((http, answer) => http.ReqShipBuildEnd(model.Id, answer), () =>
    {
        Flash(0.5f);
        done();
    });

    /// <summary>Plays the flash and the sound for work that begins or ends.</summary>
    public static void Flash(float seconds)
    {
        OVFadeController.FadeIn(seconds);
        if (AssetManager.Load<AudioClip>("program/sounds", "workshop-done") is { } clip)
            Audio.Manager.Instance?.PlayUISfx(clip);
    }

    public static void Tint(Widget? widget, Color color)
    {
        if (widget.Alive())
            widget.Color = color.WithAlpha(widget.Color.A);
    }

    public static Color GradeColor(int grade) => ColorTable.Get("BATTLESHIP_G" + grade);
}

/// <summary>Prints a remaining time whenever its second has changed.</summary>
internal struct TimeLeft
{
    private int m_shown;

    /// <summary>Returns true when the label has got a new text.</summary>
    public bool Show(Label? label, double seconds)
    {
        if (m_shown == (int)seconds + 1)
            return false;
        m_shown = (int)seconds + 1;
        label.Print(TextTable.MakeTimeText(seconds));
        return true;
    }
}
