/*
 * Holds the script name, number of values, lead and neutral pose of each channel. The tables are
 * indexed by the enum's numeric value, so their order and Count must follow Channel, and
 * MostValues must be the largest size.
 */
namespace OVMod.ContentBuilder.Motion;

public static class Channels
{
    public const int Count = 13;
    public const int MostValues = 6;

    private static readonly string[] s_names = ["body", "tilt", "hip", "chest", "head", "rh", "lh", "rw", "lw", "help", "rise", "rf", "lf"];
    private static readonly int[] s_sizes = [3, 3, 3, 3, 3, 5, 5, 4, 4, 1, 2, 6, 6];

    /// <summary>Seconds by which each channel runs ahead of the clip. Hips and head move first, and a blade follows late.</summary>
    private static readonly float[] s_leads = [.06f, .05f, .06f, .03f, .08f, 0, 0, -.015f, -.015f, 0, 0, 0, 0];

    /// <summary>
    /// An unknown name leaves channel at -1, which Size and Lead cannot look up, so check the
    /// result first.
    /// </summary>
    public static bool TryParse(string name, out Channel channel)
    {
        channel = (Channel)Array.IndexOf(s_names, name);
        return channel >= 0;
    }

    public static int Size(this Channel channel) => s_sizes[(int)channel];

    public static float Lead(this Channel channel) => s_leads[(int)channel];

    public static bool IsFoot(this Channel channel) => channel is Channel.FootR or Channel.FootL;

    /// <summary>
    /// Makes new arrays on each call, so a caller may change them. Their lengths must agree with
    /// s_sizes.
    /// </summary>
    public static Dictionary<Channel, float[]> Neutral() => new()
    {
        [Channel.Body] = new float[3],
        [Channel.Tilt] = new float[3],
        [Channel.Hip] = new float[3],
        [Channel.Chest] = new float[3],
        [Channel.Head] = new float[3],
        [Channel.HandR] = [20, -62, .8f, 0, 0],
        [Channel.HandL] = [20, -62, .8f, 0, 0],
        [Channel.WeaponR] = new float[4],
        [Channel.WeaponL] = new float[4],
        [Channel.Help] = [1],
        [Channel.Rise] = new float[2],
        [Channel.FootR] = [1, 0, 0, 0, 0, 0],
        [Channel.FootL] = [1, 0, 0, 0, 0, 0],
    };
}
