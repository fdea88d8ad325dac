using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Copies of a hidden sample side by side.</summary>
internal sealed class SpriteRow
{
    private readonly List<Sprite> m_sprites = [];

    public IReadOnlyList<Sprite> Sprites => m_sprites;

    /// <param name="share">Where the row begins: 0 at the origin, 0.5 round it, 1 it ends there</param>
    public void Build(Node parent, Sprite sample, int count, float scale, float share)
    {
        foreach (var old in m_sprites)
        {
            old.Node.SetActive(false);
            old.Node.Destroy();
        }
        m_sprites.Clear();
        var pitch = sample.Width * scale;
        for (var i = 0; i < count; i++)
        {
            var copy = sample.Node.Clone(parent).Get<Sprite>()!;
            copy.ForgetPlace();
            copy.Node.Position = new Vector3(pitch * (i - (count - 1) * share), 0, 0);
            copy.Node.Scale = sample.Node.Scale;
            copy.Node.SetActive(true);
            m_sprites.Add(copy);
        }
        sample.Node.SetActive(false);
    }
}
