namespace Velmora.MiniGames.Tape;

// What the finger does to the pieces, and how they move.
public sealed partial class TapeGame
{
    /// <summary>A held piece rides this far above the finger, which would hide it.</summary>
    public const float LIFT = 28;

    /// <summary>A press that strays further than this is a drag.</summary>
    const float TapReach = 7;

    /// <summary>A held piece never trails the finger by more.</summary>
    const float MostLag = 8;

    const float QuarterTurn = MathF.PI / 2;

    // Rates of easing.
    const float GlideRate = 16;
    const float GrowRate = 22;
    const float FollowRate = 45;
    const float GlowRate = 4;

    // A held piece leans into its travel, in radians, and leans fully at this many units a second.
    const float MostTilt = 0.16f;
    const float FullTiltSpeed = 520;

    /// <summary>The piece taken by the present press, or -1.</summary>
    int cur = -1;

    Pt down0;
    Pt finger;

    /// <summary>How far the present press has been from where it began.</summary>
    float strayed;

    /// <summary>Where the taken piece lay.</summary>
    Cell? takenFrom;

    QuickClicks clicks;

    /// <summary>The present press took a rule card away. It may pull the piece under the card, but not turn it unseen.</summary>
    bool tookCard;

    /// <summary>Counts the lays.</summary>
    int order;

    /// <summary>Rises from 0 to 1 once the board is won.</summary>
    internal float glow;

    /// <summary>Between the tear and the tray's words, so that it hides neither.</summary>
    public override float? FlashY => TRAY_Y - 36;

    /// <summary>How far above the pointer a held piece rides.</summary>
    static float Lift => Input.Lift(LIFT);

    Piece? Held => cur >= 0 && pcs[cur].drag ? pcs[cur] : null;

    public override void Down(Pt p)
    {
        if (Won)
            return;
        tookCard = card.TakesTouch();
        DismissGuidance();
        finger = down0 = p;
        strayed = 0;
        cur = HitPiece(p);
        if (cur < 0)
            return;

        var piece = pcs[cur];
        takenFrom = piece.at;
        (int w, int h) = Size(piece.shape);
        piece.grab = new Pt(Math.Clamp((p.x - piece.pos.x) / piece.k, 0, w), Math.Clamp((p.y - piece.pos.y) / piece.k, 0, h));
    }

    public override void TurnBack(Pt p)
    {
        bool underCard = card.TakesTouch();
        DismissGuidance();
        pause.Release();
        if (!underCard && HitPiece(p) is >= 0 and var i && pcs[i].at == null)
            Turn(pcs[i], quarters: -1);
        turnsNext = null;
    }

    public override void Move(Pt p)
    {
        finger = p;
        strayed = MathF.Max(strayed, Dist(down0, p));
        if (cur < 0 || pcs[cur].drag || strayed <= TapReach)
            return;
        pcs[cur].at = null;
        pcs[cur].drag = true;
        MiniAudio.Play("lift");
        MiniHaptics.Vibrate(8);
    }

    public override void Up(Pt p)
    {
        pause.Release();
        finger = p;
        if (cur < 0)
            return;

        var piece = pcs[cur];
        cur = -1;
        if (strayed > Input.ClickSlop(TapReach))
        {
            Drop(piece);
        }
        else
        {
            (piece.drag, piece.at) = (false, takenFrom);
            if (tookCard)
                return;
            Tap(piece);
        }
        Won |= Covered() == Total();
        turnsNext = null;
    }

    public override void Tick(float dt, float t)
    {
        clicks.Tick(dt);
        foreach (var piece in pcs)
        {
            float wasAt = HeldPointX(piece);
            piece.spin = Board.Ease(piece.spin, 0, dt, GlideRate);
            if (piece.drag)
                FollowFinger(piece, dt);
            else
                GlideToRest(piece, dt);
            if (dt > 0)
                Sway(piece, (HeldPointX(piece) - wasAt) / dt, dt);
        }
        glow = Board.Ease(glow, Won ? 1 : 0, dt, GlowRate);
        if (!Won && !demoOn)
            Guide(dt);
    }

    /// <summary>A second click mustn't touch what lies where the first has taken a piece away, nor turn one back.</summary>
    void Tap(Piece piece)
    {
        var place = (finger - new Vector2(ox, oy)) / s;
        bool onBoard = place.X >= 0 && place.Y >= 0 && place.X < W && place.Y < H;
        if (onBoard
            ? clicks.Again(~((int)place.X + W * (int)place.Y))
            : clicks.TurnsBack(piece.slot, halfTurnShows: KeyOf(Turned(piece.shape, 2)) != KeyOf(piece.shape)))
            return;
        if (piece.at != null)
            SendBack(piece);
        else
            Turn(piece, quarters: 1);
    }

    static float Dist(Pt a, Pt b) => Vector2.Distance(a, b);

    static float HeldPointX(Piece piece) => piece.pos.x + piece.grab.x * piece.k;

    void ResetHandling()
    {
        cur = -1;
        order = 0;
        glow = 0;
    }

    /// <summary>A piece that can't stay goes to the tray, not back to where it lay before.</summary>
    void Drop(Piece piece)
    {
        piece.drag = false;
        if (Landing(piece) is not { } at)
        {
            SendBack(piece);
        }
        else if (Why(piece, at) is { } refusal)
        {
            Flash(refusal, false);
        }
        else
        {
            Lay(piece, at);
            MiniHaptics.Vibrate(10);
        }
    }

    void Lay(Piece piece, Cell at)
    {
        piece.at = at;
        piece.order = ++order;
        TakeRoleOfPlace(piece);
        MiniAudio.Play("tape");
    }

    static void SendBack(Piece piece)
    {
        piece.at = null;
        MiniAudio.Play("place");
    }

    static void Turn(Piece piece, int quarters)
    {
        TurnInPlace(piece, Turned(piece.shape, quarters & 3), quarters);
        MiniAudio.Play("tap");
        MiniHaptics.Vibrate(8);
    }

    /// <summary>Turns it without a jump: it stays on its centre, and is drawn turned back until the spin has run out.</summary>
    static void TurnInPlace(Piece piece, Sq[] turned, int quarters)
    {
        var (before, after) = (Size(piece.shape), Size(turned));
        piece.pos.x += (before.w - after.w) * piece.k / 2;
        piece.pos.y += (before.h - after.h) * piece.k / 2;
        piece.shape = turned;
        piece.spin = -quarters * QuarterTurn;
        piece.height.Speed += 20;
    }

    void FollowFinger(Piece piece, float dt)
    {
        piece.k = Board.Ease(piece.k, s, dt, GrowRate);
        piece.lift = Board.Ease(piece.lift, 1, dt, GlideRate);
        var target = new Vector2(finger.x - piece.grab.x * piece.k, finger.y - piece.grab.y * piece.k - Lift * piece.lift);
        var lag = (piece.pos - target) * MathF.Exp(-dt * FollowRate);
        piece.pos = target + (lag.Length() > MostLag ? lag * (MostLag / lag.Length()) : lag);
    }

    void GlideToRest(Piece piece, float dt)
    {
        (float x, float y, float scale) = Rest(piece);
        piece.lift = Board.Ease(piece.lift, 0, dt, GlideRate);
        piece.k = Board.Ease(piece.k, scale, dt, GrowRate);
        piece.pos = new Pt(Board.Ease(piece.pos.x, x, dt, GlideRate), Board.Ease(piece.pos.y, y, dt, GlideRate));
    }

    static void Sway(Piece piece, float speed, float dt)
    {
        float lean = piece.drag ? MostTilt * MathF.Tanh(speed / FullTiltSpeed) : 0;
        // In the air it swings freely; on the board it drops, gives a little, and is still.
        piece.tilt.Follow(lean, dt, swing: 17, damping: piece.at == null ? 8 : 18);
        piece.height.Follow(piece.drag ? 1 : 0, dt, swing: 21, damping: piece.at == null ? 13 : 8);
    }
}
