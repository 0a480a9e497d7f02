using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.SafeLock;
using static Velmora.MiniGames.SafeLock.SafeLockGame;

namespace Look;

/// <summary>The safe in both languages: practice, waiting, a hit, a miss and the win; then the marks that no tier has.</summary>
sealed class SafeLockScene : PuzzleScene<SafeLockGame>
{
    protected override int StripColumns => 6;

    protected override void Show()
    {
        var middle = new Pt(195, 500);
        foreach (string language in Languages)
        {
            Open(0, language, job: Tiers.TEACH);
            AddAfter(0.7);
            Open(language == Languages[0] ? 3 : 9, language);
            AddToStrip();
            Play(2);
            AddAfter(0.25);
            Tap(middle);
            AddAfter(0.5);
            Play();
            AddAfter(0.3);
            AddAfter(0.6);

            Open(2, language);
            Game.Load(new(2, 0, 3, 90, 0, Safe.HALF, [S(170, 12, 2, 45, 70, 120), S(100)]));
            Tap(middle);
            AddAfter(0.4);
        }
    }
}
