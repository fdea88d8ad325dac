namespace OVMod.UI;

/// <summary>The texts of small numbers that count down all the time; each is made once.</summary>
public static class HudNumbers
{
    private static readonly string?[] s_whole = new string?[1000], s_tenths = new string?[1000];

    public static string Whole(int number) =>
        (uint)number < s_whole.Length ? s_whole[number] ??= number.ToString(Utils.Culture) : number.ToString(Utils.Culture);

    public static string Tenths(float number)
    {
        var tenths = (int)MathF.Round(number * 10);
        return (uint)tenths < s_tenths.Length ? s_tenths[tenths] ??= (tenths / 10f).ToString("f1", Utils.Culture) : number.ToString("f1", Utils.Culture);
    }
}
