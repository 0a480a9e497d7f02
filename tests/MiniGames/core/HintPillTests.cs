/*
 * Checks the pill that shows a puzzle's hint, and the hints themselves, over many games, jobs and
 * languages. Two tests draw a MiniSession on a canvas and then read the pill's box and rows; the
 * one about capitals only starts the games and reads BoardHint. The language and the board are
 * static settings, so they are set before the game that uses them is made or started.
 */
namespace MiniGameTests;

public class HintPillTests
{
    public static TheoryData<string> Games => [.. MiniGames.Keys, .. MiniGames.ExtraKeys, .. MiniGames.NewKeys];

    [Theory]
    [MemberData(nameof(Games))]
    public void ThePillLiesOnTheBoardAndNoRowEndsInALooseDot(string key) => Rig.Run(() =>
    {
        using var ctx = new VCanvas(new MiniFonts());
        foreach (string language in new[] { "en", "vi", "de", "ar" })
        {
            foreach (int job in new[] { Tiers.TEACH, 7, 14, 15, 20 })
            {
                L.Id = language;
                var session = new MiniSession(MiniGames.Make(key), job, job, 0, () => "Fix it");
                // Only Update can bring the card down, so a game that kept it up would hang the
                // test here.
                while (session.Game.CardUp)
                    session.Update(0.05f, 0.05f, 0);
                session.Update(0.05f, 0.25f, 0);
                ctx.Reset();
                session.Draw(ctx);
                (var pill, var board) = (session.PillBox, session.Game.WinPanel.Grown(-9));
                Assert.True(
                    pill.x >= board.x && pill.Right <= board.Right && pill.y >= board.y, $"{language} {job}: {pill} is off {board}");
                // Trimming spaces and dots must change nothing, which shows that no separator was
                // left at the end of a row where the text was broken.
                Assert.All(session.PillRows, row => Assert.Equal(row.Trim(' ', '·'), row));
                // Text from right to left is drawn in changed order. Turned back and freed of
                // brackets, the first row must start with the hint's first word, or the rows would
                // be stacked in the wrong order.
                if (L.RightToLeft && session.Game.BoardHint is { } hint)
                    Assert.StartsWith(Typed(hint).Split(' ')[0], Typed(session.PillRows[0]));
            }
        }

        static string Typed(string drawn) => Terms.UnfixRightToLeft(drawn).Replace("[", "").Replace("]", "");
    });

    [Theory]
    [MemberData(nameof(EveryLanguageTests.Languages), MemberType = typeof(EveryLanguageTests))]
    [InlineData("en")]
    public void AHintBeginsWithACapital(string language) => Rig.Run(() =>
    {
        L.Id = language;
        foreach (string key in (string[])[.. MiniGames.Keys, .. MiniGames.ExtraKeys, .. MiniGames.NewKeys])
        {
            for (int board = 1; board <= TieredGame.BoardCount; board++)
            {
                (var game, MiniGames.Board) = (MiniGames.Make(key), board);
                game.Start(7, 0);
                // A missing or empty hint doesn't match and is passed over. Letters of scripts
                // without capitals aren't lower case, so they pass as well.
                if (game.BoardHint?.TrimStart('[') is [var first, ..])
                    Assert.False(char.IsLower(first), $"{key}: {game.BoardHint}");
            }
        }
    });

    [Theory]
    [InlineData("solder", "All soldered")]
    [InlineData("paste", "Chip 1/1")]
    public void AWonPuzzleAsksForNothingMore(string key, string reached) => Rig.Run(() =>
    {
        using var ctx = new VCanvas(new MiniFonts());
        var session = new MiniSession(MiniGames.Make(key), Tiers.TEACH, 20, 0, () => "Fix it");
        // Set by hand, so the rows must follow from the win alone, without any touch or passing
        // time.
        session.Game.Won = true;
        session.Draw(ctx);
        Assert.Equal([reached, ""], session.PillRows);
    });
}
