using Velmora.MiniGames;
using Velmora.MiniGames.Paste;

namespace Look;

/// <summary>Thermal paste at its start, being squeezed, too thin, spilled and won, in both languages.</summary>
sealed class PasteScene : PuzzleScene<PasteGame>
{
    static readonly Pt Button = new(195, 627);

    protected override void Show()
    {
        Open(0, job: 14);
        AddToStrip();
        Open(0, job: 20);
        var player = AutoPlayer.Play(View);
        PlayUntil(player, () => Game.Spec.zone >= 0);
        int frames = 0;
        PlayUntil(player, () => frames++ > 70);
        AddToStrip();
        PlayUntil(player, () => false);
        AddAfter(0.7);

        foreach ((string language, double seconds) in new[] { ("vi", 0.6), ("en", 2) })
        {
            Open(0, language, job: Tiers.TEACH);
            var finger = Hold(Game.Chip.Centre);
            AddAfter(seconds);
            finger.Lift();
            Testing.Rig.Frames(2);
            Tap(Button);
            AddAfter(seconds < 1 ? 2 : 1);
        }
    }
}
