/*
 * Checks how a board note breaks, shrinks and expires. The notes measure their text only when
 * drawn, so each test shows a message and draws it before reading its lines.
 */
namespace MiniGameTests;

public class BoardNoteTests
{
    const float LineRoom = 308;

    [Theory]
    [InlineData("ab", 1, 1)]
    [InlineData("word ", 16, 2)]
    [InlineData("w", 40, 2)]
    [InlineData("§1", 11, 2)]
    public void AMessageIsBrokenToFitEvenWithoutSpacesAndThenGoes(string piece, int times, int lines) => Rig.Run(() =>
    {
        int pictures = 0;
        var note = BoardNote.Banner(400, LineRoom, stays: 2, (_, _, _) => pictures++);
        using var ctx = new VCanvas(new MiniFonts());
        note.Show(string.Concat(Enumerable.Repeat(piece, times)), bad: false);
        // The note stays for 2 seconds: it is still there at 1.9 and gone at 2.1.
        note.Tick(1.9f);
        note.Draw(ctx);
        // Each §1 must call the picture painter once, so 11 of them give 11 pictures, while plain
        // text gives none.
        Assert.Equal((lines, piece[0] == '§' ? times : 0), (note.Lines, pictures));
        Assert.InRange(note.Width, 1, LineRoom);

        note.Tick(0.2f);
        Assert.Equal((null, 0), (note.Text, note.Lines));
    });

    [Fact]
    public void AStripShrinksItsTextRatherThanTakeAThirdLine() => Rig.Run(() =>
    {
        using var ctx = new VCanvas(new MiniFonts()) { Font = new FontSpec(FontFace.SysUI, 700, 12.5f) };
        string line = "word word word word";
        // The strip is just 25 wider than one line, so the trailing a would need a third line at
        // full size.
        var note = BoardNote.Strip(new Box(0, 0, ctx.MeasureText(line) + 25, 44), Colour.White);
        note.Show($"{line} {line} a", bad: true);
        note.Draw(ctx);
        Assert.Equal(2, note.Lines);
    });
}
