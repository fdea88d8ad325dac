namespace OVMod.Engine.Rendering;

/// <summary>A ribbon of light along the way that the object has come.</summary>
public sealed class TrailView : Drawable
{
    private const int Most = 64;

    private readonly (Vector3 Place, double Time)[] _points = new (Vector3, double)[Most];
    private int _first, _count;

    /// <summary>Seconds until a place has faded; below 0 nothing is shown.</summary>
    public float Time { get; set; } = .4f;
    public float Width { get; set; } = .08f;
    public Color Colour { get; set; } = new(.25f, 1f, 1.6f);
    public float LeastStep { get; set; } = .03f;

    public void Clear() => _count = 0;

    protected override void OnEnable()
    {
        base.OnEnable();
        Clear();
    }

    private ref (Vector3 Place, double Time) Point(int i) => ref _points[(_first + i) % Most];

    protected internal override void Draw(RenderList list)
    {
        var here = Place.Translation;
        double now = list.Time;
        while (_count > 0 && now - Point(0).Time > Time)
        {
            _first = (_first + 1) % Most;
            _count--;
        }
        if (Time <= 0)
            return;
        // The newest point moves with the object until it is far enough from the one before.
        if (_count < 2 || Vector3.DistanceSquared(Point(_count - 2).Place, here) > LeastStep * LeastStep)
        {
            if (_count == Most)
            {
                _first = (_first + 1) % Most;
                _count--;
            }
            _count++;
        }
        Point(_count - 1) = (here, now);
        for (int i = 0; i + 1 < _count; i++)
        {
            ref var sprite = ref list.Sprites.Add();
            sprite = Sprite.Line(SpriteKind.Ribbon, Point(i).Place, Point(i + 1).Place, Width, Colour.ToVector());
            sprite.Shape = SpriteShape.Ribbon;
            sprite.Before = Point(Math.Max(0, i - 1)).Place;
            sprite.After = Point(Math.Min(_count - 1, i + 2)).Place;
            sprite.Detail = 1 - (float)(now - Point(i).Time) / Time;
            sprite.FarDetail = 1 - (float)(now - Point(i + 1).Time) / Time;
            sprite.Layer = Node.Layer;
        }
    }
}
