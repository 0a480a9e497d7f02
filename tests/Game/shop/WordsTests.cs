/*
 * Checks the sentences that customers speak, mostly by comparing them with exact texts in a chosen
 * language. Wishing builds a level with wishes on it, CustomerLines turns these into requests or
 * complaints, and Heard joins the lines into one string. The greeting tests ask Welcome for its
 * lines and compare them with what Openings says over the jobs in JobInfo.All. Language, paint
 * mode, job colour and save data are static, so each test sets what it depends on inside Rig.Run.
 */
using System.Globalization;
using Newtonsoft.Json.Linq;
using Ask = Velmora.Player.Economy.Ask;

namespace GameTests;

public class WordsTests
{
    /// <summary>
    /// The lid wants paint in each level built here; the colour decides whether that is heard. With
    /// -1 the expected requests hold no paint sentence.
    /// </summary>
    static Level Wishing(int colour, string? stickersOn)
    {
        var level = TestBench.Open();
        var lid = level.byId["lid"];
        (lid.def.name, lid.def.nameVi, lid.style.paintWant) = ("Back cover", "Nắp lưng", true);
        (level.byId["board"].def.name, level.byId["board"].def.nameVi) = ("Board", "Bo mạch");
        // A dictionary throws on a null key, so null is turned into an empty one; when no part is
        // found, the ?. skips the assignment.
        level.byId.GetValueOrDefault(stickersOn ?? "")?.style.stickerWant = true;
        level.Styling.paintWantIx = colour;
        return level;
    }

    static string Heard(List<TalkLine> lines) => string.Join(" / ", lines.Select(line => line.Text));

    /// <summary>
    /// Stickers on the part that is also to be painted are asked for with "trên đó", without naming
    /// it again; on another part, or without a paint wish, the part is named. With bySide the
    /// sentences speak of back and front instead of the parts' names.
    /// </summary>
    [Theory]
    [InlineData("vi", 3, "toby", 1, null, false, "À, chú sơn lại nắp lưng màu xanh da trời cho cháu nữa nhé!")]
    [InlineData("vi", 4, "vera", 1, "lid", false, "Anh sơn giúp tôi nắp lưng màu xanh da trời nhé! / Tôi muốn thêm vài sticker trên đó nữa!")]
    [InlineData("en", 3, "toby", 5, "board", false,
        "Oh, and could you repaint the back cover bright orange? / Oh, and some stickers on the board, please.")]
    [InlineData("en", 3, "toby", -1, "lid", false, "Don't forget some stickers on the back cover!")]
    [InlineData("en", 2, "toby", 1, "lid", true, "Please paint the back sky blue. / And some stickers on the front too, please.")]
    [InlineData("en", 2, "toby", -1, null, false, "")]
    public void ACustomerAsksInTheirOwnWords(string lang, int jn, string who, int colour, string? stickers, bool bySide, string heard) =>
        Rig.Run(() =>
        {
            Lang.Set(lang);
            PaintCoat.Legacy = bySide;
            Assert.Equal(heard, Heard(CustomerLines.RequestLines(Wishing(colour, stickers), jn, who, "happy")));
        });

    [Fact]
    public void WhoeverWantsPaintOrStickersSaysSoInTheStory() => Rig.Run(() =>
    {
        foreach (var job in JobInfo.All)
        {
            var device = DeviceLoader.Load(job.key!)!;
            // Only the loaded data is read below, so the device can go before the next job brings
            // another.
            device.Unload();
            // A game that is null, or a list that is null, matches neither pattern and counts as
            // no wish.
            bool wishes = device.data.game is { paint.Count: > 0 } or { sticker.Count: > 0 };
            Assert.True(wishes == job.asks, $"job {job.job}, {job.key}");
        }
    });

    [Fact]
    public void AColourOfTheJobsOwnIsNamedInThePlayersLanguage() => Rig.Run(() =>
    {
        Styling.JobPaint = new Styling.Paint(0x2f6b4f, "#2f6b4f", "blackboard green", -1) { vi = "xanh bảng đen" };
        string In(string language)
        {
            Lang.Set(language);
            // The last index has to lead to the colour put into JobPaint above.
            return PaintWords.ColourWord(Styling.PAINTS.Length - 1);
        }
        // The paint carries its English and Vietnamese names only, so the German one has to be
        // looked up elsewhere.
        Assert.Equal(("blackboard green", "xanh bảng đen", "Tafelgrün"), (In("en"), In("vi"), In("de")));
    });

    /// <summary>
    /// Bad paint with a colour in wrongPaint is asked about by that colour, and without one it is
    /// called patchy. Stickers that are Bad are in the wrong place, while Skipped ones are missing.
    /// Right and None bring no complaint.
    /// </summary>
    [Theory]
    [InlineData(Ask.Right, "", Ask.Right, 1, "")]
    [InlineData(Ask.Bad, "sky blue", Ask.Bad, 1, "Wait, why isn't it sky blue? / Why aren't they on the back cover?")]
    [InlineData(Ask.Bad, "", Ask.Skipped, 2, "The paint's patchy, bits are still bare… / Wait, where are my stickers?")]
    [InlineData(Ask.Little, "", Ask.None, 3, "That's not even half painted…")]
    public void AWishThatWasNotMetIsComplainedOf(Ask paint, string wrong, Ask sticker, int jn, string heard) => Rig.Run(() =>
    {
        var level = Wishing(-1, "lid");
        // The results go in as a job's JSON, with each Ask as its number, so nothing has to be
        // painted for the test.
        level.Styling.LoadJob(new JObject { ["wrongPaint"] = wrong, ["paintAsk"] = (int)paint, ["stickerAsk"] = (int)sticker });
        Assert.Equal(heard, Heard(CustomerLines.Gripes(level, jn, "serious")));
    });

    [Theory]
    [InlineData("", false, false)]
    [InlineData("", true, true)]
    [InlineData("2001-01-01", false, true)]
    public void OnlyTheFirstCustomerOfANewDayWelcomesThePlayerBack(string last, bool played, bool due) => Rig.Run(() =>
    {
        Save.Data.lastTalkDay = last;
        Assert.Equal(due, Welcome.TakeWelcomeBack(played, out _));
        string today = Save.Data.lastTalkDay;
        // Winding the day back shows two things: a second call in the same run gives no welcome
        // even when the stored day is old, and it stores the current day again, which must still
        // be there after the restart.
        Save.Data.lastTalkDay = "2001-01-01";
        Assert.False(Welcome.TakeWelcomeBack(true, out _));
        Rig.Restart();
        Assert.Equal(today, Save.Data.lastTalkDay);
        Assert.False(Welcome.TakeWelcomeBack(true, out _));
    });

    /// <summary>After a flight west, the last day may be still to come.</summary>
    [Theory]
    [InlineData(-2, true)]
    [InlineData(-1, false)]
    [InlineData(1, false)]
    public void OnlyAfterADayWithoutPlayIsThePlayerToldThatTheShopWasShut(int lastDay, bool told) => Rig.Run(() =>
    {
        // Two days back leaves a whole day without play, whereas -1 means that the player was here
        // yesterday. The invariant culture keeps the machine's own calendar out of the text.
        Save.Data.lastTalkDay = DateTime.Now.AddDays(lastDay).ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        Assert.True(Welcome.TakeWelcomeBack(true, out bool wasShut));
        var said = JobInfo.All.SelectMany(job => Enumerable.Range(1, 6).Select(day => Openings.WelcomeLine(job, job.job, day, wasShut).Text));
        Assert.Equal(told, said.Any(text => text.Contains("yesterday")));
    });

    [Fact]
    public void ACustomerGreetsAsNewOnTheFirstVisitOnly() => Rig.Run(() =>
    {
        HashSet<string?> known = [];
        HashSet<string> heard = [];
        foreach (var job in JobInfo.All)
        {
            // Add is true only when a customer turns up for the first time, so the order of the
            // jobs decides which is the first visit. That visit has one line, and later ones may
            // use whatever seeds 0 to 5 give.
            string[] written = known.Add(job.who) ? [Welcome.Line(job.who, 0, firstVisit: true).text]
                : [.. Enumerable.Range(0, 6).Select(seed => Welcome.Line(job.who, seed, firstVisit: false).text).Distinct()];
            string[] said = [.. Enumerable.Range(1, 28).Select(day => Openings.WelcomeLine(job, job.job, day, wasShut: true).Text).Distinct()];
            Assert.Equal(written.Order(), said.Order());
            heard.UnionWith(said);
        }
        // All but the two that Vy, who comes once, has for another visit, and the one for strangers.
        Assert.Equal((36, 53 - 3), (JobInfo.All.Count, heard.Count));
    });

    [Fact]
    public void EveryCustomerHasGreetingsOfTheirOwnInBothLanguages() => Rig.Run(() =>
    {
        Assert.Equal(("You're back! My first stop today is your shop.", "happy"), Welcome.Line("zoe", 11, firstVisit: false));
        string?[] cast = [null, .. "zoe an lyra khai kiki hector toby milo amara tung vera walter claire lan hanh phuc vy".Split(' ')];
        HashSet<string> heard = [];
        foreach (string lang in (string[])["en", "vi"])
        {
            Lang.Set(lang);
            heard.UnionWith(cast.SelectMany(who => Enumerable.Range(-1, 4).Select(seed => Welcome.Line(who, seed, seed < 0).text)));
        }
        // Seed -1 asks for the first visit and 0 to 2 for later ones. Twice 53 texts can only come
        // out if no greeting reads the same in both languages.
        Assert.Equal(2 * 53, heard.Count);
    });
}
