/*
 * Small independent components that fit a node, widget, picture or touch box to the screen or to a
 * neighbour, or switch things on and off to match. Some do their work once, in OnCreate or
 * OnStart. Others work in OnUpdate or OnLateUpdate and, where they have m_runOnlyOnce, clear their
 * own Enabled at the end of the first pass. They share no state with each other.
 */
using OVMod.Engine.Ui;

namespace OVMod
{
    /// <summary>As high as the screen, in the picture's own shape.</summary>
    public sealed class OVUIStretch : Component
    {
        protected override void OnStart()
        {
            if (Get<Sprite>() is not { Height: > 0 } sprite)
                return;
            // Both sides grow by the same factor: with UnitsHigh at 800, a sprite of 200 by 100
            // grows eightfold to 1600 by 800. The cast below drops any fraction of the width.
            var width = sprite.Width * (UiRoot.UnitsHigh / sprite.Height);
            sprite.Size = new Vector2((int)width, UiRoot.UnitsHigh);
        }
    }

    /// <summary>Stands at the left or right edge of the panel below it.</summary>
    public sealed class OVUIPanelAnchor : Component
    {
        private bool m_isLeft = true, m_runOnlyOnce = true;
        private UiPanel? m_panel;

        protected override void OnStart() => m_panel = Node.GetBelow<UiPanel>(true);

        protected override void OnUpdate()
        {
            m_panel ??= Node.GetBelow<UiPanel>(true);
            // The node moves by half the panel's width: for a panel 600 wide, X becomes 300 on the
            // left and -300 on the right.
            if (m_panel.Alive())
                Node.Position = new Vector3(m_panel.Width * (m_isLeft ? 0.5f : -0.5f), 0, 0);
            // Without a living panel the component switches off as well, so the search is repeated
            // only after something enables it again.
            Enabled = m_panel.Alive() && !m_runOnlyOnce;
        }
    }

    /// <summary>Turns on the screen as something else turns on the ground.</summary>
    public sealed class OVUIPanelRotator : Component
    {
        private Node? m_rotateSource;
        private float m_rotationSpeed = 1;

        public void SetRotateSource(Node? source) => m_rotateSource = source;

        protected override void OnUpdate()
        {
            if (!m_rotateSource.Alive())
                return;
            // Only the source's turn about Y counts, and it becomes a turn about Z: a Y of 90
            // gives a Z of 90.
            var goal = Angles.FromEuler(0, 0, Angles.ToEuler(m_rotateSource.WorldRotation).Y);
            // Each frame closes a share of the remaining gap, 2 percent at a delta of 0.02 and
            // speed 1. The cap at 1 keeps a long frame from overshooting the goal.
            Node.Rotation = Quaternion.Normalize(Quaternion.Lerp(Node.Rotation, goal, Math.Min(1, GameTime.Delta * m_rotationSpeed)));
        }
    }

    /// <summary>Keeps a grid in the middle of the panel's window.</summary>
    public sealed class OVUIGridHelper : Component
    {
        private bool m_runOnlyOnce = true;

        protected override void OnLateUpdate()
        {
            // Only X follows the clip window; Y and Z keep their values.
            if (Node.Parent?.Get<UiPanel>() is { } panel)
                Node.Position = Node.Position with { X = panel.ClipBox.Center.X };
            Enabled = !m_runOnlyOnce;
        }
    }

    /// <summary>Shows the middle part of its picture that has the widget's shape.</summary>
    public sealed class OVUITextureHelper : Component
    {
        protected override void OnStart()
        {
            if (Get<Picture>() is not { Width: > 0, Height: > 0 } picture)
                return;
            var (width, height) = (picture.Width, picture.Height);
            // The four numbers are the offset and the size of the part, as shares of the whole
            // picture. The offset is half of what is cut away, which keeps the middle. The
            // picture's own proportions do not enter, so it must be square to appear undistorted.
            picture.Part = width < height ? new Vector4((1 - width / height) * 0.5f, 0, width / height, 1) : new Vector4(0, (1 - height / width) * 0.5f, 1, height / width);
        }
    }

    /// <summary>Objects that are there for one shape of the screen only.</summary>
    public sealed class OVActivatorByScreen : Component
    {
        public sealed class ScreenDependencyObject
        {
            public OVSystem.ScreenAspectRatioType m_screenAspectRatio = OVSystem.ScreenAspectRatioType._UNKNOWN;
            public Node? m_targetObject;
        }

        private ScreenDependencyObject[] m_screenDependencyObject = [];

        public Node? ActivatedObject { get; private set; }

        protected override void OnCreate()
        {
            // Everything goes off before anything goes on; in a single pass, a node listed for two
            // shapes could be switched off again by its later entry.
            foreach (var entry in m_screenDependencyObject)
                entry.m_targetObject.OrNull()?.SetActive(false);
            foreach (var entry in m_screenDependencyObject)
            {
                if (entry.m_screenAspectRatio != OVSystem.ScreenAspectRatio || !entry.m_targetObject.Alive())
                    continue;
                entry.m_targetObject.SetActive(true);
                // If several entries match, all their nodes are on and the last one is kept here;
                // if none matches it stays null.
                ActivatedObject = entry.m_targetObject;
            }
        }
    }

    /// <summary>Draws what is below it only while it is switched on itself.</summary>
    public sealed class OVVisibleHelper : Component
    {
        private Engine.Rendering.Drawable[] m_rendererArray = [];

        /// <summary>
        /// Collected once, so drawables added below the node later are not switched.
        /// </summary>
        protected override void OnCreate() => m_rendererArray = [.. Node.GetAllBelow<Engine.Rendering.Drawable>()];

        protected override void OnEnable() => Show(true);

        protected override void OnDisable() => Show(false);

        private void Show(bool on)
        {
            foreach (var renderer in m_rendererArray)
                if (renderer.Alive())
                    renderer.Enabled = on;
        }
    }

    /// <summary>Switches a toggle on half a second after its screen has come.</summary>
    public sealed class OVUIToggleGroupHelper : Component
    {
        private const float Seconds = 0.5f;

        private Toggle? m_defaultToggle;
        private bool m_delayedSelection = true;

        protected override void OnCreate()
        {
            // Off first, so that Initialize later makes a real change of value.
            if (m_delayedSelection && m_defaultToggle.Alive())
                m_defaultToggle.Value = false;
        }

        protected override void OnStart()
        {
            if (m_delayedSelection)
                Delay(Seconds, Initialize);
        }

        private void Initialize()
        {
            if (m_defaultToggle.Alive())
                m_defaultToggle.Value = true;
        }
    }
}

namespace OVMod.UI
{
    /// <summary>Makes the touch box as large as a widget.</summary>
    public sealed class ColliderStretch : Component
    {
        private Widget? m_baseWidget;
        private bool m_adjustWidth = true, m_adjustHeight = true, m_adjustCenter, m_runOnlyOnce = true;
        private TouchBox? m_collider;

        protected override void OnCreate() => m_collider = Get<TouchBox>();

        protected override void OnLateUpdate()
        {
            if (m_baseWidget.Alive() && m_collider.Alive())
            {
                var (size, center) = (m_collider.BoxSize, m_collider.Center);
                // An axis that is not adjusted keeps the box's present size.
                size = new Vector2(m_adjustWidth ? m_baseWidget.Width : size.X, m_adjustHeight ? m_baseWidget.Height : size.Y);
                m_collider.BoxSize = size;
                if (m_adjustCenter)
                {
                    var at = m_baseWidget.Node.Position;
                    // Half the size to the right and down suits a widget whose position is its top
                    // left corner: 200 by 100 at (10, 20) gives the centre (110, -30).
                    m_collider.Center = new Vector2((m_adjustWidth ? size.X * 0.5f : center.X) + at.X, (m_adjustHeight ? size.Y * -0.5f : center.Y) + at.Y);
                }
            }
            Enabled = !m_runOnlyOnce;
        }
    }
}

namespace OVMod.UI.OVUI
{
    /// <summary>Colours widgets by the toggle on its object.</summary>
    public sealed class UIToggledColor : Component
    {
        private Widget[]? m_targetWidgets;
        private Color m_activeColor = Color.White, m_deactiveColor = new(0.5f, 0.5f, 0.5f);

        protected override void OnCreate() => Get<Toggle>()?.Change.Add(OnChange);

        private void OnChange()
        {
            // The state comes from the toggle that is reporting, so a call outside a toggle's
            // report changes nothing.
            if (!Enabled || Toggle.Current is not { } toggle)
                return;
            foreach (var widget in m_targetWidgets ?? [])
                widget.Color = toggle.Value ? m_activeColor : m_deactiveColor;
        }
    }
}
