namespace OVMod;

/// <summary>Shares textures between widgets. They are told apart by the asset's name only, not by their bundle.</summary>
public static class TextureManager
{
    public sealed class Element(Texture texture, AssetManager.Bundle? bundle)
    {
        public readonly Texture m_texure = texture;
        public readonly AssetManager.Bundle? m_bundle = bundle;
        public int m_refCount = 1;
    }

    private static readonly Dictionary<string, Element> s_refTable = new(StringComparer.Ordinal);

    public static Texture? Load(string bundleName, string assetName)
    {
        if (s_refTable.TryGetValue(assetName, out var known))
        {
            known.m_refCount++;
            return known.m_texure;
        }
        if (AssetManager.Instance?.LoadAsset<Texture>(bundleName, assetName, out var bundle) is not { } texture)
            return null;
        s_refTable.Add(assetName, new Element(texture, bundle));
        return texture;
    }

    /// <summary>Gives back one reference; the last one also releases the bundle.</summary>
    public static void Release(Texture texture)
    {
        foreach (var (name, element) in s_refTable)
        {
            if (element.m_texure != texture)
                continue;
            if (--element.m_refCount <= 0)
            {
                s_refTable.Remove(name);
                if (AssetManager.IsValidInstance)
                    AssetManager.Instance!.UnloadAsset(texture, element.m_bundle);
            }
            return;
        }
    }
}
