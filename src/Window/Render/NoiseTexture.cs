/*
 * Builds a 256 by 256 RGBA noise texture in memory and uploads it with mipmaps and repeat
 * wrapping. Make fills one array of floats per channel, three through Sum and AddLayer and one
 * through Scratches, then interleaves them into bytes. They all draw from one seeded generator, so
 * changing an earlier channel also changes the later ones. Every pattern wraps at the edges, so
 * the texture tiles without seams.
 */
using Raylib_cs;

namespace OVMod.Window.Render;

/// <summary>A noise texture that all surfaces share. Its four channels hold clouds, grain, streaks and scratches. The renderer chooses how its sizes are read.</summary>
internal static unsafe class NoiseTexture
{
    private const int Size = 256;

    /// <summary>
    /// Needs a current OpenGL context. The caller owns the returned texture and must unload it.
    /// </summary>
    public static uint Make()
    {
        var random = new Random(11);
        float[][] channels =
        [
            Sum(random, (4, 4), (8, 8), (16, 16), (32, 32), (64, 64)),
            Sum(random, (32, 32), (64, 64), (128, 128), (256, 256)),
            Sum(random, (32, 3), (64, 6), (128, 12), (256, 16)),
            Scratches(random),
        ];
        var pixels = new byte[Size * Size * 4];
        // Byte 6, for example, is channel 2 of pixel 1.
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = (byte)(Math.Clamp(channels[i % 4][i / 4], 0, 1) * 255);
        uint texture;
        fixed (byte* first = pixels)
            texture = Rlgl.LoadTexture(first, Size, Size, PixelFormat.UncompressedR8G8B8A8, 1);
        int levels;
        Rlgl.GenTextureMipmaps(texture, Size, Size, PixelFormat.UncompressedR8G8B8A8, &levels);
        Gl.Filter(texture, smooth: true, Gl.Repeat);
        return texture;
    }

    /// <summary>Adds layers of noise, each finer and weaker than the last, and stretches the sum to the full range.</summary>
    private static float[] Sum(Random random, params (int X, int Y)[] layers)
    {
        var sum = new float[Size * Size];
        var weight = .5f;
        foreach (var (x, y) in layers)
        {
            AddLayer(random, sum, x, y, weight);
            weight *= .55f;
        }
        // The lowest sum becomes 0 and the highest 1, whatever the weights add up to.
        float low = sum.Min(), high = sum.Max();
        for (var i = 0; i < sum.Length; i++)
            sum[i] = (sum[i] - low) / (high - low);
        return sum;
    }

    private static void AddLayer(Random random, float[] sum, int columns, int rows, float weight)
    {
        var grid = new float[columns * rows];
        for (var i = 0; i < grid.Length; i++)
            grid[i] = random.NextSingle();
        for (var y = 0; y < Size; y++)
        {
            for (var x = 0; x < Size; x++)
            {
                // With 4 columns, x = 100 gives u = 1.5625: column 1, and .5625 of the way to
                // column 2 before easing.
                float u = x * columns / (float)Size, v = y * rows / (float)Size;
                int column = (int)u, row = (int)v;
                u = Ease(u - column);
                v = Ease(v - row);
                // The remainder makes the last column and row blend into the first.
                float At(int right, int down) => grid[(column + right) % columns + (row + down) % rows * columns];
                sum[x + y * Size] += weight * ((At(0, 0) * (1 - u) + At(1, 0) * u) * (1 - v) + (At(0, 1) * (1 - u) + At(1, 1) * u) * v);
            }
        }

        static float Ease(float t) => t * t * (3 - 2 * t);
    }

    private static float[] Scratches(Random random)
    {
        var result = new float[Size * Size];
        for (var i = 0; i < 140; i++)
        {
            float x = random.Next(Size), y = random.Next(Size), angle = random.NextSingle() * MathF.Tau;
            float length = 6 + random.NextSingle() * 40, depth = .3f + .7f * random.NextSingle();
            for (float t = 0; t < length; t += .5f)
            {
                angle += (random.NextSingle() - .5f) * .03f;
                x += MathF.Cos(angle) * .5f;
                y += MathF.Sin(angle) * .5f;
                // A remainder keeps its sign in C#, so Size is added: -3 becomes 253.
                var at = ((int)x % Size + Size) % Size + ((int)y % Size + Size) % Size * Size;
                // Each scratch fades in and out along its length. Where scratches cross, the
                // stronger value stays, so none exceeds 1.
                result[at] = MathF.Max(result[at], depth * MathF.Sin(t / length * MathF.PI));
            }
        }
        return result;
    }
}
