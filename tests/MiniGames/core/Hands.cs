namespace MiniGameTests;

/// <summary>
/// A game without a screen, for use inside <c>Rig.Run</c>: touches go straight to it, and what it sounds and says is kept.
/// </summary>
sealed class Hands<T> : ITakes where T : MiniGame, new()
{
    public readonly T Game = new();
    public readonly List<string> Sounds = [];

    /// <summary>What it has flashed; a gentle note begins with "soft: ".</summary>
    public readonly List<string> Said = [];

    /// <summary>Where its strokes began, turned and ended.</summary>
    public readonly List<Pt> Touched = [];

    public Hands(int board = 0, string? lesson = null, int job = 7, int tier = -1, int meeting = 0)
    {
        (MiniGames.Board, MiniGames.Tier, MiniGames.RuleLesson, MiniGames.Meeting) = (board, tier, lesson, meeting);
        MiniAudio.Collection = this;
        MiniAudio.Played = (key, _, _, _) => Sounds.Add(key.Replace(MiniAudio.Prefix, ""));
        Game.Flash = (text, soft) => Said.Add(soft ? $"soft: {text}" : text);
        Game.Start(job, 0);
    }

    IReadOnlyList<string> ITakes.Keys { get; } =
        ["SFX_Wire", .. "error lift place replace scrub snap switch tap tape tick win".Split(' ').Select(name => MiniAudio.Prefix + name)];

    /// <summary>The teaching hand that a frame would show now.</summary>
    public (Pt Point, float Press, float Alpha)? Hand
    {
        get
        {
            using var ctx = new VCanvas(new MiniFonts());
            MiniGame.TutHand = null;
            Game.Draw(ctx, 0);
            return MiniGame.TutHand;
        }
    }

    /// <summary>The game's time so far.</summary>
    public double Seconds { get; private set; }

    public void Wait(double seconds, int rate = 60)
    {
        for (int frame = 0; frame < Math.Round(seconds * rate); frame++, Seconds += 1.0 / rate)
            Game.Tick(1f / rate, 0);
    }

    public void Tap(Pt at) => Drag(at);

    /// <summary>Presses at the first point, passes the others in steps of a few units, and lets go at the last.</summary>
    public void Drag(params IReadOnlyList<Pt> points)
    {
        Touched.AddRange(points);
        Game.Down(points[0]);
        foreach ((var from, var to) in points.Zip(points.Skip(1)))
        {
            int steps = 1 + (int)(from.DistanceTo(to) / 12);
            for (int step = 1; step <= steps; step++)
                Game.Move(Vector2.Lerp(from, to, (float)step / steps));
        }
        Game.Up(points[^1]);
    }

    /// <summary>Plays the solver's touches until the game is won, for at most five of its minutes.</summary>
    /// <param name="rate">Frames a second, for a game that runs in real time.</param>
    public bool Solve(int rate = 60)
    {
        bool held = false;
        for (double until = Seconds + 300; Seconds < until && !Game.Won;)
        {
            if (Game.NextPointer(1f / rate) is var (at, down))
            {
                if (down && !held)
                    Game.Down(at);
                else if (held)
                    Game.Move(at);
                if (held && !down)
                    Game.Up(at);
                held = down;
                Wait(1.0 / rate, rate);
                continue;
            }
            if (Game.NextStroke() is { } stroke)
                Drag(stroke);
            Wait(0.05);
        }
        return Game.Won;
    }

    Clip? ITakes.ClipOf(string key) => null;

    void ITakes.Play(string key, float volume, float pitch)
    {
    }

    void ITakes.StopAll(string key)
    {
    }
}
