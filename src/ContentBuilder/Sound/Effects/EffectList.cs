/*
 * Lists the sound effects as data: name, kind, loudness, number of takes and the function that
 * makes one. The helpers Interface and World set the kind and turn a Mono into the Stereo that an
 * effect needs, while the reward and level-up entries use the constructor and supply their sound
 * directly. EffectBuilder makes one build step for each entry of All and calls Make with the
 * numbers from 0 to Takes - 1. Filling the list computes no sound, as it only stores functions.
 */
using OVMod.Engine;

namespace OVMod.ContentBuilder.Sound.Effects;

/// <param name="Loudness">The loudness in LUFS; music has -22</param>
/// <param name="Takes">The number of variants; frequent sounds need several, because repetitions are annoying</param>
/// <param name="Far">The effect that is played instead from far away</param>
internal sealed record Effect(string Name, AudioKind Kind, double Loudness, int Takes, Func<int, Stereo> Make, bool Loops = false, string? Far = null);

/// <summary>Every sound effect of the game, with its volume relative to all others.</summary>
internal static class EffectList
{
    /// <summary>
    /// A name becomes the name of a step and of recordings, so it must be unique: rifle with 4
    /// takes gives rifle-1 to rifle-4, while cannon with one stays cannon. Far is a plain string
    /// and must match the name of another entry, such as those at the end. These compute their near
    /// sound again, so a change to the rifle also changes rifle-far. Takes must fit the function:
    /// BladeSounds.Swing has values for 3 and GreatSwing for 2.
    /// </summary>
    public static readonly IReadOnlyList<Effect> All =
    [
        Interface("ui-click", -34, 3, InterfaceSounds.Click),
        Interface("ui-back", -34, InterfaceSounds.Back),
        Interface("ui-open", -35, InterfaceSounds.Open),
        Interface("ui-close", -35, InterfaceSounds.Close),
        Interface("ui-confirm", -33, InterfaceSounds.Confirm),
        Interface("ui-refuse", -31, InterfaceSounds.Refuse),
        Interface("ui-toggle-on", -34, InterfaceSounds.ToggleOn),
        Interface("ui-toggle-off", -34, InterfaceSounds.ToggleOff),
        Interface("ui-count", -33, InterfaceSounds.Count),
        Interface("ui-notice", -31, InterfaceSounds.Notice),
        Interface("ui-type", -32, 4, InterfaceSounds.Type),
        new("ui-reward", AudioKind.Interface, -28, 1, _ => InterfaceSounds.Reward()),
        new("ui-level-up", AudioKind.Interface, -24, 1, _ => InterfaceSounds.LevelUp()),

        Interface("item-equip", -30, WorkshopSounds.ItemOn),
        Interface("item-unequip", -31, WorkshopSounds.ItemOff),
        Interface("unit-equip", -27, WorkshopSounds.UnitOn),
        Interface("unit-unequip", -28, WorkshopSounds.UnitOff),
        Interface("workshop-run", -28, WorkshopSounds.Work),
        Interface("workshop-done", -25, WorkshopSounds.WorkDone),
        Interface("workshop-scrap", -26, WorkshopSounds.Scrap),
        Interface("workshop-paint", -29, WorkshopSounds.Paint),
        Interface("workshop-reroll", -30, WorkshopSounds.Reroll),

        World("rifle", -22, 4, GunSounds.Rifle) with { Far = "rifle-far" },
        World("pistol", -23, 3, GunSounds.Pistol) with { Far = "rifle-far" },
        World("cannon", -17, GunSounds.Cannon) with { Far = "cannon-far" },
        World("beam", -20, GunSounds.Beam),
        World("bullet-hit", -24, 3, GunSounds.BulletHit),
        World("missile-launch", -17, FireSounds.MissileLaunch),
        World("missile-flight", -27, FireSounds.MissileFlight) with { Loops = true },
        World("blade-swing", -25, 3, BladeSounds.Swing),
        World("blade-hit", -19, 3, BladeSounds.BladeHit),
        World("great-swing", -23, 2, BladeSounds.GreatSwing),
        World("great-hit", -17, 2, BladeSounds.GreatHit),
        World("shield-hit", -22, 3, BladeSounds.ShieldHit),
        World("explosion-small", -18, 3, FireSounds.SmallExplosion) with { Far = "explosion-far" },
        World("explosion-big", -14, FireSounds.BigExplosion) with { Far = "explosion-far" },

        World("step", -25, 4, MachineSounds.Step),
        World("dash", -22, MachineSounds.Dash),
        World("reload", -27, MachineSounds.Reload),
        World("lock", -27, MachineSounds.Lock),
        World("alarm", -28, MachineSounds.Alarm),
        World("catapult", -17, MachineSounds.Catapult),
        World("gate", -22, MachineSounds.Gate),
        World("charge", -21, MachineSounds.Charge),
        World("boon", -26, MachineSounds.Boon),
        World("bane", -25, MachineSounds.Bane),

        World("ship-cannon", -14, ShipSounds.Cannon) with { Far = "cannon-far" },
        World("ship-beam", -16, ShipSounds.Beam),
        World("ship-hit", -17, 2, ShipSounds.HullHit) with { Far = "explosion-far" },
        World("ship-module", -22, ShipSounds.Module),
        World("ship-deploy", -22, ShipSounds.Deploy),
        World("warp", -18, ShipSounds.Warp),

        World("rifle-far", -30, () => GunSounds.Far(GunSounds.Rifle(0))),
        World("cannon-far", -26, () => GunSounds.Far(GunSounds.Cannon())),
        World("explosion-far", -26, () => GunSounds.Far(FireSounds.SmallExplosion(1))),
    ];

    /// <summary>
    /// The take number goes on to make unchanged. Loops and Far keep their defaults, which an entry
    /// can replace using a with expression.
    /// </summary>
    private static Effect Interface(string name, double loudness, int takes, Func<int, Mono> make) =>
        new(name, AudioKind.Interface, loudness, takes, take => new Stereo(make(take)));

    /// <summary>
    /// For a sound without variants: Takes is 1, and the take number, which is then 0, is ignored.
    /// </summary>
    private static Effect Interface(string name, double loudness, Func<Mono> make) => Interface(name, loudness, 1, _ => make());

    /// <summary>
    /// Differs from Interface only in the kind, which EffectBuilder passes on to the description of
    /// the recordings.
    /// </summary>
    private static Effect World(string name, double loudness, int takes, Func<int, Mono> make) =>
        new(name, AudioKind.Effect, loudness, takes, take => new Stereo(make(take)));

    private static Effect World(string name, double loudness, Func<Mono> make) => World(name, loudness, 1, _ => make());
}
