using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A row of a <see cref="ComparedStatList"/>. The higher value counts as the better one.</summary>
public sealed class ComparedStat : Component
{
    private Label? m_labelName, m_labelValue1, m_labelValue2;
    private Sprite? m_indicatorSprite;

    public void SetComparedStats(ComparedStatList.StatsElement row)
    {
        var color = row.m_value2 > row.m_value1 ? "00FFFF" : row.m_value2 < row.m_value1 ? "ff0000" : "ffffff";
        m_labelName.Print(TextTable.Localization(row.m_name));
        m_labelValue1.Print(Stat.Beside(row.m_value1Str, row.m_defValue1Str));
        m_labelValue2.Print(Stat.Beside($"[{color}]{row.m_value2Str}[-]", row.m_defValue2Str == row.m_value2Str ? null : row.m_defValue2Str));
        m_indicatorSprite.OrNull()?.Color = Color.Parse("#" + color);
    }
}
