using Velmora.MiniGames;

namespace GameTests;

/// <summary>Takes every repair puzzle in place of the real ones, and keeps it open until the test answers.</summary>
sealed class HeldPuzzles
{
    public HeldPuzzles()
    {
        MiniGames.WebFirst = true;
        MiniGames.WebOpen = request => (Open = request) != null;
        MiniGames.WebIsOpen = () => Open != null;
        MiniGames.WebCancel = () => Answer(MiniGameResult.Cancelled);
    }

    public MiniGameRequest? Open { get; private set; }

    public MiniGameRequest Await()
    {
        Rig.Until(() => Open != null, seconds: 5);
        return Open!;
    }

    public void Answer(MiniGameResult result)
    {
        var request = Open;
        Open = null;
        request?.Done?.Invoke(result);
    }
}
