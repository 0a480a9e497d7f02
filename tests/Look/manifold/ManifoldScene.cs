/*
 * Takes one kind of number lock through a whole game in each language, by touch. The constructor's
 * values choose the boards, the number of solver moves and the lesson, while Variants lists the
 * kinds. Show plays the main board, with AddInMidMove for a held finger and Slip for a move to be
 * refused, and then opens the first board with its lesson.
 */
using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Manifold;

namespace Look;

/// <summary>
/// One kind of number lock. In each language: at its start, in mid-play, refusing a move and won; then its lesson's card and hand,
/// for which the kind's first board stands.
/// </summary>
sealed class ManifoldScene(string kind, int first, int board, int moves, string lesson) : PuzzleScene<ManifoldGame>
{
    public ManifoldScene() : this("keypad", 3, 115, 6, "keypad")
    {
    }

    public override string Name => $"manifold-{kind}";

    public override IEnumerable<Exhibit> Variants =>
    [
        this,
        new ManifoldScene("jam", 1, 1, 1, "dial"),
        new ManifoldScene("call", 2, 2, 2, "call,dial"),
        new ManifoldScene("log", 6, 113, 2, "log"),
        new ManifoldScene("lock", 4, 10, 10, "lock"),
        new ManifoldScene("suitcase", 5, 9, 2, "suitcase"),
        new ManifoldScene("safe", 7, 15, 2, "safe"),
        new ManifoldScene("oldsafe", 11, 65, 2, "oldsafe"),
    ];

    /// <summary>
    /// Each language adds six pictures, four of the main board and two of the lesson, so each row
    /// holds one language.
    /// </summary>
    protected override int StripColumns => 6;

    protected override void Show()
    {
        foreach (string language in Languages)
        {
            Open(board, language);
            AddAfter(3);
            Play(moves);
            AddInMidMove();
            // The lifted move may still be running, and Slip's touch has to meet a lock at rest.
            Rig.Until(() => !Game.Busy);
            Slip();
            AddAfter(0.1);
            Play();
            // A static switch, so it is turned off again before the next board opens.
            ManifoldGame.ShowJobStrip = true;
            AddAfter(1.15);
            ManifoldGame.ShowJobStrip = false;

            Open(first, language, lesson, job: first == 1 ? Tiers.TEACH : 14);
            AddToStrip();
            AddAfter(kind switch { "lock" => 3.1, "suitcase" => 4.7, _ => 4 });
        }
    }

    void AddInMidMove()
    {
        Rig.Until(() => Game.NextStroke() != null);
        var stroke = Game.NextStroke()!;
        // A stroke of more than two points is cut after the third; a shorter one stops at 85% of
        // its way, so from 100 to 200 it rests at 185.
        var finger = Hold(stroke.Count > 2 ? [.. stroke.Take(3)] : [stroke[0], Vector2.Lerp(stroke[0], stroke[^1], 0.85f)]);
        AddAfter(0.05);
        finger.Lift();
        Rig.Frames(2);
    }

    void Slip()
    {
        switch (kind)
        {
            case "keypad":
                Tap(Game.KeyAt(6));
                break;
            case "jam" or "log" or "call":
                // A call takes two drags of the same digit, the others one. Each waits until the
                // lock has finished the last.
                for (int digit = 0; digit < (kind == "call" ? 2 : 1); digit++)
                {
                    Rig.Until(() => !Game.Busy);
                    Drag(Game.Dialling(1));
                }
                break;
            case "lock":
                Tap(Game.KeyAt(0));
                Tap(Game.KeyAt(0));
                break;
            case "suitcase":
                Tap(Game.ValiBtn.Centre);
                break;
            default:
                Drag(Game.Spinning(12));
                Tap(Game.HandleBox.Centre);
                break;
        }
    }
}
