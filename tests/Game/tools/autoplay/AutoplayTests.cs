/*
 * Runs the automatic player against a small test device and reads its count of misses, its log and
 * the state of the parts. AtBox opens the device and attaches the bot, and Run plays one of its
 * routines to the end. Failures are provoked by keeping the bench's fingers busy or by a web
 * puzzle that never reports. The last tests need no bench and check the planning of strokes, paint
 * and stickers, the flattening of nested routines and the report's JSON.
 */
using System.Collections;
using System.Globalization;
using System.IO.Compression;
using Newtonsoft.Json.Linq;
using Velmora.MiniGames;

namespace GameTests;

/// <summary>The automatic player as an instrument: it must notice what doesn't work, say so, and never hang.</summary>
public class AutoplayTests
{
    /// <summary>
    /// The edit changes the device's data before the level opens. The second after it lets the
    /// scene settle.
    /// </summary>
    static (Autoplay bot, Level level) AtBox(Action<DeviceData>? edit = null)
    {
        var level = TestBench.Open(4, edit);
        Rig.Seconds(1);
        return (Bots.At(BenchGame.Instance!), level);
    }

    /// <summary>
    /// Takes the device apart and brings one part to the repair bench, where a further 1.5 s let it
    /// arrive.
    /// </summary>
    static Part ToBench(Autoplay bot, Level level, string id)
    {
        bot.Run(bot.TapWork(level.TornDown(), level.byId[id]));
        Rig.Seconds(1.5);
        return level.RepairBench.benchPart!;
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 1)]
    [InlineData(true, 5)]
    public void ItPlaysAJobWithoutAMissAndPuzzlesOnlyWhenLive(bool live, int speed) => Rig.Run(() =>
    {
        var (bot, level) = AtBox();
        (level.autoMode, bot.live, Speed.K) = (true, live, speed);
        // The same job must end without a miss whether the bot plays live or not, and also at five
        // times the speed.
        bot.Run(bot.PlayBench(level, 5));

        Assert.True(level.phase == Phase.Done && bot.misses == 0, $"{bot.log}");
        Assert.Equal(live, bot.log.ToString().Contains("repair board: tape played its right way"));
    });

    [Theory]
    [InlineData("tap", "lid", "miss: tap on lid did not take it off (point (")]
    [InlineData("hold", "s1", "miss: holding s1 did not take it out (point (")]
    [InlineData("drive", "s1", "miss: the screwdriver did not take s1 out; remove() [in True")]
    [InlineData("carry", "board", "miss: board carried to its place did not go in (point (")]
    [InlineData("screw", "s1", "miss: the screwdriver did not drive s1 in; install()")]
    public void AMoveThatDoesNotTakeIsAMissAndIsMadeGood(string gesture, string id, string line) => Rig.Run(() =>
    {
        // Without dirt or damage nothing but the gesture itself can go wrong.
        var (bot, level) = AtBox(record => record.game!.parts!.ForEach(part => (part.dirt, part.broken) = (null, false)));
        var part = level.byId[id];
        // Each gesture needs its part within reach: the lid comes off after both screws, the board
        // goes home only when it is out, and a screw can be driven in only after it was removed.
        level.TakeOut(gesture switch { "tap" => ["s1", "s2"], "carry" => ["s1", "s2", "lid", "board"], "screw" => ["s1"], _ => [] });
        bool wasIn = part.inDevice;
        List<string> told = [];
        bot.onMiss = (_, text) => told.Add(text);
        // With two fingers resting on the screen, the bench takes no third.
        level.Hands.Down(20, 1, 1, Level.Now);
        level.Hands.Down(21, 1, 200, Level.Now);

        bot.Run(gesture switch
        {
            "tap" => bot.TapPart(level, part),
            "hold" => bot.HoldScrew(level, part),
            "drive" => bot.DriveScrew(level, part),
            "carry" => bot.DragHome(level, part),
            _ => bot.DriveHole(level, part),
        });

        Assert.StartsWith(line, told[^1]);
        // Made good means that the part ends up where the gesture should have brought it: out if
        // it was in, in if it was out. Each miss must also have been told exactly once.
        Assert.Equal((told.Count, !wasIn), (bot.misses, part.inDevice));
    });

    [Fact]
    public void APartThatWillNotGetCleanIsGivenUpAndCleanedAtOnce() => Rig.Run(() =>
    {
        var (bot, level) = AtBox();
        var lid = ToBench(bot, level, "lid");
        // Two resting fingers again keep the bench from taking the bot's own, so the tool is never
        // picked up.
        level.Hands.Down(20, 1, 1, Level.Now);
        level.Hands.Down(21, 1, 200, Level.Now);
        bot.Run(bot.CleanBench(level, lid, 5));

        // The log must show the steps in this order: no tool, giving up after some 75 s, then the
        // miss. (?s) lets the pattern run across lines.
        Assert.Matches(@"(?s)tool was not picked up.*clean lid \(brush\): 75\.\d s \(not clean\).*miss: lid not clean", $"{bot.log}");
        Assert.True(bot.forcedClean && !lid.HasDirt);
    });

    [Fact]
    public void WhileItIsHeldCleaningLosesNoTime() => Rig.Run(() =>
    {
        var (bot, level) = AtBox();
        var lid = ToBench(bot, level, "lid");
        // The flag is static and outlives the bot, so it has to be switched off again below, which
        // also lets the cleaning finish.
        Autoplay.HoldClean = true;
        var cleaning = bot.StartRoutine(bot.CleanBench(level, lid, 5));
        Rig.Seconds(50);
        // After 50 s all of the dirt is still there, so the time spent waiting was not counted as
        // cleaning.
        Assert.Equal(1, level.Cleaning.CleanLeft, 0.01f);

        Autoplay.HoldClean = false;
        Rig.Until(() => cleaning.Done);
        Assert.True(bot.misses == 0 && !lid.HasDirt, $"{bot.log}");
    });

    /// <summary>A page that solves itself when it is asked to.</summary>
    sealed class Page(IWebViewOwner owner) : IWebView
    {
        public Texture? Picture => null;

        public void Resize(int width, int height) { }

        public void Run(string script)
        {
            if (script.Contains("\"auto\""))
                owner.OnMessage("done", """{"result":"fixed"}""");
        }

        public void Point(Vector2 at, PointerAct act) { }

        public void Dispose() { }
    }

    static void InstallPage()
    {
        byte[] page = PackOf("index.html"), puzzles = """[{"number":1,"tier":0}]"""u8.ToArray();
        // The checksums are taken from the very bytes that get installed, so that pack and entry
        // agree.
        var game = new WebGameEntry
        {
            key = "tape",
            zip = "tape.zip",
            sha256 = WebPack.Sha256(page),
            puzzles = new() { file = "p.json", sha256 = WebPack.Sha256(puzzles) },
        };
        WebPack.Install(WebGames.Root, game, page, puzzles);
        (WebGames.Index, WebGames.HasWebView, MiniGames.WebFirst) = (new() { games = [game] }, () => true, true);
    }

    static byte[] PackOf(string name)
    {
        using var packed = new MemoryStream();
        // The archive writes its directory only when it is disposed, so the inner using must end
        // before the bytes are taken. leaveOpen keeps the stream usable until then.
        using (var zip = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
            zip.CreateEntry(name);
        return packed.ToArray();
    }

    /// <summary>
    /// If the page reports its start, the bot has it solve itself and there is no miss. If it stays
    /// silent, the bot closes it, replaces the part and counts one. Either way the board is whole
    /// and no puzzle is left open.
    /// </summary>
    [Theory]
    [InlineData(true, "repair board: tape (HTML) played its right way", 0)]
    [InlineData(false, "miss: the HTML repair of board did not finish; closed, replace()", 1)]
    public void APuzzleThatDoesNotEndIsClosedAndItsPartSwapped(bool starts, string line, int misses) => Rig.Run(() =>
    {
        InstallPage();
        WebGameView.MakeView = (_, _, _, owner) =>
        {
            if (starts)
                owner.OnMessage("started", null);
            return new Page(owner);
        };
        var (bot, level) = AtBox();
        var board = ToBench(bot, level, "board");
        bot.Run(bot.SolveRepair(level));
        Rig.Seconds(1);

        Assert.Contains(line, $"{bot.log}");
        Assert.Equal((misses, false, false), (bot.misses, board.broken, MiniGames.IsOpen));
    });

    [Fact]
    public void AWaitEndsWhenTheJobsClockStopsUnderAPuzzle() => Rig.Run(() =>
    {
        var (bot, level) = AtBox();
        level.TornDown();
        var waiting = bot.StartRoutine(bot.Wait(20));
        // Working on the board opens a puzzle, under which the job's clock stands still. A wait
        // that went by that clock alone would never reach its 20 s.
        bot.Run(bot.TapWork(level, level.byId["board"]));
        Rig.Until(() => waiting.Done, seconds: 3);
        Assert.True(MiniGames.IsOpen);
    });

    [Fact]
    public void ItsSwitchesLeavePicturesOfARepairAWipesSpreadAndTheFinale() => Rig.Run(120, 213, () =>
    {
        string folder = Files.InData("shots");
        // The -jobs switch is given twice and the later value counts, as the names with job05
        // below show.
        Switches.Set("-shots", folder, "-tag", "X", "-jobs", "9", "-jobs", "5", "-repairshot", "-bleedshot", folder, "-finaleshots");
        var (bot, _) = AtBox();
        Assert.True(bot.ReadSwitches());
        bot.Run(bot.Play());

        var names = Directory.GetFiles(folder).Select(Path.GetFileName).ToList();
        string[] moments = ["2_bench", "4_badges", "4_cleaning", "4a_rubbing", "4z_rebuild", "5_repair", "5z_finale_29", "6_done"];
        Assert.All(moments, moment => Assert.Contains($"job05_testbox_{moment}X_engine.png", names));
        Assert.Equal(9, names.Count(name => name!.StartsWith("job05_testbox_lid_")));
        // Of a small screen, twice as large.
        Assert.Equal(240, Texture.Decode(File.ReadAllBytes(Path.Join(folder, "job05_testbox_2_benchX_engine.png")), "shot").Width);
        // The log on disk must be the same as the one in memory, to its last line.
        Assert.Equal($"{bot.log}", File.ReadAllText(Path.Join(folder, "autoplay-log-playerX.txt")));
        Assert.True(bot.misses == 0, $"{bot.log}");
    });

    /// <summary>
    /// A nested routine is entered and left within the same frame. Any other value costs one frame
    /// and is not waited for, which the delay without end proves: "inner ends" would never come
    /// otherwise.
    /// </summary>
    [Fact]
    public void NestingCostsNoFrameAndAnyOtherValueOne()
    {
        List<string> trace = [];
        for (var steps = Autoplay.Flatten(Outer()); steps.MoveNext();)
            trace.Add("frame");
        Assert.Equal(["outer", "inner", "frame", "inner ends", "outer ends"], trace);

        IEnumerator Outer()
        {
            trace.Add("outer");
            yield return Inner();
            trace.Add("outer ends");
        }

        IEnumerator Inner()
        {
            trace.Add("inner");
            yield return Task.Delay(Timeout.Infinite);
            trace.Add("inner ends");
        }
    }

    /// <summary>
    /// The expected order fits rows 30 high with halves rounded to the even row: 45 and 75 are 1.5
    /// and 2.5, both row 2, 90 is row 3, and 105 is 3.5, row 4. Even rows run by rising x, the odd
    /// one by falling x, so the tool never jumps back.
    /// </summary>
    [Fact]
    public void StrokesRunToAndFroWithHalvesInTheEvenRow() => Assert.Equal(
        [new(1, 75), new(2, 45), new(9, 90), new(3, 90), new(4, 105), new(5, 105)],
        ToolStroke.Serpentine([new(5, 105), new(3, 90), new(2, 45), new(4, 105), new(9, 90), new(1, 75)]));

    /// <summary>
    /// Time grows with distance but has a floor: 700 in 0.4 s is 1750 a second, at which 35 would
    /// take 0.02 s, yet 0.08 s is expected. The sponge adds three short legs at index 2 that it
    /// doesn't have at index 1.
    /// </summary>
    [Theory]
    [InlineData("vacuum", 35, 0, new[] { 0.08f })]
    [InlineData("vacuum", 700, 0, new[] { 0.4f })]
    [InlineData("brush", 900, 0, new[] { 0.14f })]
    [InlineData("sponge", 180, 1, new[] { 0.1f })]
    [InlineData("sponge", 180, 2, new[] { 0.1f, 0.04f, 0.05f, 0.03f })]
    public void EachToolHasItsPace(string tool, float distance, int index, float[] seconds) =>
        Assert.Equal(seconds, ToolStroke.ForCleaning(tool).Legs(Vector2.Zero, new Vector2(distance, 0), index).Select(leg => leg.seconds));

    [Fact]
    public void PaintGoesOnInRowsAndAStickerAsNearTheMiddleAsItHolds()
    {
        // The order of the points doesn't matter, only the area they span. A height of 50 is
        // divided into three steps of 16.67, which cut to whole numbers give 0, 16, 33 and 50, and
        // the direction changes with each row.
        var rows = Autoplay.PaintRows([new(100, 50), new(0, 0)]);
        Assert.Equal([(0, 100, 0), (100, 0, 16), (0, 100, 33), (100, 0, 50)], rows.Select(row => (row.start.X, row.end.X, (int)row.end.Y)));
        Assert.Equal((new Vector2(0, 7), new Vector2(400, 7), 0.5f), Assert.Single(Autoplay.PaintRows([new(0, 7), new(400, 7)])));

        // The test function stands for where a sticker holds. The nearest such spot to the middle
        // comes first; the others stay in the list as later attempts, the middle itself among
        // them.
        var spots = Autoplay.StickerSpots(offset => offset is { X: <= -30, Y: <= -15 });
        Assert.Equal((new Vector2(-30, -15), Vector2.Zero, 19), (spots[0], spots[6], spots.Count));
    }

    [Fact]
    public void AReportIsOneLineOfJsonWhateverItHoldsAndWhereverItIsWritten()
    {
        var report = new PersonaReport { persona = "a\"b", seconds = 1.26f, glare = 0.5f, longestLine = 41.6f };
        report.shots.Add(@"c:\shot.png");
        report.notes.Add("mặt \"trên\"\nnext");
        var usual = CultureInfo.CurrentCulture;
        // With a comma as the decimal sign, numbers written in the current culture would break the
        // JSON.
        CultureInfo.CurrentCulture = new CultureInfo("") { NumberFormat = { NumberDecimalSeparator = "," } };
        string json = report.Json();
        // Put back before the checks, so that a failing one doesn't leave the culture changed.
        CultureInfo.CurrentCulture = usual;

        Assert.StartsWith("""{"persona":"a'b","level":0,"key":"","finished":false,"seconds":1.3,""", json);
        Assert.Contains("""
            "longestLine":42,"counterSeconds":0.0,"miniGames":0,"miniSeconds":0.0,"billSeconds":0.0,"glare":0.500,
            """, json);
        Assert.EndsWith("""
            "crowdedTargets":0,"worstResidue":0.000,"residuePart":"","notes":["mặt 'trên'\nnext"],"misses":0}
            """, json);
        // Parsing it again shows that the line is valid JSON and that the backslash in the path
        // comes through unharmed.
        Assert.Equal((42, report.shots[0]), (JObject.Parse(json).Count, (string?)JObject.Parse(json)["shots"]![0]));
    }
}
