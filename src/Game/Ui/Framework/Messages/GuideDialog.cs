using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// A crew member explains something, page by page. The text of a page can have tags: #happy# sets the expression, and
/// $name$ fills its {0} with the player's name.
/// </summary>
public class GuideDialog : Dialog
{
    public enum Expression
    {
        Default = 0,
        Angry = 1,
        Happy = 2,
        Sad = 3,
        Surprise = 4,
        Shy = 5,
        Sulk = 6,
        _Max = 7,
    }

    private Label? m_descLabel;
    private Typewriter? m_typeWriter;
    private Button? m_mainButton;
    private Label? m_mainLabel;
    private Node? m_functionGroup;

    /// <summary>Closes the guide without its function. It is shown together with the function's button.</summary>
    private Node? m_laterButton;
    private Label? m_functionLabel;
    private CrewFace? m_crewAnimator;
    private Node? m_rotatorObject, m_skipGroup;
    private bool m_started;
    private readonly List<string> m_messageList = [];
    private Action? m_functionCallback;

    public Expression CurExpression { get; private set; }

    /// <summary>Opens the guide with a text, for example to explain why something is locked.</summary>
    public static void Explain(string textId) => DialogManager.Open<GuideDialog>("COMMON_GUIDE_DIALOG")?.SetMessage(textId);

    /// <summary>Sets the text of an id. If there are texts under the same id with _01, _02 and so on, those are the pages.</summary>
    public GuideDialog SetMessage(string textId, params object?[] paramArray)
    {
        var isPaged = TextTable.IsValid(textId + "_01");
        ShowPage(Fill(isPaged ? textId + "_01" : textId));
        for (var page = 2; isPaged && TextTable.IsValid(PageId(page)); page++)
            AddMessage(Fill(PageId(page)));
        m_skipGroup.Reveal(m_messageList.Count > 0);
        return this;

        string PageId(int page) => Utils.Format("{0}_{1:00}", textId, page);
        string Fill(string id) => paramArray.Length > 0 ? TextTable.Format(id, paramArray) : TextTable.Localization(id);
    }

    public GuideDialog SetSimpleMessage(string textId, Instance.Item? item = null)
    {
        ShowPage(TextTable.Localization(textId));
        return this;
    }

    /// <summary>Adds a page. Takes the finished text, not a text id.</summary>
    public void AddMessage(string text) => m_messageList.Add(text);

    /// <summary>Replaces the "next" button by a function button with this callback and label.</summary>
    public GuideDialog SetFucntions(Action? callback, string? labelId)
    {
        m_functionCallback = callback;
        ShowFunction(false);
        if (!string.IsNullOrEmpty(labelId) && m_functionLabel.Alive())
            m_functionLabel.Text = TextTable.Localization(labelId);
        return this;
    }

    public void SetRotatorObjectOff() => m_rotatorObject.Reveal(false);

    public void SetExpression(Expression expression)
    {
        CurExpression = expression;
        if (m_crewAnimator.Alive() && m_crewAnimator.Node.IsActive)
            m_crewAnimator.Show((int)expression);
    }

    public void OnNext()
    {
        if (IsClosing || m_functionCallback is not null)
            return;
        if (m_typeWriter is { IsActive: true })
            return;
        if (m_messageList.Count == 0)
        {
            Close();
            return;
        }
        var page = m_messageList[0];
        m_messageList.RemoveAt(0);
        ShowPage(page);
        m_skipGroup.Reveal(m_messageList.Count > 0);
    }

    /// <summary>Called by a touch on the text; shows the rest of the page at once.</summary>
    public void OnHurry() => m_typeWriter.OrNull()?.Finish();

    public void OnFunction()
    {
        if (IsClosing || m_functionCallback is not { } callback)
            return;
        callback();
        Close();
    }

    public void OnTouchCrew() => SetExpression((Expression)GameRandom.Range(1, (int)Expression._Max));

    protected override void OnCreate()
    {
        base.OnCreate();
        m_descLabel.Print("");
        ShowFunction(false);
        m_mainButton.Reveal(false);
    }

    protected override void OnLateUpdate()
    {
        if (!m_started)
            return;
        var isTyping = m_typeWriter is { IsActive: true };
        m_blocker.OrNull()?.Get<Button>().Allow(isTyping); // a press beside the text can only hurry it
        if (isTyping)
            return;
        if (m_functionCallback is not null && m_functionGroup is { ActiveSelf: false })
            ShowFunction(true);
        else if (m_functionCallback is null && m_mainButton is { Node.ActiveSelf: false })
        {
            m_mainButton.Node.SetActive(true);
            m_mainLabel.Print(TextTable.Localization(m_messageList.Count > 0 ? "NEXT" : "CONFIRM"));
        }
    }

    private void ShowFunction(bool isShown)
    {
        m_functionGroup.Reveal(isShown);
        m_laterButton.Reveal(isShown);
    }

    private void ShowPage(string text)
    {
        var mood = TakeTag(ref text, '#');
        if (TakeTag(ref text, '$').Equals("name", StringComparison.OrdinalIgnoreCase))
            text = Utils.SafeFormat(text, PlayerManager.LocalPlayer?.Name ?? "");
        SetExpression(mood.ToLowerInvariant() switch
        {
            "angry" => Expression.Angry,
            "happy" => Expression.Happy,
            "sad" => Expression.Sad,
            "suprise" => Expression.Surprise,
            "shy" => Expression.Shy,
            "sulk" => Expression.Sulk,
            _ => Expression.Default,
        });
        m_descLabel.Print(text);
        m_typeWriter.OrNull()?.ResetToBeginning();
        m_started = true;
        m_mainButton.Reveal(false);
    }

    /// <summary>Removes the first tag between two marks from the text and returns its word; empty if there is none.</summary>
    private static string TakeTag(ref string text, char mark)
    {
        var open = text.IndexOf(mark);
        var close = open < 0 ? -1 : text.IndexOf(mark, open + 1);
        if (close < 0)
            return "";
        var tag = text[(open + 1)..close];
        text = text.Remove(open, close + 1 - open);
        return tag;
    }
}
