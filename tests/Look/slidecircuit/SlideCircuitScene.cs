/*
 * Shows the slide circuit puzzle in a row of five pictures for each language. Open replaces the
 * board, so every picture starts from a known position. The languages use different boards, which
 * puts more of them on the one strip.
 */
using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.SlideCircuit;

namespace Look;

/// <summary>The slide circuit in both languages: its lesson, a refusal, a tile held in mid-play, and a win; then a short circuit.</summary>
sealed class SlideCircuitScene : PuzzleScene<SlideCircuitGame>
{
    protected override int StripColumns => 5;

    protected override void Show()
    {
        foreach (string language in Languages)
        {
            bool first = language == Languages[0];
            Open(0, language, job: Tiers.TEACH);
            AddAfter(0.5);
            Open(first ? 5 : 9, language);
            Tap(Game.CellCenter(first ? 1 : 0));
            AddAfter(0.6);

            Open(first ? 7 : 6, language);
            Play(10);
            Rig.Seconds(1);
            (var tile, var gap) = Game.NextTouch()!.Value;
            // Holds the tile 40 percent of the way to the gap; the picture must be taken before
            // Lift, while the finger still holds it there.
            var finger = Hold(tile, Vector2.Lerp(tile, gap, 0.4f));
            AddToStrip();
            finger.Lift();

            Open(first ? 10 : 2, language);
            Play();
            AddAfter(0.9);

            Open(9, language);
            Game.StartDeck(SlideCircuitGame.Decode("4,1,4,W1,E1;S1,1,0|6l39aeGa3.5c9569|"));
            Tap(Game.CellCenter(10));
            AddAfter(1.5);
        }
    }
}
