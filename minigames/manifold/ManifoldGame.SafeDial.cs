namespace Velmora.MiniGames.Manifold;

// The safe: right, left, right to three numbers, then the handle. A turn is judged when the dial reverses after it.
public sealed partial class ManifoldGame
{
    const int DialNumbers = 60, SafeNumbers = 3;
    const float NumberPitch = 6;

    /// <summary>Degrees: less than the first is no turn, and no more than the second is a tremble, not a reversal.</summary>
    const float LeastTurn = 3, Tremble = 4;

    /// <summary>Slow is at most so many degrees in so many seconds, at any frame rate.</summary>
    const float SlowTurn = 8, SlowTime = 1f / 60;

    /// <summary>The numbers registered so far, each with its direction: 1 right, -1 left.</summary>
    internal readonly List<(int Dir, int Number)> turns = [];

    internal readonly List<int> marks = [];

    /// <summary>How far the dial is turned, clockwise.</summary>
    internal float phi;

    bool sdrag;
    float sdragLast;

    /// <summary>The turn in progress: its direction, how far it has gone and come back, and where it began to come back.</summary>
    int curDir;
    float curMoved, curBack, curPeak;

    /// <summary>The place of the failed turn, and that turn.</summary>
    int badK = -1;
    (int Dir, int Number)? badN;

    /// <summary>The degrees that a catch still swallows.</summary>
    float stickLeft;

    /// <summary>The last frame's length, and the time since the dial last moved.</summary>
    float frameT, restT;

    float badT, khT, handleT;

    /// <summary>The number under the index.</summary>
    public int SafeNum => NumberAt(phi);

    bool Turning => curDir != 0 && curMoved >= LeastTurn;

    /// <summary>Where a move first meets this number after its start. Places are counted in numbers, and don't wrap.</summary>
    public static float? Meets(float from, float to, int number)
    {
        int way = from < to ? 1 : -1;
        float rounds = (from - number) / DialNumbers;
        float place = number + DialNumbers * (way > 0 ? MathF.Ceiling(rounds) : MathF.Floor(rounds));
        if (MathF.Abs(place - from) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(place), MathF.Abs(from)), 8 * float.Epsilon))
            place += way * DialNumbers;
        return way * (to - place) >= 0 ? place : null;
    }

    static int NumberAt(float turned) => Wrap((int)MathF.Round(turned / -NumberPitch), DialNumbers);

    static int WayTo(int k) => k % 2 == 0 ? 1 : -1;

    internal void TurnDial(float dl)
    {
        int k = turns.Count;
        if (Won || k == SafeNumbers || dl == 0)
            return;
        int way = MathF.Sign(dl);
        bool rightWay = way == WayTo(k);
        float swallowed = rightWay ? MathF.Min(MathF.Abs(dl), stickLeft) : 0;
        stickLeft = rightWay ? stickLeft - swallowed : 0;
        dl -= way * swallowed;
        bool slowEnough = !B.slow || MathF.Abs(dl) <= SlowTurn * MoveTime() / SlowTime;
        restT = 0;
        if (MathF.Abs(dl) < 0.00001f)
            return;

        float before = phi;
        phi += dl;
        bool feels = B.kind == Kind.Feel && rightWay && !Stalled && slowEnough;
        if (feels && Meets(before / -NumberPitch, phi / -NumberPitch, B.code[k]) is { } place)
            Catch(place, B.code[k]);
        Track(way, MathF.Abs(dl));
    }

    /// <summary>
    /// How long the present move took. A mouse may report less often than frames are drawn, so frames without a move count too; but
    /// a long rest doesn't make the flick after it slow.
    /// </summary>
    float MoveTime() => restT > 0 ? MathF.Min(restT, MathF.Max(frameT, SlowTime)) : SlowTime;

    void ResetSafe()
    {
        (phi, sdrag, stickLeft, badK, badN, badT, khT, handleT) = (0, false, 0, -1, null, 0, 0, 0);
        marks.Clear();
        ForgetTurns();
    }

    void ForgetTurns()
    {
        turns.Clear();
        (curDir, curMoved, curBack, curPeak) = (0, 0, 0, phi);
    }

    void TouchSafe(Pt p)
    {
        if (InBox(p, HandleBox, 6))
        {
            PullHandle();
        }
        else if (p.DistanceTo(DialC) < 98)
        {
            (sdrag, sdragLast) = (true, AngOf(p, DialC));
            Used("safe");
        }
    }

    void DragDial(Pt p)
    {
        float angle = AngOf(p, DialC), dl = Nrm(angle - sdragLast);
        sdragLast = angle;
        TurnDial(dl);
    }

    void Catch(float place, int number)
    {
        (phi, khT, stickLeft) = (-NumberPitch * place, 0.45f, B.mark ? 9 : 6);
        Snd("snap", B.mark ? 1 : 0.69f, 0.9f);
        Buzz(12);
        if (B.mark && !marks.Contains(number))
            marks.Add(number);
        Used("oldsafe");
    }

    void Track(int way, float degrees)
    {
        if (Stalled)
        {
            (curDir, curMoved) = (0, 0);
        }
        else if (curDir != -way)
        {
            (curDir, curMoved) = (way, curMoved + degrees);
        }
        else
        {
            curBack += degrees;
            if (curBack <= Tremble)
                return;
            if (Turning)
                EndTurn(curDir, NumberAt(curPeak));
            (curDir, curMoved) = (way, curBack);
        }
        (curBack, curPeak) = (0, phi);
    }

    void EndTurn(int direction, int number)
    {
        int k = turns.Count;
        if (direction == WayTo(k) && number == B.code[k])
        {
            turns.Add((direction, number));
            setT[k] = 0.6f;
            Snd("beep", 1, 0.9f + 0.4f * k);
            Buzz(10);
            return;
        }
        (badK, badN, badT, popT[k], clearAt) = (k, (direction, number), 1, 0.9f, 0.6f);
        Snd("error");
        Buzz(30);
        Say(direction != WayTo(k)
            ? L.Tr("Sai chiều · vặn lại", "Wrong way · turn again")
            : L.Tr("Sai số · chờ {[p0]} giây", "Wrong number · wait {[p0]} s", LockOut()));
    }

    /// <summary>No reversal follows the last number, so letting go on it counts. Letting go elsewhere costs nothing.</summary>
    void ReleaseDial()
    {
        (sdrag, phi) = (false, NumberPitch * MathF.Round(phi / NumberPitch));
        if (turns.Count == SafeNumbers - 1 && Turning && curDir > 0 && !Stalled && SafeNum == B.code[^1])
            EndTurn(1, SafeNum);
    }

    void PullHandle()
    {
        handleT = 0.4f;
        if (Locked() || Clearing)
            return;
        if (turns.Count == SafeNumbers - 1 && Turning)
            EndTurn(curDir, SafeNum);
        if (turns.Count == SafeNumbers)
            Win();
        else if (badT <= 0)
            Say(L.Tr("Vặn đủ 3 số đã", "Turn all 3 numbers first"));
    }
}
