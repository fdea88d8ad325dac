using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The icon of a buff. It is covered more and more as the buff runs out.</summary>
public class Buff : Component
{
    private Sprite? m_spriteIcon, m_spriteCover;

    public Stats.Buff? Instance { get; private set; }

    public void SetBuff(Stats.Buff buff)
    {
        SetBuff(buff.Reference);
        Instance = buff;
    }

    public void SetBuff(Data.Buff buff)
    {
        Instance = null;
        Data.IconTable.SetIconToUISprite(m_spriteIcon, buff);
        if (m_spriteCover.Alive())
            m_spriteCover.Amount = 0;
    }

    protected override void OnLateUpdate()
    {
        if (Instance is { } buff && m_spriteCover.Alive())
            m_spriteCover.Amount = 1 - buff.RemainedPercentage;
    }
}
