/*
 * Holds small dialogs that work independently of each other: a line of scrolling messages, notices
 * that close themselves after a delay, a progress bar, store offers and a single button with a
 * callback. The scrolling one does the most: AddMessage clones a template and appends it to a
 * list, and OnLateUpdate moves the labels and puts those that have left behind the last one. The
 * special offer stores the time it was shown in the preferences, and IsAvailable reads it back
 * before the next showing.
 */
using System.Globalization;
using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod;

/// <summary>Words that walk across the screen, one message after another, round and round.</summary>
public partial class OVScrollLabelDialog : Dialog
{
    private const float Gap = 50;

    private UiPanel? m_panel;
    private Node? m_prefab, m_messageParent;
    /// <summary>
    /// Units per second along X; a negative value moves the words left, towards the edge where
    /// OnLateUpdate takes them off.
    /// </summary>
    private float m_speed = 1;
    private readonly List<Label> m_messageList = [];

    public void AddMessage(string text)
    {
        if (m_prefab?.Clone(m_messageParent) is not { } copy)
            return;
        if (copy.GetBelow<Label>(true) is not { } label)
        {
            // A copy without a label would never enter the list, so nothing would move or reuse
            // it.
            copy.Destroy();
            return;
        }
        // OnCreate switches the template off, so the copy is switched on here.
        copy.SetActive(true);
        label.Text = text;
        label.Node.Scale = Vector3.One;
        // The place is worked out before the label joins the list; afterwards CalculateEndPosition
        // would measure from this label itself.
        label.Node.Position = new Vector3(CalculateEndPosition(), 0, 0);
        m_messageList.Add(label);
        if (!IsOpen)
            Open();
    }

    /// <summary>
    /// A last message at 100 with a width of 80 gives 100 + 80 + 50 = 230. An empty list gives 0.
    /// </summary>
    public float CalculateEndPosition() => m_messageList.Count == 0 ? 0 : m_messageList[^1].Node.Position.X + m_messageList[^1].Width + Gap;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_prefab.OrNull()?.SetActive(false);
    }

    protected override void OnLateUpdate()
    {
        // X runs from the middle, so a panel 800 wide has its left edge at -400 and its right edge
        // at 400.
        var edge = -(m_panel.OrNull()?.Width ?? UiRoot.UnitsWide) / 2;
        // The loop only counts, because the list must not change while foreach walks it. Taking
        // that many from the front relies on the list running from left to right.
        var gone = 0;
        foreach (var message in m_messageList)
        {
            message.Node.Position += new Vector3(m_speed * GameTime.Delta, 0, 0);
            if (message.Node.Position.X + message.Width < edge)
                gone++;
        }
        for (; gone > 0; gone--)
        {
            // Taken out first, so that CalculateEndPosition measures the last of the others. With
            // the right edge at 400, a last message ending at 300 gives 350, and Max picks 400;
            // one ending at 500 gives 550.
            var first = m_messageList[0];
            m_messageList.RemoveAt(0);
            // A lone message comes back from the other side.
            first.Node.Position = new Vector3(m_messageList.Count == 0 ? -edge : Math.Max(-edge, CalculateEndPosition()), 0, 0);
            first.Node.Jump();
            m_messageList.Add(first);
        }
    }
}

/// <summary>A unit has reached the level at which it can do more.</summary>
public partial class OVUICharacterLevelNotiDialog : Dialog
{
    private const float Seconds = 3;

    private Label? m_labelTitle;
    private CharInstanceInfo? m_characterInfo;

    public void SetInfo(Instance.Character unit)
    {
        if (m_labelTitle.Alive())
            m_labelTitle.Text = Utils.Format(Data.TextTable.Localization("OV_LEVEL30_TITLE"), unit.Name);
        m_characterInfo.OrNull()?.SetCharacter(unit);
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        Delay(Seconds, Close);
    }
}

/// <summary>A word with a flourish; it goes when its animation ends.</summary>
public partial class OVUIGuideNotiDialog : Dialog
{
    private const int Sparks = 100;
    private const float FadeSeconds = 0.5f, Seconds = 2.5f;

    private Label? m_labelMessage;
    private ClipAnimation? m_animation;
    private ParticleView? m_particleSystem;

    public void SetMessage(string text)
    {
        if (m_labelMessage.Alive())
            m_labelMessage.Text = text;
    }

    public void OnActivateEffect() => m_particleSystem.OrNull()?.Emit(Sparks);

    protected override void OnOpened()
    {
        base.OnOpened();
        // The clip's length sets the closing time only if Play succeeds. Otherwise the fixed delay
        // closes the dialog, so it does not stay open without an animation.
        if (m_animation is { IsDestroyed: false, Clip: { } clip } && m_animation.Play())
            Delay(clip.Length, Close);
        else
            Delay(Seconds, Close);
    }

    protected override void OnClosed()
    {
        OVFadeController.FadeIn(FadeSeconds);
        base.OnClosed();
    }
}

/// <summary>A bar with its percentage.</summary>
public partial class OVUIProgressDialog : Dialog
{
    private Label? m_labelProgress;
    private ProgressBar? m_pbProgress;

    public void SetProgress(float progress)
    {
        if (m_pbProgress.Alive())
            m_pbProgress.Value = progress;
        // The cast cuts off decimals, so 0.999 shows 99% and 100% appears only from 1 on.
        if (m_labelProgress.Alive())
            m_labelProgress.Text = Utils.Format("{0}%", (int)(progress * 100));
    }
}

/// <summary>An offer, at most once in each hour of the day.</summary>
public partial class OVUISpecialProductDialog : StoreBaseDialog
{
    /// <summary>
    /// OnStart writes the time in this form and IsAvailable parses exactly the same one. A stored
    /// text in another form fails to parse and counts as never shown.
    /// </summary>
    private const string Shown = "SPECIAL_PRODUCT", Form = "yyyy-MM-dd HH:mm:ss";

    private OVUIURLImage? m_productImage;
    private Store.Product? m_limitedProduct;

    /// <summary>
    /// A missing or unreadable time makes the offer available. Otherwise the hours are compared:
    /// shown at 14:50, it is available again at 15:00.
    /// </summary>
    public static bool IsAvailable =>
        !DateTime.TryParseExact(Prefs.GetString(Prefs.Type.Server, Shown), Form, CultureInfo.InvariantCulture, DateTimeStyles.None, out var last) || last.Hour != UCTime.Now.Hour;

    /// <summary>
    /// Moves the first product out of the shared list into m_limitedProduct, so a further call
    /// takes the next one. Returns false and keeps the current product when the list is empty.
    /// </summary>
    public bool UpdateProduct()
    {
        if (m_productList.Count == 0)
            return false;
        m_limitedProduct = m_productList[0];
        m_productList.RemoveAt(0);
        return true;
    }

    public void OnSelectedBuy() { }

    protected override void UpdateList(IReadOnlyList<Store.Product> products) { }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateProduct();
        m_productImage.OrNull()?.UpdateImage();
        // The invariant culture, here and in IsAvailable, keeps the text readable when the
        // regional settings change.
        Prefs.SetString(Prefs.Type.Server, Shown, UCTime.Now.ToString(Form, CultureInfo.InvariantCulture));
    }
}

/// <summary>An offer for a short time.</summary>
public partial class OVUILimitedProductDialog : StoreBaseDialog
{
    protected override void UpdateList(IReadOnlyList<Store.Product> products) { }
}

/// <summary>A picture that moves.</summary>
public partial class OVImageActionDialog : Dialog;

/// <summary>What a product holds.</summary>
public partial class OVProductInfoDialog : Dialog;

/// <summary>One button that leads on.</summary>
public partial class OVUIPlatformDialog : Dialog
{
    private Action? m_selectCallback;

    public void SetSelectedCallback(Action? callback) => m_selectCallback = callback;

    public void OnSelected()
    {
        // Cleared before the call, so a second press does nothing, and a new callback set by the
        // handler itself is kept.
        var callback = m_selectCallback;
        m_selectCallback = null;
        callback?.Invoke();
    }
}
