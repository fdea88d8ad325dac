/*
 * Sorts the screen's present width and height into a named shape, worked out anew at each read.
 * The longer side is divided by the shorter, so one set of limits serves both orientations.
 */
namespace OVMod;

/// <summary>The shape of the screen.</summary>
public static class OVSystem
{
    public enum ScreenAspectRatioType
    {
        /// <summary>
        /// The numbers carry meaning: each portrait value is 5 above its landscape twin, and
        /// ScreenAspectRatio adds that distance. Keep both runs in the same order.
        /// </summary>
        LANDSCAPE_W4H3 = 0,
        LANDSCAPE_W3H2 = 1,
        LANDSCAPE_W16H10 = 2,
        LANDSCAPE_W16H9 = 3,
        LANDSCAPE_UNKNOWN = 4,
        PORTRAIT_W3H4 = 5,
        PORTRAIT_W2H3 = 6,
        PORTRAIT_W10H16 = 7,
        PORTRAIT_W9H16 = 8,
        PORTRAIT_UNKNOWN = 9,
        SQUARE = 10,
        _UNKNOWN = 11,
    }

    public static ScreenAspectRatioType ScreenAspectRatio
    {
        get
        {
            if (Screen.Width == Screen.Height)
                return ScreenAspectRatioType.SQUARE;
            var shape = ScreenAspectRatioValue(Math.Max(Screen.Width, Screen.Height), Math.Min(Screen.Width, Screen.Height)) switch
            {
                >= 1.78 => ScreenAspectRatioType.LANDSCAPE_W16H9,
                >= 1.6 => ScreenAspectRatioType.LANDSCAPE_W16H10,
                >= 1.5 => ScreenAspectRatioType.LANDSCAPE_W3H2,
                >= 1.33 => ScreenAspectRatioType.LANDSCAPE_W4H3,
                _ => ScreenAspectRatioType.LANDSCAPE_UNKNOWN,
            };
            // For 1080 by 1920 the ratio is 1.78, so LANDSCAPE_W16H9 (3) plus 5 gives
            // PORTRAIT_W9H16 (8).
            return Screen.Width > Screen.Height ? shape : shape + (int)ScreenAspectRatioType.PORTRAIT_W3H4;
        }
    }

    /// <summary>
    /// Rounding lets 16:9, which is 1.777..., reach the 1.78 limit.
    /// </summary>
    public static double ScreenAspectRatioValue(double width, double height) => Math.Round(width / height, 2);
}
