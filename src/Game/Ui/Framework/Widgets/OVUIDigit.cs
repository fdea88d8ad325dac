/*
 * Draws text as a row of sprites cloned from a sample, one for each character, and can let a
 * number run to its target. SetNumber and AddNumber set the target, OnUpdate moves the shown
 * number towards it, and UpdatePoint formats that number for SetString. SetString makes missing
 * sprites, lets Show choose each picture, then places them by their widths.
 */
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>Shows a number or a short text with one sprite for each character. A number can count up to its new value.</summary>
public sealed class OVUIDigit : Component
{
    public enum Align { LEFT = 0, CENTER = 1, RIGHT = 2 }

    public enum Type { NORMAL = 0, CURRENCY = 1 }

    private string m_digitPrefix = "";
    private Sprite? m_spriteSample;
    private Color m_color = Color.White;
    private Align m_alignType;
    private Atlas? m_atlas;
    private Type m_type;
    private float m_progressDuration = 1;
    /// <summary>
    /// A remaining distance below this is jumped: with 2, a difference of 1 is shown at once.
    /// </summary>
    private int m_minProgressPoint = 2;
    private bool m_usingProgress;
    private int m_dstPoint, m_curPoint, m_addPoint;
    private float m_deltaPoint;
    private string m_string = "";
    private readonly List<Sprite> m_digitList = [];

    public string Text => m_string;

    public void SetString(string text)
    {
        m_string = text;
        if (!m_spriteSample.Alive())
            return;
        m_atlas ??= m_spriteSample.Atlas;
        // Sprites are only added, never removed. A shorter text hides the surplus, and a longer
        // one uses them again.
        while (m_digitList.Count < text.Length)
        {
            var copy = m_spriteSample.Node.Clone(m_spriteSample.Node.Parent, $"DIGIT_{m_digitList.Count + 1}").Get<Sprite>()!;
            copy.ForgetPlace();
            copy.Atlas = m_atlas;
            m_digitList.Add(copy);
        }
        m_spriteSample.Node.SetActive(false);
        // The whole width has to be known before the first sprite can be placed, hence two passes.
        var width = 0f;
        for (var i = 0; i < m_digitList.Count; i++)
        {
            m_digitList[i].Node.SetActive(i < text.Length);
            if (i < text.Length)
                width += Show(m_digitList[i], text[i]);
        }
        // For three sprites 10 wide, the row starts at 0, -15 or -30, so it begins, centres or
        // ends at the origin.
        var x = m_alignType switch { Align.LEFT => 0, Align.CENTER => -width * 0.5f, _ => -width };
        for (var i = 0; i < text.Length; i++)
        {
            var own = m_digitList[i].Width;
            // A sprite with a right pivot is placed by its right edge, so its own width is added
            // to cover the same span.
            m_digitList[i].Node.Position = new Vector3(m_digitList[i].Pivot == Pivot.Right ? x + own : x, 0, 0);
            x += own;
        }
    }

    public void SetNumber(int number)
    {
        m_usingProgress = false;
        m_dstPoint = m_curPoint = number;
        UpdatePoint();
    }

    /// <summary>Sets the number. With progress, it counts up from 0.</summary>
    public void SetNumber(int number, bool usingProgress)
    {
        if (!usingProgress)
        {
            SetNumber(number);
            return;
        }
        m_dstPoint = m_curPoint = 0;
        AddNumber(number);
    }

    /// <summary>Adds to the number, which then counts up to the sum.</summary>
    public void AddNumber(int number)
    {
        m_usingProgress = true;
        m_dstPoint += number;
        // The full distance still to go, which OnUpdate spreads over m_progressDuration. At 40 of
        // 100, adding 50 makes the target 150 and this 110.
        m_addPoint = Math.Abs(m_dstPoint - m_curPoint);
        m_deltaPoint = 0;
        UpdatePoint();
    }

    public void SetColor(Color color)
    {
        // Kept for the characters that Show sets up later.
        m_color = color;
        foreach (var digit in m_digitList)
            if (digit.Node.ActiveSelf)
                digit.Color = color;
    }

    public void setSize(int size) => setSize(size, size);

    public void setSize(int width, int height)
    {
        foreach (var digit in m_digitList)
            if (digit.Node.ActiveSelf)
                digit.Size = new Vector2(width, height);
    }

    protected override void OnCreate() => m_spriteSample.Reveal(false);

    protected override void OnUpdate()
    {
        if (!m_usingProgress || m_curPoint == m_dstPoint)
            return;
        m_deltaPoint += m_addPoint * GameTime.Delta / m_progressDuration;
        if (m_deltaPoint < 1)
            return;
        var whole = (int)m_deltaPoint;
        // The fraction waits for the next frame: 110 points at a delta of 0.02 and a duration of 1
        // give 2.2, so 2 are moved and 0.2 stays.
        m_deltaPoint -= whole;
        // The step is always positive, so the direction is chosen here, and Min or Max keeps it
        // from passing the target.
        m_curPoint = m_curPoint < m_dstPoint ? Math.Min(m_curPoint + whole, m_dstPoint) : Math.Max(m_curPoint - whole, m_dstPoint);
        UpdatePoint();
    }

    private void UpdatePoint()
    {
        if (Math.Abs(m_dstPoint - m_curPoint) < m_minProgressPoint)
            m_curPoint = m_dstPoint;
        SetString(Utils.Format(m_type == Type.CURRENCY ? "{0:n0}" : "{0}", m_curPoint));
    }

    /// <summary>A character without a sprite leaves a gap as wide as a comma.</summary>
    private float Show(Sprite digit, char character)
    {
        var name = m_digitPrefix + character switch { ':' => "COLON", '/' => "SLASH", _ => character.ToString() };
        var isKnown = m_atlas?.Find(name) is not null;
        // Tries the bare character when the spelled name is missing, so ':' is found as COLON or
        // as ':' itself.
        if (!isKnown && m_atlas?.Find(m_digitPrefix + character) is not null)
            (name, isKnown) = (m_digitPrefix + character, true);
        if (isKnown || m_atlas?.Find(m_digitPrefix + ",") is not null)
        {
            digit.Name = isKnown ? name : m_digitPrefix + ",";
            // The comma that stands in for an unknown character is fully transparent and only
            // lends its width.
            digit.Color = isKnown ? m_color : Color.White.WithAlpha(0);
            digit.MakePixelPerfect();
        }
        digit.Pivot = m_alignType == Align.RIGHT ? Pivot.Right : Pivot.Left;
        return digit.Width;
    }
}
