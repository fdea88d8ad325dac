using StbImageSharp;

namespace OVMod.Engine;

/// <summary>Writes pictures as JPEG files.</summary>
public static class JpegFile
{
    private const int MostPixels = 1 << 25;

    /// <summary>The picture of a PNG or JPEG file as a JPEG of the highest quality; null when it is damaged or very large.</summary>
    public static byte[]? From(byte[] file)
    {
        try
        {
            if (Texture.FromFile("", file) is not { } size || (long)size.Width * size.Height > MostPixels)
                return null;
            var picture = ImageResult.FromMemory(file, ColorComponents.RedGreenBlue);
            return JpegWriter.Write(picture.Data, picture.Width, picture.Height);
        }
        catch (Exception e) when (e is InvalidOperationException or IndexOutOfRangeException or ArgumentException)
        {
            return null;
        }
    }
}
