/*
 * Plays each tape board from opening to closing through the real view, one after another, with the
 * automatic player as the finger. Every game must be won, leave no message and report its result
 * exactly once.
 */
using System.Collections;
using Testing;

namespace Velmora.MiniGames.Tests.Tape;

/// <summary>Whole games through the screen: the view, the session and the simulated finger or the mouse.</summary>
public class PlayTests
{
    [Fact]
    public void TheSolverWinsEveryBoardByTouch() => Rig.Run(() =>
    {
        for (int no = 1; no <= TapeGame.Count; no++)
        {
            List<MiniGameResult> results = [];
            MiniGameView view = Open(no, results);
            IEnumerator player = AutoPlayer.Play(view, dragFrames: 3);
            // Each check moves the player on by one step, and the wait ends when it has no more.
            Rig.Until(() => !player.MoveNext());
            Assert.True(view.Session.Won, $"board {no} isn't won");
            Assert.Null(view.Session.Message);
            Rig.Until(() => !MiniGames.IsOpen);
            Assert.Equal([MiniGameResult.Fixed], results);
        }
    });

    static MiniGameView Open(int board, List<MiniGameResult> results)
    {
        MiniGames.Open(new MiniGameRequest { Job = 7, Board = board, Done = results.Add });
        MiniGameView view = MiniGameView.Current!;
        // Makes sure the requested board was opened, not one picked by the job.
        Assert.Equal(board, ((TapeGame)view.Session.Game).Number);
        return view;
    }
}
