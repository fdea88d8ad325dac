using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;
using OVMod.SubSystem.Tutorial;
using Side = OVMod.Data.TutorialGuideTable.Pivot;

namespace OVMod.UI.Tutorial;

/// <summary>
/// Points at what the player is to press. With a cover, the rest of the screen is dark and a click on the frame presses
/// the target. Without one, as in a battle, clicks reach the target itself.
/// </summary>
public sealed class GuideIndicator : Dialog
{
    /// <summary>Seconds to wait for a step's target to appear.</summary>
    private const float Patience = 4;

    private const float FrameMargin = 6, TextDistance = 40, FurtherAway = 70, ScreenMargin = 16, ZoomSeconds = 0.5f;

    /// <summary>The widest that a line of the text may be, and how wide it may be where there is little room.</summary>
    private const float WideText = 330, NarrowText = 210;

    private Widget? m_indicator, m_guideBox;
    private Button? m_indicatorButton;
    private Label? m_guideLabel;
    private Node? m_topIndicator, m_bottomIndicator, m_leftIndicator, m_rightIndicator;
    private AudioClip? m_activateSfxClip;

    /// <summary>The dark areas above, below, left and right of the frame.</summary>
    private Widget[] m_shades = [];
    private bool m_initialized;
    private float m_searched;
    private Box m_place;
    private Side m_side;

    /// <summary>Where the text stands beside the target: how far away, and from -1 to 1 which of their edges are in line.</summary>
    private float m_distance = TextDistance, m_slide;

    /// <summary>In a battle the text stands at the upper edge, away from the player's unit and its enemies: how far from the middle.</summary>
    private float? m_edgePlace;

    /// <summary>The screen's size for which the text's place was chosen.</summary>
    private Vector2 m_screen;
    private Key m_key;

    /// <summary>Presses the frame with the target's own key, besides Enter.</summary>
    private HotKey? m_ownKey;

    public TutorialGuideTable.Guide? Reference { get; private set; }
    public Node? IndicatorTarget { get; private set; }

    /// <summary>Whether a press of the target ends a step without a cover. A lesson waits for the effect instead.</summary>
    public bool EndsByPress { get; set; } = true;

    public void SetGuide(TutorialGuideTable.Guide step)
    {
        Reference = step;
        m_blocker.Reveal(step.EnableCover);
        Get<UiPanel>()!.TakesTouches = step.EnableCover;
    }

    public void OnConfirm()
    {
        if (!m_initialized || IsClosing)
            return;
        m_initialized = false;
        var target = IndicatorTarget.OrNull();
        // Closes before the press, so that the next step can open a new indicator.
        Close();
        if (Reference is { Action: GuideType.INDICATOR, EnableCover: true } && target is not null)
            GuideHelper.Press(target);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_indicatorButton?.Click.Set(OnConfirm);
        foreach (var part in (ReadOnlySpan<Node?>)[m_indicator?.Node, m_guideBox?.Node, m_topIndicator, m_bottomIndicator, m_leftIndicator, m_rightIndicator])
            part?.SetActive(false);
    }

    protected override void OnUpdate()
    {
        if (IsClosing || Reference is not { } step || !Pointer.MouseOn || DialogManager.Instance?.ModalDialog.Alive() == true)
            return;
        if (!m_initialized || !IndicatorTarget.Alive() || !IndicatorTarget.IsActive)
            Search(step);
        else if (EndsByPress && !step.EnableCover && (Keyboard.WentDown(m_key) || IsTouched()))
            OnConfirm();
    }

    protected override void OnLateUpdate()
    {
        if (m_initialized && IndicatorTarget.Alive())
            Follow(IndicatorTarget);
    }

    /// <summary>Looks for the step's target. Without one, skips a tip, or passes over a target that was to be pressed.</summary>
    private void Search(TutorialGuideTable.Guide step)
    {
        IndicatorTarget = GuideTargets.Find(step);
        if (IndicatorTarget is { } target)
        {
            SetUp(step, target);
        }
        else if ((m_searched += GameTime.RealDelta) > Patience)
        {
            Logger.Error("Invalid tutorial guide name: " + step.IndicatorTarget);
            if (step.Param2.Length > 0 || step is { Action: GuideType.INDICATOR, EnableCover: true })
                TutorialManager.Instance?.PassOver();
            Close();
        }
    }

    private void SetUp(TutorialGuideTable.Guide step, Node target)
    {
        var isFlipped = TutorialManager.Instance?.FlipHorGuideAnchor == true && target.GetAbove<OVMod.UI.HandedControls>() is not null;
        m_side = !isFlipped ? step.Anchor : step.Anchor switch { Side.Left => Side.Right, Side.Right => Side.Left, var side => side };
        m_key = target.GetBelow<HotKey>()?.Key ?? Key.None;
        m_indicatorButton!.Costs = target.GetBelow<Button>() is { Costs: true };
        m_indicator!.Node.SetActive(true);
        m_indicator.Node.Scale = new Vector3(3, 3, 1);
        OVTransform.ScaleTo(m_indicator.Node, Vector3.One, ZoomSeconds, "easeOutCubic");
        if (step.Text.Length > 0 && m_guideLabel.Alive())
        {
            m_guideLabel.Text = TextTable.Localization(step.Text);
            m_guideBox!.Node.SetActive(true);
            m_guideBox.PlaceNow();
            ChoosePlace(target);
            Arrow?.SetActive(true);
        }
        m_initialized = true;
        if (step.EnableCover && m_key is not Key.None and not Key.Enter && m_ownKey is null)
            m_indicator.Node.Add(m_ownKey = new HotKey { Key = m_key });
        Follow(target);
        if (m_activateSfxClip is not null)
            Audio.Manager.Instance?.PlayUISfx(m_activateSfxClip);
    }

    private Node? Arrow => m_side switch
    {
        Side.Top => m_topIndicator,
        Side.Bottom => m_bottomIndicator,
        Side.Left => m_leftIndicator,
        Side.Right => m_rightIndicator,
        _ => null,
    };

    private bool IsTouched()
    {
        foreach (var touch in Pointer.Touches)
            if (touch.Phase == TouchPhase.Began && m_place.Contains(UiRoot.ToUnits(touch.Position)))
                return true;
        return false;
    }

    private void Follow(Node target)
    {
        m_place = PlaceOf(target).Grown(FrameMargin);
        Put(m_indicator!, m_place);

        var half = ScreenHalf;
        if (half != m_screen)
        {
            Arrow?.SetActive(false); // the text may come to another side
            ChoosePlace(target);
            Arrow?.SetActive(m_guideBox!.Node.ActiveSelf);
        }
        m_guideBox!.Node.Position = new Vector3((m_edgePlace is { } x ? EdgePlace(x) : TextPlace(m_side, m_distance, m_slide)).Center, 0);
        if (Arrow is { } arrow)
        {
            // It stays with a text that stands beside an end of a long target.
            var way = WayTo(m_side);
            var shift = Across(way) * m_slide * Vector2.Min(m_guideBox.Size - m_place.Size, default) / 2;
            arrow.Position = new Vector3(m_place.Center + shift + way * (m_place.Size / 2 + new Vector2(TextDistance / 2 + 4 * MathF.Sin((float)GameTime.RealNow * 6))), 0);
        }

        if (m_shades is not [var above, var below, var left, var right])
            return;
        Put(above, new Box(-half.X, m_place.Top, half.X, half.Y));
        Put(below, new Box(-half.X, -half.Y, half.X, m_place.Bottom));
        Put(left, m_place with { Left = -half.X, Right = m_place.Left });
        Put(right, m_place with { Left = m_place.Right, Right = half.X });

        static void Put(Widget widget, Box box)
        {
            widget.Size = Vector2.Max(box.Size, default);
            widget.Node.Position = new Vector3(box.Center, 0);
        }
    }

    private static Vector2 ScreenHalf => new Vector2(UiRoot.UnitsWide, UiRoot.UnitsHigh) / 2;

    private static Vector2 WayTo(Side side) => side switch
    {
        Side.Top => Vector2.UnitY,
        Side.Bottom => -Vector2.UnitY,
        Side.Left => -Vector2.UnitX,
        Side.Right => Vector2.UnitX,
        _ => default,
    };

    private static Vector2 Across(Vector2 way) => new(Math.Abs(way.Y), Math.Abs(way.X));

    private Box TextPlace(Side side, float distance, float slide)
    {
        var (way, size) = (WayTo(side), m_guideBox!.Size);
        var room = Vector2.Max(ScreenHalf - size / 2 - new Vector2(ScreenMargin), default);
        var middle = m_place.Center + way * (m_place.Size / 2 + size / 2 + new Vector2(distance)) + Across(way) * slide * (size - m_place.Size) / 2;
        return Box.Around(Vector2.Clamp(middle, -room, room), size);
    }

    private void SetTextWidth(float width)
    {
        m_guideLabel.OrNull()?.MaxWidth = width;
        m_guideBox!.PlaceNow();
    }

    private Box EdgePlace(float x)
    {
        var size = m_guideBox!.Size;
        return Box.Around(new Vector2(x, ScreenHalf.Y - ScreenMargin - size.Y / 2), size);
    }

    /// <summary>
    /// Puts the text where it covers as little as possible of the other buttons and texts: beside the target, if it can on the
    /// step's own side, or in a battle at the upper edge.
    /// </summary>
    private void ChoosePlace(Node target)
    {
        m_screen = ScreenHalf;
        if (WayTo(m_side) == default)
            return;
        m_place = PlaceOf(target).Grown(FrameMargin);
        List<(Box Place, float Weight)> taken = [(m_place, 2)];
        if (target.GetAbove<Dialog>() is { } page)
            foreach (var widget in page.Node.GetAllBelow<Widget>())
                if (widget.Node.IsActive && (widget is Label { Text.Length: > 0 } || widget.Node.Get<Button>() is not null))
                    taken.Add((OwnPlaceOf(widget.Node), widget is Label ? 2 : Scene.Play.Instance.Alive() ? 1 : 0.3f));
        var (least, own) = (float.MaxValue, m_side);
        if (Scene.Play.Instance.Alive())
        {
            const float step = 8;
            var room = Math.Max(0, m_screen.X - m_guideBox!.Size.X / 2 - ScreenMargin);
            for (var x = -room; x <= room; x += step)
                if (Covered(EdgePlace(x).Grown(ScreenMargin)) + Math.Abs(x) is var cost && cost < least)
                    (least, m_edgePlace) = (cost, x);
            return;
        }
        var best = WideText;
        foreach (var width in (ReadOnlySpan<float>)[WideText, NarrowText])
        {
            SetTextWidth(width);
            foreach (var side in (ReadOnlySpan<Side>)[own, Side.Top, Side.Left, Side.Right, Side.Bottom])
                for (var further = 0; further < 4; further++)
                    foreach (var slide in (ReadOnlySpan<float>)[0, -1, 1, -0.5f, 0.5f])
                    {
                        const float otherSide = 1500, eachStep = 600, narrow = 1200;
                        var distance = TextDistance + further * FurtherAway;
                        var place = TextPlace(side, distance, slide);
                        var cost = further * eachStep + (slide != 0 ? eachStep / 2 : 0) + (side == own ? 0 : otherSide) + (width < WideText ? narrow : 0) + Covered(place);
                        if (cost < least)
                            (least, best, m_side, m_distance, m_slide) = (cost, width, side, distance, slide);
                    }
        }
        SetTextWidth(best);

        // A text counts more than the plate of a button, which may be a large card.
        float Covered(Box place) => taken.Sum(other => other.Weight * Math.Max(0, Math.Min(place.Right, other.Place.Right) - Math.Max(place.Left, other.Place.Left))
            * Math.Max(0, Math.Min(place.Top, other.Place.Top) - Math.Max(place.Bottom, other.Place.Bottom)));
    }

    /// <summary>
    /// The place on the screen of the target with its buttons, such as the name over a planet, in whole units. The target may
    /// be an object in the scene.
    /// </summary>
    private static Box PlaceOf(Node target)
    {
        var place = OwnPlaceOf(target);
        foreach (var button in target.GetAllBelow<Button>())
            place = place.And(OwnPlaceOf(button.Node));
        return place;
    }

    private static Box OwnPlaceOf(Node target)
    {
        var box = target.Get<TouchBox>()?.Box ?? target.Get<Widget>()?.Box ?? default;
        if (box.Width <= 0 && target.GetBelow<TouchBox>() is { } below)
            (target, box) = (below.Node, below.Box);
        var view = Picker.ViewOf(target);
        var place = Box.Nothing;
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(box.Left, box.Bottom), new(box.Right, box.Top)])
            if (view.ToPixel(Vector3.Transform(new Vector3(corner, 0), target.World), out var pixel))
                place = place.And(Vector2.Round(UiRoot.ToUnits(pixel)));
        return place.IsEmpty ? Box.Around(default, new Vector2(48)) : place;
    }
}
