/*
 * Plays the puzzles in MiniGames.Keys and MiniGames.ExtraKeys to a win in one language after
 * another, and gathers the terms reported through Terms.Missed on the way. The theory takes its
 * languages from the text files and hands each new session to SessionPlayer, which makes some
 * slips, begins the puzzle again and follows the game's own solution. It also draws at intervals,
 * so that text looked up only while drawing is asked for too. Terms.Missed is static, so the
 * handler must come off again even when a game fails.
 */
namespace MiniGameTests;

public class EveryLanguageTests
{
    /// <summary>
    /// The file name is the language id, so a new text file adds a test case by itself. Ordinal
    /// order doesn't depend on the machine's culture.
    /// </summary>
    public static TheoryData<string> Languages => [.. Directory.GetFiles(Path.Join(Resources.ContentFolder, "texts"), "*.txt")
        .Select(file => Path.GetFileNameWithoutExtension(file)!).Where(language => language != "en").Order(StringComparer.Ordinal)];

    /// <summary>Each puzzle's first board, with some slips, and then played to its end.</summary>
    [Theory]
    [MemberData(nameof(Languages))]
    public void NoPuzzleFallsBackToEnglish(string language) => Rig.Run(() =>
    {
        // A set, because the same term can be missed on many frames and should be listed once.
        var missed = new SortedSet<string>();
        void Note(string term, string from) => missed.Add($"{term} ({from})");
        Terms.Missed += Note;
        try
        {
            using var ctx = new VCanvas(new MiniFonts());
            foreach (string key in (string[])[.. MiniGames.Keys, .. MiniGames.ExtraKeys])
            {
                // Set before the game is made, so that text looked up while it is being built is
                // in this language too.
                L.Id = language;
                using var session = new MiniSession(MiniGames.Make(key), Tiers.TEACH, 20, 0, () => "Fix it");
                new SessionPlayer(session, ctx).Play();
                Assert.True(session.Won, $"{key} wasn't won.");
            }
        }
        finally
        {
            Terms.Missed -= Note;
        }
        // Vietnamese stands beside the English in the code.
        if (language != "vi")
            Assert.Empty(missed);
    });

    /// <summary>Presses where a stranger might, and then follows the game's own solution.</summary>
    sealed class SessionPlayer(MiniSession session, VCanvas ctx)
    {
        const float Step = 1 / 30f;

        static readonly Pt[] Slips = [new(195, 420), new(120, 330), new(270, 330), new(120, 520), new(270, 520), new(195, 250)];

        float time;
        int frames;

        public void Play()
        {
            Run(1);
            foreach (var at in Slips)
                Drag([at, new Pt(at.x + 45, at.y + 12)]);
            Run(3);
            // The slips may have changed the board, so the puzzle is begun again before its
            // solution is followed.
            session.Begin();

            // The stage point of the last press or move, or null while nothing is held; it tells a
            // new press from a move.
            Pt? held = null;
            for (int tries = 0; !session.Won && tries < 4000; tries++)
            {
                // The pattern fails on null, so a game that offers no pointer step falls through
                // to its next stroke, and then to plain waiting.
                if (session.Game.NextPointer(Step) is var (at, down))
                {
                    var place = Stage(at);
                    if (down && held == null)
                        session.PointerDown(place);
                    else if (down)
                        session.PointerMove(place);
                    else if (held is { } last)
                        session.PointerUp(last);
                    held = down ? place : null;
                    Run(Step);
                }
                else if (session.Game.NextStroke() is [_, ..] stroke)
                {
                    Drag([.. stroke.Select(Stage)]);
                }
                else
                {
                    Run(Step);
                }
            }
            Run(1);
        }

        Pt Stage(Pt inGame) => new(inGame.x + session.OffX, inGame.y);

        void Drag(Pt[] way)
        {
            session.PointerDown(way[0]);
            Run(Step);
            foreach (var (from, to) in way.Zip(way.Skip(1)))
            {
                for (int part = 1; part <= 8; part++)
                {
                    session.PointerMove(new Pt(from.x + (to.x - from.x) * part / 8, from.y + (to.y - from.y) * part / 8));
                    Run(Step);
                }
            }
            session.PointerUp(way[^1]);
            Run(Step);
        }

        void Run(float seconds)
        {
            // Run(Step) is exactly one frame, and a longer time is rounded up to whole steps.
            for (float left = seconds; left > 0; left -= Step)
            {
                session.Update(Step, Step, time += Step);
                // Draws the first frame and then one in six, about five a second of game time; the
                // count runs on between calls.
                if (frames++ % 6 > 0)
                    continue;
                ctx.Reset();
                session.Draw(ctx);
            }
        }
    }
}
