namespace Velmora.MiniGames;

/// <summary>
/// One puzzle. It sees a game area 390 units wide and 844 high, y downwards, and one pointer; everything around it (title,
/// hint, skipping, winning) belongs to the <see cref="MiniSession"/> that runs it.
/// </summary>
public abstract class MiniGame
{
    /// <summary>Set by the game when the puzzle is solved, and by the session when a solution demo ends.</summary>
    public bool Won;

    /// <summary>Shows a short message. The second argument is true for a gentle note and false for a refusal.</summary>
    public Action<string, bool> Flash = (_, _) => { };

    /// <summary>To be called where the whole board changes at once: its last picture then fades away over the new one.</summary>
    public Action Dissolve = () => { };

    /// <summary>The tutorial hand asked for in the current <see cref="Draw"/>.</summary>
    public static (Pt Point, float Press, float Alpha)? TutHand;

    /// <summary>Seconds that the pause after a win lasts longer than usual.</summary>
    public virtual float WinExtra => 0;

    public abstract string Key { get; }

    public abstract string Title { get; }

    /// <summary>The one-line instruction above the play area, shown when there is no <see cref="BoardHint"/>.</summary>
    public abstract string Hint { get; }

    /// <summary>Sets up a puzzle. Called again on the same object at every restart.</summary>
    public abstract void Start(int job, int variant);

    public abstract void Tick(float dt, float t);

    /// <summary>May run twice for one frame, so it must change nothing of the play.</summary>
    public abstract void Draw(VCanvas ctx, float t);

    /// <summary>Never called while the game is won, a demo runs or another press is held.</summary>
    public abstract void Down(Pt p);

    /// <summary>The mouse's other button, which turns back what a tap turns. Never called when <see cref="Down"/> isn't.</summary>
    public virtual void TurnBack(Pt p)
    {
    }

    /// <summary>The mouse's wheel, by so many notches: above 0 away from the hand. Never called when <see cref="Down"/> isn't.</summary>
    public virtual void Scroll(Pt p, int notches)
    {
    }

    public virtual void Move(Pt p)
    {
    }

    /// <summary>The press has ended.</summary>
    public virtual void Up(Pt p)
    {
    }

    /// <summary>The press was taken from the player, as by another window. Where its end would cost a move, it costs none.</summary>
    public virtual void Cancel(Pt p) => Up(p);

    /// <summary>0 to 1, for the progress bar.</summary>
    public virtual float Progress() => 0;

    public virtual bool HasProgress => true;

    /// <summary>
    /// Grows with each step in the right direction: whoever makes some needs no hand yet. Finer than the bar where that waits for lamps.
    /// </summary>
    public virtual float Headway => Progress();

    /// <summary>Starts the solution demo from the current puzzle and gives its length in seconds.</summary>
    public abstract float DemoStart();

    /// <summary>Shows the solution demo at progress k, 0 to 1. A tap makes k jump to 1.</summary>
    public abstract void Demo(float k);

    /// <summary>For automatic players: the solver's next touch, a tap when both points are the same. None: wait.</summary>
    public virtual (Pt Press, Pt Release)? NextTouch() => null;

    /// <summary>The next touch as the points that the finger passes, for a game whose strokes have corners. One point is a tap.</summary>
    public virtual IReadOnlyList<Pt>? NextStroke() => NextTouch() switch
    {
        var (press, release) => press == release ? [press] : [press, release],
        null => null,
    };

    /// <summary>
    /// For automatic players of a game that runs in real time: where the pointer is to be, and whether down, in the next frame, which
    /// lasts dt. None for the games that are played stroke by stroke.
    /// </summary>
    public virtual (Pt At, bool Down)? NextPointer(float dt) => null;

    public virtual bool NoRestart => false;

    /// <summary>A rule's card. The hint waits until it has gone.</summary>
    public virtual RuleCard? Card => null;

    public bool CardUp => Card is { Up: true };

    /// <summary>The top of the message box, when not at its usual place.</summary>
    public virtual float? FlashY => null;

    /// <summary>A hint for the pill on the board; words in [square brackets] are stressed.</summary>
    public virtual string? BoardHint => null;

    public virtual string? BoardStatus => null;

    public virtual bool BoardHintBig => false;

    /// <summary>How far the pill lies below its usual place.</summary>
    public virtual float HintDY => 0;

    /// <summary>The widest that the pill may be, so that it lies on the board and not on its frame.</summary>
    public virtual float HintWidth => WinPanel.w - 24;

    /// <summary>What shines at the win: the panel that the game has drawn.</summary>
    public virtual Box WinPanel => Board.PANEL;

    /// <summary>Call inside <see cref="Draw"/>, in every frame in which the hand shall point at (x, y).</summary>
    public static void ShowTutHand(float x, float y, float press, float alpha)
    {
        if (alpha > 0.01f)
            TutHand = (new Pt(x, y), Math.Clamp(press, 0, 1), Math.Clamp(alpha, 0, 1));
    }
}
