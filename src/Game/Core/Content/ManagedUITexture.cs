/*
 * Holds at most one texture for the names last set, borrowed from TextureManager, whose reference
 * count pairs each load with a release. If names are set before OnCreate has found the Picture,
 * they are only stored, and OnStart loads them.
 */
using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Shows a texture of a bundle in the <see cref="Picture"/> on its object, and releases it when destroyed.</summary>
public sealed class ManagedUITexture : Component
{
    /// <summary>The bundle.</summary>
    public string m_path = "";

    /// <summary>The texture in it.</summary>
    public string m_name = "";

    private Picture? m_uiTexture;
    private Texture? m_texture;

    public Color color
    {
        set
        {
            if (m_uiTexture.Alive())
                m_uiTexture.Color = value;
        }
    }

    public void SetTexture(string path, string name)
    {
        // The old texture goes back before the names change. Setting the same pair again keeps the
        // loaded one, so no second reference is taken.
        if (m_path.Length > 0 && m_path != path || m_name.Length > 0 && m_name != name)
            Release();
        (m_path, m_name) = (path, name);
        if (m_texture is null)
            UpdateTexture();
    }

    public void UpdateTexture()
    {
        if (!m_uiTexture.Alive() || m_name.Length == 0)
            return;
        m_texture = TextureManager.Load(m_path, m_name);
        if (m_texture is not null)
            m_uiTexture.Texture = m_texture;
    }

    public void Release()
    {
        // Clearing the field below makes a repeated call harmless: one reference is given back
        // once.
        if (m_texture is null)
            return;
        if (m_uiTexture.Alive())
            m_uiTexture.Texture = null;
        TextureManager.Release(m_texture);
        m_texture = null;
    }

    protected override void OnCreate() => m_uiTexture = Get<Picture>();

    protected override void OnStart()
    {
        if (m_name.Length > 0 && m_texture is null)
            UpdateTexture();
    }

    protected override void OnDestroy() => Release();
}
