namespace MiniGameTests;

/// <summary>A tape game without a screen, played by presses, moves and releases.</summary>
sealed class Player
{
    public readonly TapeGame Game = new();
    public readonly List<string> Refusals = [];

    public Player(int board, string? lesson = null, int job = 7)
    {
        (MiniGames.Board, MiniGames.Tier, MiniGames.RuleLesson) = (board, -1, lesson);
        Game.Flash = (text, soft) => Refusals.Add(soft ? $"soft: {text}" : text);
        Game.Start(job, 0);
    }

    public void Wait(double seconds)
    {
        for (int frame = 0; frame < Math.Round(seconds * 60); frame++)
            Game.Tick(1f / 60, 0);
    }

    /// <summary>The middle of the piece's first square, as it is drawn now.</summary>
    public Pt PointOn(int piece)
    {
        var p = Game.pcs[piece];
        return p.pos + new Vector2(p.shape[0].x + 0.5f, p.shape[0].y + 0.5f) * p.k;
    }

    public void Touch(Pt from, Pt to)
    {
        Game.Down(from);
        Game.Move(to);
        Game.Up(to);
        Wait(0.6);
    }

    public void Tap(int piece) => Touch(PointOn(piece), PointOn(piece));

    /// <summary>Turns a tray piece until it has the form of these cells, and drops it on them.</summary>
    public void Lay(int piece, int[] cells, int hole = -1)
    {
        string wanted = TapeGame.KeyOf(Game.SolShape(TapeGame.S(piece, cells, [hole])));
        for (int taps = 0; TapeGame.KeyOf(Game.pcs[piece].shape) != wanted; taps++)
        {
            Assert.True(taps < 4, $"piece {piece} has no turn {wanted}");
            Tap(piece);
        }
        Touch(PointOn(piece), Game.CentreOf(cells[0]) + new Vector2(0, TapeGame.LIFT));
    }

    public void LayRight(params int[] placements)
    {
        foreach (var x in placements.Select(placement => Game.sol[placement]))
            Lay(x.i, x.cells, x.holes.FirstOrDefault(-1));
    }

    /// <summary>Waits for the hand's next gesture.</summary>
    public TapeGame.HandMove? NextGesture()
    {
        for (int frame = 0; frame < 400 && Game.hand == null; frame++)
            Wait(1.0 / 60);
        return Game.hand;
    }

    /// <summary>Does what the hand shows.</summary>
    public void Copy(TapeGame.HandMove gesture)
    {
        for (int i = 0; i < gesture.taps; i++)
            Touch(gesture.pts[0], gesture.pts[^1]);
    }
}
