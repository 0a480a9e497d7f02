namespace GameTests;

public class TalkBoxTests
{
    [Fact]
    public void OneTapEndsTheTypingAndTheNextGoesOn() => Rig.Run(() =>
    {
        var box = new Shopfront().Talk;
        List<string> named = [];
        TalkLine[] lines = [new() { said = "A long first line" }, new() { said = "Second" }, new() { who = "nam" }];
        var talk = box.Talk(lines, "zoe", who => who.With(named.Add), null);
        foreach (var (text, whole) in new[] { ("A long first line", true), ("Second", false), ("Second", true), ("", true) })
        {
            Rig.Frames();
            UiInput.Tap(new Vector2(10, 10));
            Assert.Equal((text, whole), (box.LineText, box.LineOut));
        }
        box.AutoTap();
        Assert.True(talk.IsCompleted && !box.Open && !UiInput.Tap(new Vector2(10, 10)));
        Assert.Equal(["zoe", "nam"], named);
    });

    [Theory]
    [InlineData("e\u0302\u0301b", new[] { "e\u0302\u0301", "e\u0302\u0301b" })]
    [InlineData("a\U0001F4F7", new[] { "a", "a\U0001F4F7" })]
    [InlineData("<b>", new[] { "<\u200B", "<\u200Bb", "<\u200Bb>" })]
    public void TypingNeverShowsHalfALetterOrOpensATag(string text, string[] steps) => Rig.Run(() =>
    {
        var box = new Shopfront().Talk;
        List<string> seen = [];
        box.Talk([new TalkLine { said = text }], "zoe", who => who, null);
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
        Assert.Null(box.SkipCentre);
        var talk = box.Talk(lines, "zoe", who => who, null, skippable: true);
        UiInput.Tap(box.SkipCentre!.Value);
        Assert.Equal((true, false, "First"), (talk.IsCompleted, box.Open, box.LineText));
    });
}
