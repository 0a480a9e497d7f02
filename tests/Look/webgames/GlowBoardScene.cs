/*
 * Opens the glowboard web game in English and then Vietnamese, and photographs it at its start and
 * twice while it solves itself. The index of web games must have loaded before a game is opened,
 * and each view must have started before its picture is taken.
 */
using Testing;
using Velmora.MiniGames;

namespace Look;

/// <summary>The web game that ships: at its start in both languages, and while it solves itself.</summary>
sealed class GlowBoardScene : Exhibit
{
    protected override int StripColumns => 4;

    protected override void Show()
    {
        WebGames.Spawn();
        Rig.UntilWorkersDo(() => WebGames.Index != null);
        MiniGames.CashSkipAllowed = () => true;
        foreach (var (language, part) in new[] { ("en", "lamp driver"), ("vi", "mạch đèn") })
        {
            L.Id = language;
            MiniGames.Open(new MiniGameRequest { Game = "glowboard", Fallback = "lightboard", Job = 20, Tier = 2, Title = part });
            Rig.UntilWorkersDo(() => WebGameView.Current is not { Started: false });
            Wait(1);
            AddToStrip();
            // Leaves the Vietnamese game open, because AutoSolve below needs a current view.
            if (language == "vi")
                break;
            MiniGames.Close();
        }
        WebGameView.Current!.AutoSolve();
        Wait(0.7);
        AddToStrip();
        Wait(2);
        AddToStrip();
        SaveStrip();
    }

    static void Wait(double seconds)
    {
        // Measured on the machine's clock: 0.7 becomes 700 milliseconds.
        long end = Environment.TickCount64 + (long)(seconds * 1000);
        Rig.UntilWorkersDo(() => Environment.TickCount64 > end);
    }
}
