using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Throws sparks out from its centre. They are copies of a hidden sprite and shrink on their way.</summary>
public sealed class SparkBurst : Component
{
    private const string Curve = "easeOutCubic";

    private Sprite? m_sample;
    private Vector2 m_reach = new(420, 260);
    private float m_seconds = 1.6f;

    public void Emit(int count)
    {
        if (!m_sample.Alive())
            return;
        // Not GameRandom, because an effect must not change the random numbers that decide the game.
        var random = Random.Shared;
        for (var i = 0; i < count; i++)
        {
            var spark = m_sample.Node.Clone(Node);
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + random.NextSingle()) / count);
            var share = 0.4f + 0.6f * random.NextSingle();
            spark.SetActive(true);
            spark.Scale = new Vector3(0.6f + random.NextSingle());
            Tween.MoveBy(spark, new Vector3(new Vector2(cos, sin) * m_reach * share, 0), m_seconds, Curve);
            Tween.ScaleTo(spark, Vector3.Zero, m_seconds * share, "easeInCubic");
        }
    }
}
