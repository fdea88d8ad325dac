/*
 * Saves one picture per stage that the base class has found, drawn in a hidden window after the
 * game has started.
 */
using OVMod.Data;
using OVMod.Tools.Arena;

namespace OVMod.Window.Commands;

/// <summary>--stage --pictures FOLDER: takes a picture of each stage.</summary>
internal sealed class ShootStagesCommand : StageCommand
{
    public override bool IsAskedFor(Options options) => options is { Stage: not null, Pictures: not null, Headless: false };

    protected override int Run(Session session, List<Stage> stages)
    {
        using var desktop = session.OpenWindow(hidden: true);
        // TrueForAll stops at the first picture that fails, so later stages are not drawn and the
        // exit code is 1.
        return stages.TrueForAll(stage => desktop.Shoot(Path.Combine(session.Options.Pictures!, StageTrial.Portray(stage) + ".jpg"))) ? 0 : 1;
    }
}
