namespace MiniGameTests;

/// <summary>A spy game on the screen, with cash skips allowed and on offer, and everything that its caller has been told.</summary>
sealed class Table
{
    /// <summary>Of a skip in job 14.</summary>
    public const int Price = 18;

    public readonly SpyGame Game = new();
    public readonly List<MiniGameResult> Results = [];
    public readonly MiniGameView View;
    public bool CallerAlive = true;

    public Table()
    {
        MiniGames.CashSkipAllowed = () => true;
        View = MiniGameView.Show(Game, 7, 14, () => "Fix it", Results.Add, () => CallerAlive);
        Rig.Frames();
    }

    public MiniSession Session => View.Session;

    public void Tap(Pt stage)
    {
        TouchScreen.Tap(View.ScreenPoint(stage));
        Rig.Frames(3);
    }

    public TouchScreen.Finger Hold(Pt stage)
    {
        var finger = TouchScreen.Press(View.ScreenPoint(stage));
        Rig.Frames();
        return finger;
    }

    public Pt OnBoard(float x, float y) => new(x + Session.OffX, y);
}
