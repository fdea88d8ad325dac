using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI.Ship;

/// <summary>What all battleship screens do alike.</summary>
internal static class Dock
{
    public static HttpNetworkManager? Http => HttpNetworkManager.Instance;

    /// <summary>The player's own ship of a model.</summary>
    public static Instance.Ship? Owned(Data.Ship? model) => PlayerManager.LocalPlayer?.FindShip(model?.Id);

    /// <summary>Goes on after a success, if the screen is still there; a refusal is told.</summary>
    public static ReceiveCallback Answer(Component screen, Action done) => answer =>
    {
        if (!answer.isSuccess)
            DialogManager.Notice("DOCK_REFUSED");
        else if (screen.Alive())
            done();
    };

    /// <summary>Asks whether crystals shall end a wait.</summary>
    public static void Hurry(string question, int cost, Action yes) =>
        DialogManager.ConsumeMessageIndirect(question, EPOINT_TYPE.CASH_POINTS, cost, () =>
        {
            if (PlayerManager.LocalPlayer?.HaveAsset(EPOINT_TYPE.CASH_POINTS, cost) == true)
                yes();
            else
                DialogManager.Message("NOT_ENOUGH_CASH_POINTS");
        });

    /// <summary>The flash and the sound of work that begins or ends.</summary>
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

/// <summary>Writes a time that runs down only when its second changes.</summary>
internal struct TimeLeft
{
    private int m_shown;

    /// <summary>True when something new stands there.</summary>
    public bool Show(Label? label, double seconds)
    {
        if (m_shown == (int)seconds + 1)
            return false;
        m_shown = (int)seconds + 1;
        label.Print(TextTable.MakeTimeText(seconds));
        return true;
    }
}
