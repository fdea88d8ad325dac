using System.Globalization;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A row of a <see cref="ComparedStatList"/>. The higher value counts as the better one.</summary>
public sealed class ComparedStat : Component
{
    private const float RunSeconds = 0.7f;

    private Label? m_labelName, m_labelValue1, m_labelValue2;
    private Sprite? m_indicatorSprite;

    /// <summary>Where a running value starts and ends; null when it stands still.</summary>
    private (string From, string To)? m_run;
    private float m_time;

    public void SetComparedStats(ComparedStatList.StatsElement row)
    {
        var color = row.m_value2 > row.m_value1 ? "00FFFF" : row.m_value2 < row.m_value1 ? "ff0000" : "ffffff";
        m_labelName.Print(TextTable.Localization(row.m_name));
        m_labelValue1.Print(Stat.Beside(row.m_value1Str, row.m_defValue1Str));
        m_labelValue2.Print(Stat.Beside($"[{color}]{row.m_value2Str}[-]", row.m_defValue2Str));
        m_indicatorSprite.OrNull()?.Color = Color.Parse("#" + color);
        (m_run, m_time) = (row.m_runs && row.m_value1Str != row.m_value2Str ? (row.m_value1Str, row.m_value2Str) : null, 0);
        ShowRun();
    }

    /// <summary>A text whose number lies between those of two texts. Returns the second one when they are not written alike.</summary>
    public static string Between(string from, string to, float share)
    {
        var (start, end) = (Number(from), Number(to));
        if (share >= 1 || !double.TryParse(from[start], CultureInfo.InvariantCulture, out var low) || !double.TryParse(to[end], CultureInfo.InvariantCulture, out var high))
            return to;
        var point = to[end].IndexOf('.', StringComparison.Ordinal);
        var digits = point < 0 ? 0 : to[end].Length - point - 1;
        return to[..end.Start] + (low + (high - low) * share).ToString("n" + digits, CultureInfo.InvariantCulture) + to[end.End..];
    }

    protected override void OnUpdate()
    {
        if (m_run is null)
            return;
        m_time += GameTime.Delta;
        ShowRun();
    }

    private void ShowRun()
    {
        if (m_run is not var (from, to))
            return;
        var share = Math.Min(m_time / RunSeconds, 1);
        m_labelValue1.Print(from);
        m_labelValue2.Print($"[5BE08A]{Between(from, to, 1 - (1 - share) * (1 - share))}[-]");
        if (share >= 1)
            m_run = null;
    }

    /// <summary>The part of a text from its first digit to its last.</summary>
    private static Range Number(string text)
    {
        var digits = "0123456789".ToCharArray();
        var first = text.IndexOfAny(digits);
        return first < 0 ? 0..0 : first..(text.LastIndexOfAny(digits) + 1);
    }
}
