/*
 * Plays the show of a cannon shot at a planet: barrel, beam, camera shake, flash and floating
 * damage numbers. Ready sets the target and turns the barrel, Fire starts the clip and the timed
 * Firing routine, and Stop puts the barrel back. The beam itself is switched by the clip's FIRE
 * and STOP events in OnAEGeneral, while Firing sets m_firing, which lets OnLateUpdate show the
 * numbers. Ready has to come before Fire, since without a living target neither beam nor numbers
 * appear.
 */
using OVMod.Engine.Rendering;
using OVMod.Fx;
using OVMod.UI;

namespace OVMod.Entity.Tile;

/// <summary>A realm's cannon: it turns to a planet, charges, and fires for a second.</summary>
public sealed class Cannon : Structure
{
    public const float HIT_INTERVAL = 0.1f;

    private const string ReadyClip = "cannon-ready", FireClip = "cannon-fire";
    private const float AimSeconds = 2, ChargeSeconds = 2.45f, BeamSeconds = 1;

    /// <summary>The radius of a planet model with its atmosphere, in the model's own units.</summary>
    private const float PlanetRadius = 33;

    /// <summary>
    /// Used here only for the numbers shown: 10000 a second at an interval of 0.1 gives 1000 for
    /// each hit.
    /// </summary>
    public float m_damagePerSeconds = 10000;

    private GeroBeam? m_beam;

    /// <summary>Carries the barrel, which points along its z axis.</summary>
    private Node? m_anchor;

    /// <summary>Burns where the beam strikes.</summary>
    private Node? m_impact;

    /// <summary>The camera position for the shot, relative to the aimed barrel.</summary>
    private Vector3 m_seat;

    /// <summary>How far the camera is shaken at an intensity of 1, in metres.</summary>
    private float m_shakeDistance = 1;
    private AudioClip? m_turnClip, m_chargeClip, m_fireClip;

    private Node? m_target;
    private Quaternion m_defRotation;
    private float m_hitInterval, m_cameraShakingDuration, m_cameraShakingIntensity;
    private bool m_firing;

    private static Node? Eye => Scene.Scene.CurInstance?.m_mainCamera.OrNull()?.Node;

    /// <summary>
    /// Aims afresh instead of reading the barrel's rotation, so the place is right even while the
    /// barrel is still turning.
    /// </summary>
    public Vector3 Seat(Node target) => Node.WorldPosition + Vector3.Transform(m_seat * Node.WorldScale, Aim(target));

    public void Ready(Node target)
    {
        m_target = target;
        m_beam?.SetTarget(target);
        if (m_anchor.Alive())
            Tween.RotateTo(m_anchor, Aim(target), AimSeconds, "easeInOutQuart", world: true);
        m_animator.OrNull()?.CrossFade(ReadyClip);
        Audio.Manager.Instance?.PlayUISfx(m_turnClip);
    }

    /// <summary>The clip fires the beam, by its events.</summary>
    public void Fire()
    {
        m_animator.OrNull()?.CrossFade(FireClip);
        Run(Firing());
    }

    public void Stop()
    {
        m_animator.OrNull()?.Stop();
        if (!m_anchor.Alive())
            return;
        // The tween must end first, or it would go on turning the barrel away from its rest
        // position.
        Tween.Stop(m_anchor);
        m_anchor.Rotation = m_defRotation;
    }

    public void StartShaking(float duration, float intensity) => (m_cameraShakingDuration, m_cameraShakingIntensity) = (duration, intensity);

    public override bool OnAEGeneral(string eventTag)
    {
        if (eventTag is not ("FIRE" or "STOP") || !m_target.Alive())
            return true;
        var isFire = eventTag == "FIRE";
        m_impact?.SetActive(isFire);
        // The point of the planet's surface that faces the cannon: at a scale of 2 it lies 66
        // units from the centre.
        m_impact?.WorldPosition = m_target.WorldPosition + Vector3.Normalize(Node.WorldPosition - m_target.WorldPosition) * (PlanetRadius * m_target.WorldScale.X);
        if (!isFire)
            m_beam?.Stop();
        else if (m_beam is not null)
        {
            // The beam may reach as far as the planet's centre, so it does not end short of the
            // surface.
            m_beam.m_maxLength = Vector3.Distance(m_beam.Node.WorldPosition, m_target.WorldPosition);
            m_beam.Fire();
        }
        return true;
    }

    protected override void OnStart() => m_defRotation = m_anchor?.Rotation ?? Quaternion.Identity;

    protected override void OnLateUpdate()
    {
        if (m_firing && (m_hitInterval -= GameTime.Delta) <= 0 && m_target.Alive())
        {
            // Adding the interval, instead of setting it, carries a late frame's overshoot into
            // the next hit. One frame shows one number at most.
            m_hitInterval += HIT_INTERVAL;
            var (radius, damage) = (PlanetRadius * m_target.WorldScale.X, (int)MathF.Round(m_damagePerSeconds * HIT_INTERVAL));
            if (FloatingDigitDriver.IsValidInstance)
                FloatingDigitDriver.Instance!.Activate(m_target.WorldPosition + GameRandom.InsideUnitSphere * radius + Vector3.UnitY * radius, damage, Color.White, 1);
        }
        if (m_cameraShakingIntensity <= 0)
            return;
        // The shake keeps its full strength until the duration has run out, then weakens by one
        // physics step a frame.
        if (m_cameraShakingDuration > 0)
            m_cameraShakingDuration -= GameTime.PhysicsStep;
        else
            m_cameraShakingIntensity = Math.Max(0, m_cameraShakingIntensity - GameTime.PhysicsStep);
        // The offset replaces the camera's local position, so the last frame, at intensity 0, puts
        // it back at zero.
        Eye?.Position = GameRandom.InsideUnitSphere * (m_cameraShakingIntensity * m_shakeDistance);
    }

    /// <summary>
    /// Undoes what a shot cut short would leave behind: a displaced camera, white as the fade
    /// colour, and m_firing still set.
    /// </summary>
    protected override void OnDisable()
    {
        if (m_cameraShakingIntensity > 0)
            Eye?.Position = Vector3.Zero;
        StartShaking(0, 0);
        if (m_firing)
            EndFlash();
        m_firing = false;
    }

    private Quaternion Aim(Node target) => Angles.Looking(target.WorldPosition - Node.WorldPosition, Vector3.UnitY);

    /// <summary>
    /// Charging lasts from 0 to 2.45 s, the damage numbers run until 3.45 s, and the ready clip
    /// returns at 4.45 s.
    /// </summary>
    private IEnumerator<Wait> Firing()
    {
        StartShaking(5, 0.5f);
        Audio.Manager.Instance?.PlayUISfx(m_chargeClip);
        yield return Wait.Seconds(ChargeSeconds);
        (m_firing, m_hitInterval) = (true, 0);
        Flash();
        // Replaces the weaker shake of 5 seconds, of which 2.45 have passed by now.
        StartShaking(2, 1);
        Audio.Manager.Instance?.PlayUISfx(m_fireClip);
        yield return Wait.Seconds(BeamSeconds);
        m_firing = false;
        yield return Wait.Seconds(BeamSeconds);
        m_animator.OrNull()?.CrossFade(ReadyClip);
    }

    /// <summary>Covers the screen with a white flash that fades out. Afterwards fades are black again.</summary>
    private static void Flash()
    {
        OVFadeController.SetFadeColor(Color.White);
        OVFadeController.FadeIn(BeamSeconds, EndFlash);
    }

    private static void EndFlash() => OVFadeController.SetFadeColor(Color.Black);
}
