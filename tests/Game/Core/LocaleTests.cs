using System.Globalization;
using OVMod.Data;
using OVMod.Server;

namespace OVMod.Tests.Game.Core;

public sealed class LocaleTests
{
    /// <summary>In German a point separates thousands, and Turkish has two letters i.</summary>
    [Theory]
    [InlineData("de-DE")]
    [InlineData("tr-TR")]
    public void Numbers_and_times_read_the_same_on_every_machine(string locale)
    {
        var before = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo(locale);
        try
        {
            TableManager.Clear();
            TableManager.LoadAll(HeadlessGame.Content);
            Assert.InRange(Configure.Instance.GetSingle("STATS_DAMAGE_MIN_FACTOR", 0), 0.1f, 1);
            Assert.InRange(ServerContent.Sheet("techniques.txt").Max(line => line.Real("seconds")), 0.1f, 10);
            Assert.Equal("1,234.5", Utils.Format("{0:n1}", 1234.5));
            Assert.Equal("2031-02-03 04:05:06", UCTime.ToString(new DateTime(2031, 2, 3, 4, 5, 6)));
        }
        finally
        {
            CultureInfo.CurrentCulture = before;
        }
    }
}
