/*
 * Checks that text comes out the same whatever the machine's culture, that the language falls back
 * to English without a Korean font, and that Korean particles fit the word before them. The first
 * two tests change process or thread state, so they put it back in a finally block, where a failed
 * assertion cannot leave it changed for other tests.
 */
using System.Globalization;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Text;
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
            // The tables are cleared and loaded after the culture is switched, so that their
            // numbers are parsed under it.
            TableManager.Clear();
            TableManager.LoadAll(HeadlessGame.Content);
            // The range catches a misread point: "0.5" parsed by German rules becomes 5, which
            // lies above the upper bound.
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

    [Fact]
    public void Without_a_font_for_Korean_the_game_speaks_English()
    {
        Prefs.Initialize(new PreferenceStore());
        App.Language = App.Korean;
        Assert.Equal("kr", App.LanguageCode);
        FontLibrary.HasHangul = false;
        try
        {
            // The code changes from "kr" to "en" although the language was not set again, so the
            // font is considered whenever the code is read.
            Assert.Equal("en", App.LanguageCode);
        }
        finally
        {
            FontLibrary.HasHangul = true;
        }
    }

    /// <summary>
    /// The particle depends on whether the last spoken syllable ends in a consonant. Colour tags,
    /// closing quotes and brackets are passed over: ‘부두(밤)’ is judged by 밤 and takes 으로. 물결 ends in
    /// ㄹ, which takes 로 but still 을. The 9 is read as 구 and takes 를, III as 삼 and takes 은. Kim
    /// cannot be judged, so both forms stay. A value that itself looks like a particle pair is kept
    /// as it is.
    /// </summary>
    [Theory]
    [InlineData("{0}이(가) {1}단계가", "천둥이", "천둥이가 3단계가")]
    [InlineData("{0}이(가) {1}단계가", "[FFFF00]★3[FFFFFF] 뱃사공", "[FFFF00]★3[FFFFFF] 뱃사공이 3단계가")]
    [InlineData("전함이 {0}(으)로, {0}을(를) 지나", "모루", "전함이 모루로, 모루를 지나")]
    [InlineData("전함이 {0}(으)로, {0}을(를) 지나", "물결", "전함이 물결로, 물결을 지나")]
    [InlineData("{0}(으)로 {0}은(는)", "‘부두(밤)’", "‘부두(밤)’으로 ‘부두(밤)’은")]
    [InlineData("{0}은(는) {0}과(와)", "코어 III", "코어 III은 코어 III과")]
    [InlineData("{0}을(를)", "고리 9", "고리 9를")]
    [InlineData("{0}을(를)", "은(는)", "은(는)을")]
    [InlineData("{0}을(를)", "Kim", "Kim을(를)")]
    public void Korean_particles_follow_the_value_before_them(string format, string value, string text) =>
        Assert.Equal(text, Utils.SafeFormat(format, value, 3));
}
