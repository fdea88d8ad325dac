using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Covers the screen with a word about what is being waited for. There is at most one.</summary>
public partial class WaitingDialog : Dialog
{
    private static WaitingDialog? s_instance;

    private Label? m_text;

    public static WaitingDialog? Instance => s_instance.OrNull();

    public void Show(string message) => ShowIndirect(TextTable.Localization(message));

    public void ShowIndirect(string message)
    {
        if (m_text.Alive())
            m_text.Text = message;
        if (!IsOpen)
            Open();
    }

    public override void Close()
    {
        Forget();
        base.Close();
    }

    protected override void OnCreate()
    {
        s_instance = this;
        base.OnCreate();
    }

    protected override void OnDestroy()
    {
        Forget();
        base.OnDestroy();
    }

    private void Forget()
    {
        if (ReferenceEquals(s_instance, this))
            s_instance = null;
    }
}

/// <summary>Shows that a request is under way, and keeps all hands off the screen until it goes. There is at most one.</summary>
public partial class ProgressDialog : Dialog
{
    private static ProgressDialog? s_instance;

    private Label? m_Text;

    public static ProgressDialog? Instance => s_instance.OrNull();
    public static bool IsVisible => s_instance.Alive();

    public void SetText(string str)
    {
        if (m_Text.Alive())
            m_Text.Text = str;
    }

    /// <summary>A short request need not flash.</summary>
    public void StartDelay(float startDelay)
    {
        if (Get<Tweener>() is { } tweener)
            tweener.StartDelay = startDelay;
    }

    public override void Close()
    {
        Release();
        base.Close();
    }

    protected override void OnCreate()
    {
        OVUISystem.EnableInput = false;
        s_instance = this;
        base.OnCreate();
    }

    /// <summary>A scene that ends takes its cover along; the next one must not be born untouchable.</summary>
    protected override void OnDestroy()
    {
        Release();
        base.OnDestroy();
    }

    private void Release()
    {
        if (!ReferenceEquals(s_instance, this))
            return;
        s_instance = null;
        OVUISystem.EnableInput = true;
    }
}

/// <summary>Shows another bar's value.</summary>
public sealed class ProgressClone : Component
{
    private Sprite? m_srcSprite, m_thisSptire;
    private ProgressBar? m_srcSlider, m_thisSlider;

    protected override void OnCreate()
    {
        m_thisSptire = Get<Sprite>();
        m_thisSlider = Get<ProgressBar>();
    }

    protected override void OnLateUpdate()
    {
        if (!m_srcSlider.Alive() && !m_srcSprite.Alive())
            return;
        var value = m_srcSlider.Alive() ? m_srcSlider.Value : m_srcSprite!.Amount;
        if (m_thisSptire.Alive())
            m_thisSptire.Amount = value;
        if (m_thisSlider.Alive())
            m_thisSlider.Value = value;
    }
}

/// <summary>Lets something take its time; then the screen fades in and the callback runs.</summary>
public partial class DelayDialog : Dialog
{
    private const float FadeSeconds = 0.5f;

    private ProgressBar? m_timeSlider;
    private float m_duration, m_curValue;
    private bool m_isIncreasType = true;

    public void Set(float duration, Action? callback, bool isIncreasType)
    {
        m_duration = m_curValue = duration;
        m_isIncreasType = isIncreasType;
        AddCloseCallback(callback);
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (m_curValue <= 0)
            return;
        m_curValue -= GameTime.Delta;
        if (m_curValue <= 0)
        {
            m_curValue = 0;
            OVFadeController.FadeIn(FadeSeconds);
            Close();
        }
        if (m_timeSlider.Alive())
            m_timeSlider.Value = m_isIncreasType ? 1 - m_curValue / m_duration : m_curValue / m_duration;
    }
}

/// <summary>A caption and a text that is typed out.</summary>
public partial class DescriptionDialog : Dialog
{
    private Label? m_captionLabel;
    private OVUILabelTypingHelper? m_typingHelper;
    private string m_catpionText = "", m_descriptionText = "";

    public void SetInfo(string caption, string desc) =>
        (m_catpionText, m_descriptionText) = (TextTable.Localization(caption), TextTable.Localization(desc));

    protected override void OnStart()
    {
        base.OnStart();
        if (m_captionLabel.Alive())
            m_captionLabel.Text = m_catpionText;
        m_typingHelper.OrNull()?.Add(m_descriptionText);
    }
}

/// <summary>Explains what was touched, beside the finger, until the next touch or for a while.</summary>
public partial class SimpleTipDialog : Dialog
{
    private const float Margin = 10;

    /// <summary>Seconds left; 0: until a touch.</summary>
    public float m_duration;
    public bool m_activated;

    private Label? m_label;
    private Sprite? m_backSprite;
    private Vector3 m_size;
    private int m_shownAt;

    public void SetMessage(string message, float duration)
    {
        m_activated = true;
        m_duration = duration;
        SetText(message);
    }

    /// <summary>Hangs below and right of the last touch, pushed back into the screen where it must be.</summary>
    public void SetText(string? tooltipText)
    {
        if (!m_label.Alive() || string.IsNullOrEmpty(tooltipText))
            return;
        m_shownAt = GameTime.Tick;
        m_label.Text = tooltipText;
        m_label.PlaceNow();
        var size = m_label.PrintedSize * new Vector2(m_label.Node.Scale.X, m_label.Node.Scale.Y);
        if (m_backSprite.Alive())
        {
            size += 2 * Padding;
            m_backSprite.Size = new Vector2(MathF.Round(size.X), MathF.Round(size.Y));
        }
        m_size = new Vector3(size, 0);
        var at = UiRoot.ToUnits(Pointer.Position);
        var right = UiRoot.UnitsWide / 2f - size.X - Margin;
        var bottom = -UiRoot.UnitsHigh / 2f + size.Y + Margin;
        var box = (m_backSprite.OrNull() ?? (Widget)m_label).Node;
        box.Position = new Vector3(MathF.Round(Math.Min(at.X, right)), MathF.Round(Math.Max(at.Y, bottom)), 0);
        box.Jump();
        box.Get<Widget>()!.PlaceNow();
    }

    public static bool IsTouched() => Pointer.AnyBegan;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!m_activated || IsClosing)
            return;
        if (IsTouched() && GameTime.Tick > m_shownAt + 1) // the touch that asked for it does not end it
        {
            Close();
            return;
        }
        if (m_duration <= 0)
            return;
        m_duration -= GameTime.Delta;
        if (m_duration > 0)
            return;
        m_duration = 0;
        Close();
    }

    /// <summary>What the label keeps from the box's edges.</summary>
    private Vector2 Padding => new(float.IsNaN(m_label!.Left) ? 12 : m_label.Left, float.IsNaN(m_label.Top) ? 10 : m_label.Top);
}

/// <summary>Takes the toolkit's hint away with any touch.</summary>
public sealed class TooltipHelper : Component
{
    protected override void OnLateUpdate()
    {
        if (Tooltip.IsVisible && Pointer.AnyBegan)
            Tooltip.Hide();
    }
}
