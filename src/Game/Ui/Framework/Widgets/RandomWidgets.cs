using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>Shows one of several texts: those of an id with _0, _1 and so on.</summary>
public sealed class OVUIRandomLabel : Component
{
    private Label? m_label;
    private string m_labelPrefix = "";
    private int m_maxLabel = 1;

    protected override void OnStart()
    {
        m_label.Print(TextTable.Localization(Utils.Format("{0}_{1}", m_labelPrefix, GameRandom.Range(0, m_maxLabel))));
    }
}

/// <summary>Shows one of several sprites.</summary>
public sealed class OVUIRandomSprite : Component
{
    private Sprite? m_dstSprite;
    private Atlas? m_srcAtlas;
    private string[] m_srcImageArray = [];

    protected override void OnStart()
    {
        if (m_dstSprite.Alive())
            (m_dstSprite.Atlas, m_dstSprite.Name) = (m_srcAtlas, m_srcImageArray[GameRandom.Range(0, m_srcImageArray.Length)]);
    }
}

/// <summary>Shows one of several pictures.</summary>
public sealed class OVUIRandomTexture : Component
{
    private Picture? m_dstTexture;
    private Texture[] m_srcImageArray = [];

    protected override void OnStart()
    {
        if (m_dstTexture.Alive())
            m_dstTexture.Texture = m_srcImageArray[GameRandom.Range(0, m_srcImageArray.Length)];
    }
}
