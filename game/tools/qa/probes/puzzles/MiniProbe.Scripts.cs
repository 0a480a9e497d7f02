/*
 * Scripts the moves of one finger for each puzzle game and for buying a skip. ScriptOf picks the
 * script; each one first makes wrong moves, partly wrapped in Answered to check that the game
 * reacts, and then solves the puzzle from the plan that the game's own Bot gives. The gestures
 * come down to Press, Slide and Up on one shared finger, so a press has to be ended by Up before
 * the next. Points of a game go through ScreenOf, while TapStage places the shell's buttons.
 */
using System.Collections;
using Velmora.MiniGames;
using Velmora.MiniGames.Rotate;
using Velmora.MiniGames.Solder;
using Velmora.MiniGames.Tape;
using Velmora.MiniGames.Traces;
using Puzzles = Velmora.MiniGames.MiniGames;
using StageFit = Velmora.MiniGames.StageFit;

namespace Velmora.Tools;

// What the finger does in each game. Points are the game's own; speeds are its units a second.
public sealed partial class MiniProbe
{
    const float TapSeconds = 0.06f;
    /// <summary>
    /// Ends the turning of a strip whose plan doesn't stop asking for taps.
    /// </summary>
    const int MostTurns = 6;

    Func<string, IEnumerator>? ScriptOf(string game) => game switch
    {
        "traces" => Traces,
        "rotate" => Rotate,
        "tape" => Tape,
        "solder" => Solder,
        _ => null,
    };

    IEnumerator Traces(string tag)
    {
        var plan = ((TracesGame)Session!.Game).Bot();
        Begin(tag + "_wrong");
        // A point in the middle of the wire, neither its start nor its end, so there have to be
        // three.
        if (plan[0].Count > 2)
            yield return Tap(plan[0][1]);
        yield return Wait(0.3f);
        // Drags from the first wire's start to the second's, so it takes two wires.
        if (plan.Count > 1)
            yield return Answered("a wire led to another one's pin", Blocked(plan[0][0], plan[1][0], tag));
        End();

        Begin(tag + "_restart");
        // The plan was drawn up before the wrong moves, so the board is restarted before it is
        // played.
        yield return TapStage(Session?.RestartBox, TapSeconds);
        yield return Wait(0.5f);
        End();

        Begin(tag + "_solve");
        for (int wire = 0; wire < plan.Count; wire++)
        {
            yield return Down(plan[wire][0]);
            yield return Wait(0.08f);
            yield return Slide(380, plan[wire]);
            if (wire == 0)
                yield return Still(tag + "_drag");
            yield return Wait(0.1f);
            yield return Up();
            yield return Wait(0.25f);
        }
        End();
    }

    IEnumerator Blocked(Pt from, Pt to, string tag)
    {
        yield return Down(from);
        yield return Slide(300, [to]);
        yield return Still(tag + "_blocked");
        yield return Wait(0.3f);
        yield return Up();
        yield return Wait(0.4f);
    }

    IEnumerator Rotate(string tag)
    {
        var game = (RotateGame)Session!.Game;
        game.SkipIntro();
        var plan = game.Bot();
        Begin(tag + "_wrong");
        // A tile that needs no taps is already right. Four taps turn it all the way round, so it
        // ends as it was and the plan still holds; with no such tile FindIndex gives -1 and the
        // test is left out.
        int right = plan.FindIndex(tile => tile.taps == 0);
        if (right >= 0)
            yield return Answered("a whole turn of a tile", Taps(plan[right], 4, 0.18f));
        yield return Wait(0.3f);
        End();

        Begin(tag + "_solve");
        foreach (var tile in plan)
            yield return Taps(tile, tile.taps, 0.16f);
        End();
    }

    IEnumerator Taps(RotateGame.BotTile tile, int count, float pause)
    {
        for (int tap = 0; tap < count; tap++)
        {
            yield return Tap(new Pt(tile.x, tile.y));
            yield return Wait(pause);
        }
    }

    IEnumerator Tape(string tag)
    {
        var game = (TapeGame)Session!.Game;
        Begin(tag + "_wrong");
        var plan = game.Bot();
        if (plan.Count > 1)
            yield return Answered("a strip laid in another one's place", Drop(plan[0].press, new Pt(0, -60), plan[1].drop, 500, 0.5f, tag + "_hold"));
        // Asks for the plan anew, since the drop above may have moved the first strip.
        yield return Answered(
            "a strip let go beside the board", Drop(game.Bot()[0].press, new Pt(10, -10), new Pt(195, 112), 600, 0.6f, still: null));
        End();

        Begin(tag + "_solve");
        for (int i = 0; i < plan.Count; i++)
        {
            // Each move can change what is left to do, so the plan is asked for again before each
            // strip and after each tap. If it reads 2 taps, then 1, then 0, the strip is tapped
            // twice and then dragged.
            var step = game.Bot()[i];
            int taps = 0;
            for (; step.taps >= 1 && taps < MostTurns; step = game.Bot()[i])
            {
                taps++;
                yield return Tap(step.press);
                yield return Wait(0.3f);
            }
            if (taps == MostTurns)
                continue;
            yield return Down(step.press);
            yield return Slide(520, [step.press.Moved(0, -12), step.drop]);
            yield return Wait(0.12f);
            yield return Up();
            yield return Wait(0.3f);
        }
        End();
    }

    /// <summary>
    /// The parameter by is an offset from press, while at is the goal itself. Without a name in
    /// still there's neither a picture nor the pause before it.
    /// </summary>
    IEnumerator Drop(Pt press, Pt by, Pt at, float speed, float pause, string? still)
    {
        yield return Down(press);
        yield return Slide(speed, [press.Moved(by.x, by.y), at]);
        if (still != null)
        {
            yield return Wait(0.15f);
            yield return Still(still);
        }
        yield return Up();
        yield return Wait(pause);
    }

    IEnumerator Solder(string tag)
    {
        var stroke = ((SolderGame)Session!.Game).Bot().order;
        yield return Still(tag + "_lesson");
        Begin(tag + "_wrong");
        yield return Answered("a tap beside the joints", TapAside(FarFrom(stroke), tag));

        yield return Down(stroke[0]);
        yield return Wait(0.2f);
        yield return Slide(380, [stroke[1]]);
        yield return Wait(0.1f);
        // Only the lifting is inside Answered, so sounds made while the stroke was being laid
        // don't count as the answer.
        yield return Answered("a stroke that is broken off", BreakOff(tag));
        End();

        Begin(tag + "_solve");
        yield return Down(stroke[0]);
        yield return Wait(0.25f);
        // The finger already rests on joint 0 and stays down to the last, so it is all one stroke.
        for (int i = 1; i < stroke.Count; i++)
        {
            yield return Slide(400, [stroke[i]]);
            if (i == 1)
                yield return Still(tag + "_laying");
            yield return Wait(0.05f);
        }
        yield return Up();
        End();
    }

    IEnumerator TapAside(Pt at, string tag)
    {
        yield return Tap(at);
        yield return Wait(0.4f);
        yield return Still(tag + "_touchjoint");
    }

    IEnumerator BreakOff(string tag)
    {
        yield return Up();
        yield return Wait(0.3f);
        yield return Still(tag + "_onestroke");
        yield return Wait(0.9f);
    }

    /// <summary>The place on the panel that is farthest from all joints.</summary>
    static Pt FarFrom(List<Pt> joints)
    {
        var panel = Board.PANEL;
        // Any distance beats -1, so the first place tried is taken until a better one comes; of
        // equal places the first stays. The joints mustn't be empty, or Min throws.
        var (best, at) = (-1f, new Pt(panel.x + 40, panel.y + 40));
        for (float y = panel.y + 30; y < 560; y += 15)
        {
            for (float x = panel.x + 30; x < panel.x + panel.w - 30; x += 15)
            {
                float distance = joints.Min(joint => Vector2.Distance(joint, new Pt(x, y)));
                if (distance > best)
                    (best, at) = (distance, new Pt(x, y));
            }
        }
        return at;
    }

    /// <summary>Skips by cash, once without any and once with enough.</summary>
    IEnumerator Buy()
    {
        var before = Puzzles.CashSkipAllowed;
        Puzzles.CashSkipAllowed = () => true;
        wallet = 0;
        yield return BuyPoor();
        wallet = FullWallet;
        yield return BuyRich();
        Puzzles.CashSkipAllowed = before;
    }

    IEnumerator BuyPoor()
    {
        Log("buy, no cash:");
        yield return Open("tape", 0, "buy_poor");
        yield return Still("buy_poor_before");
        Begin("buy_poor_tap");
        yield return TapCash();
        yield return Wait(0.1f);
        yield return Still("buy_poor_after");
        yield return Wait(1.2f);
        End();
        string end = $"still open {Session != null}, result {ResultName}";
        // A refusal leaves the game open and without a result, which is why the script has to
        // close it itself afterwards.
        if (Session != null && result == null)
            Log("  " + end);
        else
            Fail("  FAIL: an empty wallet isn't refused: " + end);
        Puzzles.Close();
        yield return Wait(0.4f);
    }

    IEnumerator BuyRich()
    {
        Log("buy, with cash:");
        yield return Open("rotate", 0, "buy_rich");
        Begin("buy_rich_tap");
        yield return TapCash();
        yield return Wait(0.6f);
        yield return Still("buy_rich_demo");
        double began = Clock.Real;
        // A bought skip closes the game on its own; if that hasn't happened after 10 s, the result
        // and the cash decide below.
        yield return Until(() => Session == null, 10);
        string end = $"closed after {Clock.Real - began:0.0} s, result {ResultName}, cash left {Puzzles.Cash}";
        if (result == MiniGameResult.Bought && Puzzles.Cash < FullWallet)
            Log("  " + end);
        else
            Fail("  FAIL: the skip wasn't bought: " + end);
        End();
    }

    /// <summary>A game says something to every move: by a sound or by its line.</summary>
    IEnumerator Answered(string what, IEnumerator move)
    {
        // Read before the move, because the move only starts when it is yielded. A new answer or a
        // message still up at the end will do; a closed game has no message.
        int before = answers;
        yield return move;
        if (answers == before && Session?.Message == null)
            Fail($"  FAIL: {what} gets no answer");
    }

    IEnumerator Press(Vector2 screen)
    {
        finger = TouchScreen.Press(screen);
        yield return null;
    }

    IEnumerator Down(Pt at) => Press(ScreenOf(at));

    IEnumerator Up()
    {
        finger?.Lift();
        yield return Frames(2);
    }

    IEnumerator Tap(Pt at) => Tap(ScreenOf(at), TapSeconds);

    IEnumerator Tap(Vector2 screen, float seconds)
    {
        yield return Press(screen);
        yield return Wait(seconds);
        yield return Up();
    }

    IEnumerator TapCash() => TapStage(Session?.CashBox, 0.15f);

    /// <summary>The middle of one of the shell's own buttons.</summary>
    IEnumerator TapStage(Box? button, float seconds) => Tap(StageFit.OfScreen.ToScreen((button ?? NoBox).Centre), seconds);

    IEnumerator Slide(float speed, List<Pt> points)
    {
        foreach (var point in points)
        {
            var goal = ScreenOf(point);
            while (finger is { Pressed: true } && Vector2.Distance(finger.Position, goal) > 0.5f)
            {
                // From game units to screen pixels: 380 units a second at scale 2 and 1/60 s is
                // 380 * 2 / 60 = 12.7. The floor of 1/120 s keeps the finger moving in a frame
                // with no time.
                float step = speed * StageFit.OfScreen.Scale * MathF.Max(Clock.UnscaledDelta, 1 / 120f);
                var left = goal - finger.Position;
                // The last step lands on the goal itself, so the finger can't swing to and fro
                // across it.
                finger.MoveTo(left.Length() <= step ? goal : finger.Position + Vector2.Normalize(left) * step);
                yield return null;
            }
        }
    }

    /// <summary>The game may have closed meanwhile; the finger then goes on where it would have been.</summary>
    static Vector2 ScreenOf(Pt point) =>
        MiniGameView.Current?.ScreenPointOfGame(point)
        ?? StageFit.OfScreen.ToScreen(new Pt(point.x + (StageFit.OfScreen.StageW - MiniSession.GameW) / 2, point.y));
}
