using Velmora.MiniGames;
using Velmora.MiniGames.Paste;

namespace Look;

/// <summary>Thermal paste at its start, being squeezed and won, too thin, spilled, and with bare strips.</summary>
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

        Open(0, "vi", job: Tiers.TEACH);
        Squeeze(Game.Chip.Centre, 0.6);
        AddToStrip();
        Tap(Button);
        AddAfter(2);

        // Too much beside a good dab, which stays; then four that lie too close together.
        Open(0, job: Tiers.TEACH);
        Squeeze(Cell(0), 1.25);
        Squeeze(Cell(1), 2);
        AddAfter(0.5);
        AddAfter(2.5);
        Open(0, job: Tiers.TEACH);
        for (int corner = 0; corner < 4; corner++)
            Squeeze(Vector2.Lerp(Cell(corner), Game.Chip.Centre, 0.2f), 1.15);
        AddAfter(0.5);
    }

    static Pt Cell(int corner) => Game.Chip.Corner(corner, Game.Chip.w / 4);

    static void Squeeze(Pt at, double seconds)
    {
        var finger = Hold(at);
        Testing.Rig.Seconds(seconds);
        finger.Lift();
        Testing.Rig.Frames(2);
    }
}
