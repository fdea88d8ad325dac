using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>A row of copies of a hidden sample sprite, under the sample's parent. Copies are reused, because list rows are filled often.</summary>
internal sealed class SpriteRow
{
    private readonly List<Sprite> m_sprites = [];

    public int Count { get; private set; }

    public Sprite this[int index] => m_sprites[index];

    /// <param name="share">
    /// The alignment: with 0 the row starts at the origin, with 0.5 it is centred there, with 1 it ends there. If the
    /// parent of a centred row is a plain widget, it gets the row's width, so that it can be anchored or stand in a table.
    /// </param>
    public void Build(Sprite sample, int count, float scale, float share)
    {
        var parent = sample.Node.Parent!;
        while (m_sprites.Count < count)
        {
            var copy = sample.Node.Clone(parent).Get<Sprite>()!;
            copy.ForgetPlace();
            copy.Node.Scale = sample.Node.Scale;
            m_sprites.Add(copy);
        }
        Count = count;
        var pitch = sample.Width * scale;
        for (var i = 0; i < m_sprites.Count; i++)
        {
            m_sprites[i].Node.SetActive(i < count);
            m_sprites[i].Node.Position = new Vector3(pitch * (i - (count - 1) * share), 0, 0);
            m_sprites[i].Node.Jump();
        }
        sample.Node.SetActive(false);
        if (share == 0.5f && parent.Get<Widget>() is { } holder && holder.GetType() == typeof(Widget))
            holder.Size = holder.Size with { X = count > 0 ? sample.Width + pitch * (count - 1) : 0 };
    }
}
