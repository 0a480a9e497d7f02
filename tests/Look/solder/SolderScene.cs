/*
 * Plays the solder puzzle with a simulated finger and takes five stages of it in each language.
 * Open starts a board, Trace draws along its joints, and the caller lifts the finger that Trace
 * returns. A stroke in progress can so be photographed before it is let go. View and Game look up
 * the current puzzle at each use, so they follow every new Open.
 */
using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Solder;

namespace Look;

/// <summary>The solder puzzle in both languages: at its start, in mid-play, won, teaching, and refusing a move.</summary>
sealed class SolderScene : Exhibit
{
    static MiniGameView View => MiniGameView.Current!;

    static SolderGame Game => (SolderGame)View.Session.Game;

    protected override void Show()
    {
        Resources.AddPainter("Tutorial/hand", PointingHand.Paint);
        MiniGames.CashSkipAllowed = () => true;
        foreach (string language in (string[])["en", "vi"])
        {
            L.Id = language;
            Open(L.Vi ? 166 : 156);
            Shoot($"{language}-start");
            // Thirteen joints make twelve strokes, the last of them stopped at 60 percent. The
            // range makes a new list, so Trace's change to the last joint stays out of the bot's
            // own.
            var finger = Trace(Game.Bot().order[..13], lastShare: 0.6f);
            Shoot($"{language}-play");
            finger.Lift();
            Rig.Seconds(0.1);
            Trace(Game.Bot().order).Lift();
            Rig.Seconds(0.9);
            Shoot($"{language}-won");

            Open(0, job: Tiers.TEACH);
            Rig.Seconds(1.5);
            Shoot($"{language}-teaching");
            Open(L.Vi ? 13 : 14, "diode,double");
            Rig.Seconds(1);
            Shoot($"{language}-lesson");

            Open(13);
            finger = Trace([Game.Data.pts[4], Game.Data.pts[1]], lastShare: 0.3f);
            Rig.Seconds(0.15);
            Shoot($"{language}-refusal");
            finger.Lift();
        }
    }

    static void Open(int board, string? lesson = null, int job = 14)
    {
        string part = L.Vi ? "Bo mạch nguồn" : "Power board";
        MiniGames.Open(new MiniGameRequest { Game = "solder", Job = job, Puzzle = job, Board = board, RuleLesson = lesson, Title = part });
        Rig.Seconds(0.5);
    }

    static TouchScreen.Finger Trace(List<Pt> joints, float lastShare = 1)
    {
        const int frames = 14;
        // Moves the end point in the caller's list, which must hold at least two joints. With a
        // share of 1 the end stays where it was.
        joints[^1] = Vector2.Lerp(joints[^2], joints[^1], lastShare);
        var finger = TouchScreen.Press(View.ScreenPointOfGame(joints[0]));
        Rig.Frames();
        foreach ((var from, var to) in joints.Zip(joints.Skip(1)))
        {
            // Draws a frame after every small move, so the game sees a continuous drag and not a
            // jump from joint to joint.
            for (int frame = 1; frame <= frames; frame++)
            {
                finger.MoveTo(View.ScreenPointOfGame(Vector2.Lerp(from, to, (float)frame / frames)));
                Rig.Frames();
            }
        }
        return finger;
    }
}
