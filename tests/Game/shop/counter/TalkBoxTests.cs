/*
 * Checks how the talk box types its lines, what a tap does at which moment, and when a talk's task
 * completes. Talk starts a list of lines and returns that task; the box moves on only through the
 * ticks that Shopfront gives it once a frame. A tap on a line still being typed completes it, and
 * a later one goes on to the next. Several tests set Clock.FixedStep to long frames, because slow
 * frames are where a tap could swallow a line unseen.
 */
namespace GameTests;

public class TalkBoxTests
{
    [Fact]
    public void OneTapEndsTheTypingAndTheNextGoesOnButNoneLosesALineThatHasJustCome() => Rig.Run(() =>
    {
        var box = new Shopfront().Talk;
        List<string> named = [];
        TalkLine[] lines = [new() { said = "A first line that is typed for more than a second" }, new() { said = "Hm." }, new() { who = "nam" }];
        // The callback notes whom the box asks a picture of. Zoe's two lines in a row give one
        // entry, and the third line, which has a speaker but no text, still gives "nam".
        var talk = box.Talk(lines, "zoe", who => who.With(named.Add), null);
        // Each tap comes so long after the one before. "Hm." is whole after 0.1 s.
        (double, int, bool)[] taps =
            [(0.2, 0, false), (0.5, 0, true), (0.1, 0, true), (0.5, 0, true), (0.2, 1, false), (0.3, 1, true), (0.4, 2, true), (1, 2, true)];
        foreach (var (after, line, whole) in taps)
        {
            Rig.Seconds(after);
            UiInput.Tap(new Vector2(10, 10));
            Assert.Equal((lines[line].said ?? "", whole), (box.LineText, box.LineOut));
        }
        Rig.Frames(2);
        box.AutoTap();
        // A closed box no longer takes taps, so the last one must return false.
        Assert.True(talk.IsCompleted && !box.Open && !UiInput.Tap(new Vector2(10, 10)));
        Assert.Equal(["zoe", "nam"], named);
    });

    /// <summary>The first line comes with the customer's next picture, which may take a while to paint.</summary>
    [Fact]
    public void ATapDuringTheSlowFrameInWhichALineComesDoesNothing() => Rig.Run(() =>
    {
        var box = new Shopfront().Talk;
        box.Talk([new TalkLine { said = "A first line" }, new TalkLine { said = "Second" }], "zoe", who => who, null);
        // One frame now lasts 2 s, longer than the line takes to type. The line must still begin
        // at its start instead of being complete in the frame that brought it.
        Clock.FixedStep = 2;
        Rig.Frames();
        UiInput.Tap(new Vector2(10, 10));
        Assert.Equal(("A first line", false), (box.LineText, box.LineOut));
    });

    [Fact]
    public void ALineThatATapHasCompletedStaysUntilItHasBeenOnTheScreenWhole() => Rig.Run(() =>
    {
        var box = new Shopfront().Talk;
        box.Talk([new TalkLine { said = new string('m', 300) }, new TalkLine { said = "Second" }], "zoe", who => who, null);
        Clock.FixedStep = 0.8f;
        Rig.Frames(4);
        Assert.False(box.LineOut);
        // The first tap completes the long line and the frame after it shows it whole. The second
        // tap goes on, which is seen only after another frame, hence "mmm" twice.
        foreach (string shown in new[] { "mmm", "mmm", "Sec" })
        {
            UiInput.Tap(new Vector2(10, 10));
            Assert.Equal(shown, box.LineText[..3]);
            Rig.Frames();
        }
    });

    [Fact]
    public void NoCustomerHasThePlayersTag() =>
        Assert.DoesNotContain(TalkBox.TagOf(TalkBox.Player), CastArt.Ids.Select(TalkBox.TagOf));

    [Fact]
    public void SlowFramesTypeALineAsLongAsQuickOnes() => Rig.Run(() =>
    {
        var box = new Shopfront().Talk;
        box.Talk([new TalkLine { said = "A first line that is typed for more than a second" }, new TalkLine { said = "Second" }], "zoe", who => who, null);
        // Five frames of 0.1 s make half a second, too short for this line. The tap then completes
        // it, and two more frames must not carry it on to the second.
        Clock.FixedStep = 0.1f;
        Rig.Frames(5);
        Assert.False(box.LineOut);
        UiInput.Tap(new Vector2(10, 10));
        Rig.Frames(2);
        Assert.Equal(("A first line that is typed for more than a second", true), (box.LineText, box.LineOut));
    });

    [Fact]
    public void AClickWhereTheMouseRestsGoesOnWhateverLiesThere() => Rig.Run(() =>
    {
        var box = new Shopfront().Talk;
        // The whole screen claims to mean something else, so a click goes on only because the
        // mouse was already resting at that point when the talk began.
        box.meansOther = _ => true;
        Vector2 rests = new(40, 60), elsewhere = new(300, 60);
        Input.ReportMouseMove(UiKit.World!.ToScreen(rests));
        Rig.Frames();
        box.Talk([new TalkLine { said = "First" }, new TalkLine { said = "Second" }], "zoe", who => who, null);
        Rig.Seconds(3);
        UiInput.Tap(elsewhere);
        Rig.Frames();
        Assert.Equal("First", box.LineText);
        UiInput.Tap(rests);
        Rig.Frames();
        Assert.Equal("Second", box.LineText);
    });

    /// <summary>
    /// A letter with its two accents appears in one step, and so does a character made of two
    /// UTF-16 units. A zero-width space after "&lt;" keeps the text from being read as a tag.
    /// </summary>
    [Theory]
    [InlineData("e\u0302\u0301b", new[] { "e\u0302\u0301", "e\u0302\u0301b" })]
    [InlineData("a\U0001F4F7", new[] { "a", "a\U0001F4F7" })]
    [InlineData("<b>", new[] { "<\u200B", "<\u200Bb", "<\u200Bb>" })]
    public void TypingNeverShowsHalfALetterOrOpensATag(string text, string[] steps) => Rig.Run(() =>
    {
        var box = new Shopfront().Talk;
        List<string> seen = [];
        box.Talk([new TalkLine { said = text }], "zoe", who => who, null);
        // The rest of the line is already in the text, but behind a tag that makes it transparent;
        // what stands before that tag is what the player sees. Several frames may show the same
        // step, hence Distinct below.
        for (; !box.LineOut; Rig.Frames())
            seen.Add(box.Line.Text.Split("<color=#00000000>")[0]);
        Assert.Equal(steps, seen.Distinct());
    });

    [Fact]
    public void DevanagariIsSetWholeAndUncovered() => Rig.Run(() =>
    {
        const string Line = "नमस्ते दुनिया";
        var box = new Shopfront().Talk;
        box.Talk([new TalkLine { said = Line }], "zoe", who => who, null);
        // In Devanagari the shape of a letter depends on its neighbours, so the text is set
        // complete from the start and only the number of visible characters grows.
        Assert.Equal((Line, 1), (box.Line.Text, box.Line.VisibleCharacters));
        Rig.Until(() => box.LineOut);
        Assert.Equal(TalkBox.AllVisible, box.Line.VisibleCharacters);
    });

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void ANewTalkEndsTheOldOneAndKeepsTheBox(double after) => Rig.Run(() =>
    {
        var box = new Shopfront().Talk;
        // The old task has to complete although its second line was never shown, or whoever waits
        // for it would be stuck. It is replaced once during typing and once with the first line
        // whole.
        var old = box.Talk([new TalkLine { said = "First" }, new TalkLine { said = "Never" }], "zoe", who => who, null);
        Rig.Seconds(after);
        var fresh = box.Talk([new TalkLine { said = "Other" }], "zoe", who => who, null);
        Rig.Seconds(1);
        Assert.Equal((true, false, "Other", true), (old.IsCompleted, fresh.IsCompleted, box.LineText, box.LineOut));
        box.Drop();
        Assert.True(fresh.IsCompleted);
    });

    [Fact]
    public void LinesThatWereHeardBeforeCanBeSkipped() => Rig.Run(() =>
    {
        var box = new Shopfront().Talk;
        TalkLine[] lines = [new() { said = "First" }, new() { said = "Second" }];
        box.Talk(lines, "zoe", who => who, null);
        // Without skippable there is no skip button and so no centre to tap.
        Assert.Null(box.SkipCentre);
        var talk = box.Talk(lines, "zoe", who => who, null, skippable: true);
        UiInput.Tap(box.SkipCentre!.Value);
        Assert.Equal((true, false, "First"), (talk.IsCompleted, box.Open, box.LineText));
    });
}
