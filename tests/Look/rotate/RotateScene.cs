/*
 * Brings the rotate game to chosen states and photographs them for a play strip and a lesson strip
 * in each language. Open starts a board, then Place or TurnUntil follows the plan from Game.Bot
 * and taps its tiles. View and Game are looked up at each use, so they follow the board opened
 * last.
 */
using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Rotate;

namespace Look;

/// <summary>The rotate puzzle at its start, half played, shorted and won; then its lessons and refusals, in both languages.</summary>
sealed class RotateScene : Exhibit
{
    protected override int StripColumns => 4;

    static MiniGameView View => MiniGameView.Current!;

    static RotateGame Game => (RotateGame)View.Session.Game;

    protected override void Show()
    {
        Open(65);
        Place(22);
        Shoot();

        Open(163);
        AddToStrip();
        Open(223, "vi");
        Place(11);
        AddToStrip();
        Open(32);
        TurnUntil(() => Game.shorted);
        AddToStrip();
        Open(340);
        // More than any plan holds, so Take returns the whole plan and the board is played
        // through.
        Place(int.MaxValue);
        AddToStrip();
        SaveStrip("play");

        foreach (string language in (string[])["en", "vi"])
        {
            Open(0, language, job: Tiers.TEACH);
            AddToStrip();
            Open(6, language, "usb");
            AddToStrip();
            Open(9, language, language == "en" ? "jumper" : "screw");
            AddToStrip();
            Open(12, language);
            TurnUntil(() => Game is { wrongColour: true, shorted: false });
            Tap(Game.Center(Game.SpotTile('U')));
            Rig.Seconds(0.3);
            AddToStrip();
            SaveStrip($"lessons-{language}");
        }
    }

    static void Open(int board, string language = "en", string? lesson = null, int job = 14)
    {
        Resources.AddPainter("Tutorial/hand", PointingHand.Paint);
        MiniGames.CashSkipAllowed = () => true;
        L.Id = language;
        string part = L.Vi ? "Bo mạch đèn" : "Lamp board";
        MiniGames.Open(new MiniGameRequest { Game = "rotate", Job = job, Board = board, RuleLesson = lesson, Title = part });
        Rig.Seconds(0.5);
    }

    static void Tap(Pt at)
    {
        TouchScreen.Tap(View.ScreenPointOfGame(at));
        Rig.Frames(3);
    }

    /// <summary>Turns so many tiles into their places, from the sources outwards.</summary>
    static void Place(int tiles)
    {
        // Tiles that need no taps still count towards the number if the plan lists them.
        foreach (var tile in Game.Bot().Take(tiles))
        {
            for (int tap = 0; tap < tile.taps; tap++)
                Tap(new Pt(tile.x, tile.y));
        }
        Rig.Seconds(0.5);
    }

    /// <summary>Plays mostly well and sometimes at random, until something has gone wrong in this way.</summary>
    static void TurnUntil(Func<bool> wrong)
    {
        // The fixed seed repeats the same random choices on each call.
        var random = new Random(1);
        // The limit ends the loop even if the wanted state has not come up.
        for (int taps = 0; taps < 5000 && !wrong(); taps++)
        {
            // Asked again before each tap, since the last one may have changed what is left to
            // turn.
            var plan = Game.Bot();
            // About one tap in four is random, and so is each tap while fewer than three tiles
            // need turning, which holds the board back from being solved. That second test also
            // means First finds a tile whenever it is called.
            bool careless = random.Next(4) == 0 || plan.Count(step => step.taps > 0) < 3;
            var tile = careless ? plan[random.Next(plan.Count)] : plan.First(step => step.taps > 0);
            Tap(new Pt(tile.x, tile.y));
        }
        Rig.Seconds(0.6);
    }
}
