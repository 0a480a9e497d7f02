/*
 * Checks how levels are chosen, played and reported between the game and its server. Shelf
 * supplies the game's own levels, ZLevelManager puts the server's levels before them, and
 * FakeServer sends level messages and keeps the reports that come back. WithServer starts the
 * layer with Shelf and logs the player in before the test begins. Expected results are read from
 * the manager, from LevelData and from the events collected in Layer.Diary.
 */
using Newtonsoft.Json.Linq;

namespace SdkTests;

public class LevelTests
{
    /// <summary>Plays contents that begin with "level".</summary>
    [Primary]
    public class Shelf : IZLevelProvider
    {
        /// <summary>
        /// A negative level throws, which lets a test see how the manager copes with a provider
        /// that fails.
        /// </summary>
        public string GetLevelData(int level) => level < 0 ? throw new ArgumentException("no such level") : "level of the game";

        public bool IsValidLevelData(string levelData) => levelData.StartsWith("level");

        /// <summary>
        /// The parameter is the length of the text, so 17 in the tests means "level of the game"
        /// was used.
        /// </summary>
        public string GetLevelParam(string levelData) => levelData.Length.ToString();
    }

    static ZLevelManager Levels => ZLevelManager.Instance;

    static void WithServer(Action<FakeServer> test) => Rig.Run(() =>
    {
        var server = new FakeServer();
        Layer.Start(typeof(Shelf));
        server.LogIn();
        test(server);
    });

    [Fact]
    public void TheServersLevelsComeFirstWhereTheyCanBePlayed() => WithServer(server =>
    {
        Assert.Empty(ZLevelManager.GetAllLevels());
        // Level 12 can be played, but "broken" doesn't pass IsValidLevelData. Level 3 therefore
        // plays the game's own text, yet keeps the parameter "x" that the server sent.
        server.Say("sc_levels", """{filterId: "f", abVariant: "b", level2Data: {12: "level 12", 3: "broken"}, level2Param: {12: "hot", 3: "x"}, level2Difficulty: {12: 2}}""");
        // Level 7 has only a difficulty, and one that isn't a number: it reads as 0 and the level
        // isn't listed. A data file whose name is no number is passed over too.
        File.WriteAllText(ZLevelManager.GetFilePath(7, ".difficulty"), "hard");
        File.WriteAllText(Path.Join(Path.GetDirectoryName(ZLevelManager.GetFilePath(7, "")), "a.data"), "");

        Assert.Equal([3, 12], ZLevelManager.GetAllLevels());
        Assert.Equal(("level 12", "hot", 2), (Levels.GetLevelData(12), Levels.GetLevelParam(12), ZLevelManager.GetLevelDifficulty(12)));
        Assert.Equal(("level of the game", "x", 0), (Levels.GetLevelData(3), Levels.GetLevelParam(3), ZLevelManager.GetLevelDifficulty(7)));
        Assert.Equal(("f", "b"), (Levels.FilterID, Levels.AbVariant));
        // The exception of Shelf ends in the log and the caller gets an empty text. The log line
        // has to be announced before the call.
        Rig.ExpectLog("[level] the game's levels can't be read");
        Assert.Equal("", Levels.GetLevelData(-1));

        // An empty text removes what was stored: level 12 leaves the list, and level 3 goes back
        // to the game's own parameter. The forced level is then kept as level 1.
        server.Say("sc_levels", """{level2Data: {12: ""}, level2Param: {3: ""}}""");
        server.Say("sc_force_play_level", """{levelData: "level forced"}""");
        Assert.Equal([1, 3], ZLevelManager.GetAllLevels());
        Assert.Equal(("level forced", "17"), (Levels.GetLevelData(1), Levels.GetLevelParam(3)));
    });

    [Fact]
    public void TheServerLearnsWhatThePlayerPlays() => WithServer(server =>
    {
        // Without a list there is no answer, while an empty list gets an empty one. That makes two
        // answers for the three requests.
        server.Say("sc_level_md5_data_req", "{}");
        server.Say("sc_level_md5_data_req", "{levels: []}");
        // The campaign is found although other text stands before it, and its value goes along
        // with the next answer only.
        server.Say("sc_set_ab_testing_value", "{ab_testing_campaign: 'x ab_levels_by_server', ab_testing_value: 'b2'}");
        server.Say("sc_level_md5_data_req", "{levels: [5, 5]}");
        var answers = server.Of("cs_level_md5_data_rsp");
        Assert.Equal(2, answers.Length);
        Assert.Equal((0, ""), (((JObject)answers[0]["level2Md5Data"]!).Count, (string?)answers[0]["ab_levels_value"]));
        Assert.Equal((Md5Utils.GetMd5First5Char("level of the game"), "b2"), ((string?)answers[1]["level2Md5Data"]!["5"], (string?)answers[1]["ab_levels_value"]));
    });

    /// <summary>
    /// The byte order mark and the kind of line break don't count, so the last two cases share a
    /// print. Null gets a print as well instead of an exception.
    /// </summary>
    [Theory]
    [InlineData("abc", "kAFQm")]
    [InlineData(null, "1B2M2")]
    [InlineData("\uFEFFa\r\nb", "jN60R")]
    [InlineData("a\nb", "jN60R")]
    public void AFingerprintLeavesOutWhatEditorsAdd(string? text, string print) => Assert.Equal(print, Md5Utils.GetMd5First5Char(text));

    [Fact]
    public void EachPlayIsCountedToldAndReported() => WithServer(server =>
    {
        GameEvent<int>.Register(ZLevelManager.EVENT_BUS_LEVEL_START, level => Layer.Diary.Add($"start {level}"));
        GameEvent<(string, string)>.Register(ZLevelManager.EVENT_BUS_LEVEL_FAILED, lost => Layer.Diary.Add($"lost {lost}"));
        GameEvent<(string, string, int)>.Register(ZLevelManager.EVENT_BUS_LEVEL_COMPLETE, won => Layer.Diary.Add($"won {won}"));
        LevelData.Instance.level = 7;
        Levels.OnLevelReady();
        // Two lost plays raise the count to 1 and then 2. The win after them comes without a start
        // of its own, so no third "start 7" is expected.
        for (int play = 0; play < 2; play++)
        {
            Levels.OnLevelStart();
            Levels.OnLevelResult(win: false, time: 9);
        }
        var boosters = new Dictionary<string, int> { ["hint"] = 2 };
        // Winning moves on to level 8 and sets the count of plays to 0, while the report still
        // names level 7, the one that was played.
        Levels.OnLevelResult(win: true, time: 60, boosters, score: 30, numberBuyMoreTime: 1);

        Assert.Equal(["start 7", "lost (7, 1)", "start 7", "lost (7, 2)", "won (7, 60, 30)"], Layer.Diary);
        Assert.Equal((8, 0, false), (LevelData.Instance.level, LevelData.Instance.playTimes, LevelData.Instance.startCurrentLevel));
        Assert.Equal((7, 2, "17"), ((int)server.Of("cs_level_result")[^1]["level"]!, (int)server.Of("cs_level_result")[^1]["numBooster"]!,
            (string?)server.Of("cs_level_result")[^1]["levelParam"]));
        // The caller's own dictionary gains the bought time. The report's numBooster is 2, so this
        // extra entry isn't counted there.
        Assert.Equal(1, boosters["buyMoreTime"]);
        Rig.Restart();
        Assert.Equal(8, LevelData.Instance.level);
    });

    [Fact]
    public void AProfileScreenIsToldThreeStatistics() => WithServer(server =>
    {
        foreach (string name in new[] { "highestlevel", "longeststreak", "oneshotwin" })
            GameEvent<(Sprite?, string, int)>.Register($"OnProfileStatisticUpdate_{name}", told => Layer.Diary.Add($"{told.Item2} {told.Item3}"));
        // The click makes the game ask the server, and Answer needs that request to reply to. The
        // single reply then feeds all three events.
        GameEvent<int>.Emit("OnProfileClick", 4711);
        server.Answer("cs_level_info_4_profile_req", "sc_level_info_4_profile_rsp", "{max_level: 12, win_strike: 4, one_time_shot: 9}");
        Assert.Equal(["Level 12", "Streak 4", "OneShot Win 9"], Layer.Diary);
    });
}
