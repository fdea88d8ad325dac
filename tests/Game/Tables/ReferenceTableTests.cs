/*
 * Checks how the reference tables turn database rows, texts and XML into values. Most tests write
 * a few rows into a SmallDatabase and then ask the table classes for them, so each shows its whole
 * input next to its result. In these rows a dash is an empty cell and quotes make a number a text.
 * Tables and language are static, so each load replaces what the tests before it used, and a
 * changed language must be set back.
 */
using System.Xml.Linq;
using OVMod.Data;

namespace OVMod.Tests.Game.Tables;

public sealed class ReferenceTableTests
{
    [Fact]
    public void Values_are_read_in_their_own_class_only()
    {
        SmallDatabase.Load("""
            tb_article: _id _TYPE _Icon
            COINS ASST "12"
            BROKEN CURRENCY -
            tb_battleship_stats: ID MLI
            REAL 12.5
            WHOLE 12
            """);
        Assert.Equal(("12", true), (ArticleTable.Instance.Find("COINS")!.Icon, ArticleTable.Instance.Find("COINS")!.IsAsset));
        // A row is read once and then kept, so the same object comes back.
        Assert.Same(ArticleTable.Instance.Find("COINS"), ArticleTable.Instance.Find("COINS"));
        // Quotes in an id are part of the id and do not change the query.
        Assert.Null(ArticleTable.Instance.Find("x' OR 'a'='a"));
        // An unknown name of an enum is an error that names the bad value, not a silent default.
        Assert.Contains("CURRENCY", Assert.Throws<InvalidDataException>(() => ArticleTable.Instance.Find("BROKEN")).Message);
        Assert.Equal(12.5f, ShipBaseStatsTable.Instance.Find("REAL")!.GetValue(OVMod.Stats.Type.MLI));
        // A whole number in a column of fractions is refused rather than converted.
        Assert.Throws<InvalidDataException>(() => ShipBaseStatsTable.Instance.Find("WHOLE"));
    }

    [Fact]
    public void Lists_are_ordered_by_letters_and_groups_by_row()
    {
        SmallDatabase.Load("""
            tb_roulette_event_reward: ID TYPE MIN_LEVEL MAX_LEVEL
            2 0 1 20
            10 0 10 20
            1 0 1 9
            11 0 1 99
            3 1 1 99
            tb_article: _ID _TYPE
            SWORD ITEM
            KNIGHT CHAR
            tb_pve_reward: _id _pattern _article
            A 1 SWORD
            A 1 KNIGHT
            B 1 SWORD
            B 2 KNIGHT
            B 3 NOTHING
            tb_bthrough: _ID
            "2" 
            "10"
            "1"
            """);
        // Ids are compared as text, so 11 comes before 2. At level 9 row 10 is still closed, as it
        // starts at level 10.
        Assert.Equal([1u, 11, 2], RouletteRewardTable.Instance.GetList(0, 9).Select(prize => prize.Id));
        // Both limits are included: row 2 ends at level 20 and is still there, while row 1 ended
        // at 9.
        Assert.Equal([10u, 11, 2], RouletteRewardTable.Instance.GetList(0, 20).Select(prize => prize.Id));
        // These ids are text too, but here 10 follows 2.
        Assert.Equal(["1", "2", "10"], BThroughTable.Instance.GetList().Select(bay => bay.Id));
        // Both rows of A have pattern 1, and only the sword of the first row comes out.
        Assert.Equal(["SWORD"], StageRewardTable.Instance.FindGroup("A")!.GetArticleList().Select(article => article.Id));
        // The sword is in both groups but is listed once. The empty id adds nothing, and NOTHING
        // is dropped because no article has that id.
        Assert.Equal(["KNIGHT", "SWORD"], StageRewardTable.Instance.GetRewardList(["A", "", "B"]).Select(article => article.Id));
        // An unknown group is an empty one, not null.
        Assert.Empty(StageRewardTable.Instance.FindGroup("C")!.GetList());
    }

    [Fact]
    public void Texts_fall_back_to_english_and_to_the_language_data()
    {
        Language.SetData(new() { ["kr"] = new() { ["start"] = "시작" } });
        Language.Code = "kr";
        try
        {
            // Without any table the text comes from the language data, whose keys are in small
            // letters. A key found nowhere is returned as it stands.
            TableManager.Clear();
            Assert.Equal(("시작", "Other"), (TextTable.Localization("START"), TextTable.Localization("Other")));
            SmallDatabase.Load("""
                tb_text: _ID EN KR
                START Begin 처음
                ONLY_EN English -
                DATETIME_HOUR_MIN "{0}h{1}m" -
                SKILL_blast_DESC "{SKILL_DMG}/{HIT_NUM}/{DURATION}/{MLI}/{" -
                tb_technique: ID IID ICON DIC HIT_NUM BUFF
                BLAST BLAST0 blast 0.355 3 HOT
                tb_buff: ID DURATION MLI
                HOT 2.5 1200.0
                """);
            // The table now goes before the language data, so START gives its Korean text from
            // there. An empty Korean cell falls back to English.
            Assert.Equal(("처음", "English", "Missing", "7 UP"), (TextTable.Localization("START"),
                TextTable.Localization("ONLY_EN"), TextTable.Localization("Missing"), TextTable.Localization("7 UP")));
            // The seconds are dropped and not rounded up.
            Assert.Equal("1h0m", TextTable.MakeTimeText(3600.9));
            // The damage is 0.355 times 3 hits, 1.065, shown as 106%. Duration and MLI come from
            // the buff HOT, and the lone brace at the end stays as it is.
            Assert.Equal("106%/3/2.5/1,200/{", TechniqueTable.Instance.Find("BLAST", 0)!.MakeDesc(0));
            // A change of language takes effect without loading the table again.
            Language.Code = "en";
            Assert.Equal("Begin", TextTable.Localization("START"));
        }
        finally
        {
            // Set back even after a failed check, or later tests would read Korean.
            Language.Code = "en";
        }
    }

    /// <summary>
    /// The case with a line break at the end matters for a regular expression, where $ also matches
    /// before a final line break.
    /// </summary>
    [Theory]
    [InlineData("7", true)]
    [InlineData("7ab", false)]
    [InlineData("한글Name7", true)]
    [InlineData("two words", false)]
    [InlineData("line\n", false)]
    public void Player_names_have_a_form(string name, bool valid) => Assert.Equal(valid, ForbiddenNameTable.IsValidNameFormat(name));

    [Fact]
    public void Chat_words_are_found_whole_in_any_case()
    {
        SmallDatabase.Load("""
            tb_forbidden_word: _WORD
            rude
            """);
        // Signs and apostrophes end a word, so "RUDE'of" holds the forbidden one, while "ruder" is
        // a different word.
        Assert.True(ForbiddenWordTable.Instance.IsForbidden("how, RUDE'of you"));
        Assert.False(ForbiddenWordTable.Instance.IsForbidden("ruder"));
    }

    [Fact]
    public void Values_of_xml_have_defaults_and_none_may_be_broken()
    {
        var wave = XElement.Parse("""<Wave boss="1" pause="2.5" name="Dawn"><Count>12</Count><Rate>0.5</Rate><Side>BLUE</Side><Note /></Wave>""");
        // Any number but zero is true, so a Count of 12 gives true. An empty element is an empty
        // string, not the default.
        Assert.Equal((12, 0.5f, 0.5, true, ""), (Util.Integer(wave, "Count", 0), Util.Single(wave, "Rate", 0), Util.Double(wave, "Rate", 0), Util.Bool(wave, "Count", false), Util.String(wave, "Note", "-")));
        // For a number, however, the empty Note gives the default 3. Count is an element, so it is
        // not found as an attribute.
        Assert.Equal((DayOfWeek.Friday, 3, "-"), (Util.Enum(wave, "Day", DayOfWeek.Friday), Util.Integer(wave, "Note", 3), Util.StringAttr(wave, "Count", "-")));
        Assert.Equal((true, 1, 2.5f, 2.5), (Util.BoolAttr(wave, "boss", false), Util.IntegerAttr(wave, "boss", 0), Util.SingleAttr(wave, "pause", 0), Util.DoubleAttr(wave, "pause", 0)));
        // Defaults are for missing values only. One that is there but cannot be read throws.
        Assert.Throws<FormatException>(() => Util.IntegerAttr(wave, "name", 0));
        Assert.Throws<ArgumentException>(() => Util.Enum(wave, "Side", DayOfWeek.Friday));
    }

    [Fact]
    public void Unit_levels_share_a_curve_that_grades_cap()
    {
        SmallDatabase.Load("""
            tb_char_levinfo: _GRADE _LEVEL _EXP
            1 1 100
            1 2 200
            2 3 400
            2 4 800
            """);
        var levels = CharacterLevelTable.Instance;
        // Grade 1 ends at level 2 and grade 2 at level 4. A grade without rows gives 0.
        Assert.Equal((2u, 4u, 0u), (levels.MaxLevel(1), levels.MaxLevel(2), levels.MaxLevel(3)));
        // One point more than the level before the last needs: 100 + 1 and 400 + 1.
        Assert.Equal((101u, 401u), (levels.MaxExp(1), levels.MaxExp(2)));
        // Level 1 reaches up to 100 and level 2 from 101 to 200. Beyond the last row of the grade
        // the result is 1.
        Assert.Equal([1u, 1, 2, 2, 1], new uint[] { 0, 100, 101, 200, 201 }.Select(exp => levels.CalculateLevel(1, exp)));
        Assert.True(levels.IsLevelUp(1, 1, 100));
        // Level 2 is the cap of grade 1, so no amount of experience lifts it.
        Assert.False(levels.IsLevelUp(1, 2, 900));
        // Level 3 belongs to grade 2, so grade 1 does not find it. Grade 0 stands for any grade.
        Assert.Null(levels.GetLevelInfo(3, 1));
        Assert.NotNull(levels.GetLevelInfo(3, 0));
    }

    [Fact]
    public void A_ships_upgrades_count_from_the_step_and_a_modules_to_it()
    {
        SmallDatabase.Load("""
            tb_battleship: _ID _BS_WPS_01 _BS_WPS_02 _BS_WPS_03
            S M - M
            tb_battleship_modules: _ID _CATEGORY
            M WEAPON
            tb_battleship_upgrade: _ID _IID
            S S0
            S S1
            S S2
            tb_battleship_module_upgrade: _ID _IID
            M M1
            M M2
            """);
        var ship = ShipTable.Instance.Find("S")!;
        // The empty second slot ends the row, so the module in the third neither counts nor
        // appears. Slots count from 0, and a ship without defence columns has none.
        Assert.Equal((1, 0, -1), (ship.MaxWeaponModules, ship.GetEquippedModuleSlot(ship.Weapon1st!), ship.MaxDefenceModules - 1));
        Assert.Null(ship.Weapon3rd);
        // Ship steps start at S0, so a highest step of 2 makes three. Module steps start at M1,
        // and there the highest step is itself the count.
        Assert.Equal(3u, ShipUpgradeTable.Instance.MaxUpgradeStep("S"));
        Assert.Equal(2u, ShipModuleUpgradeTable.Instance.MaxUpgradeStep(ship.Weapon1st!));
    }
}
