namespace Velmora.MiniGames.Manifold;

// The demo, which plays a fresh board through the pointer, and the automatic player's next stroke from wherever the play stands.
public sealed partial class ManifoldGame
{
    /// <param name="t">'d' presses, 'm' moves, 'u' lets go and 'w' only waits.</param>
    /// <param name="at">Seconds from the start of the demo.</param>
    public readonly record struct Step(char t, Pt p, float at);

    List<Step>? demoSteps;
    int demoDone;
    float demoDur;

    bool DemoRuns => demoSteps != null;

    public override float DemoStart()
    {
        Reset();
        card.Close();
        (demoSteps, demoDone) = (Solution(), 0);
        return demoDur = demoSteps is [.., var last] ? last.at + 0.2f : 1;
    }

    public override void Demo(float k)
    {
        while (demoSteps != null && demoDone < demoSteps.Count && !Won && (k >= 1 || demoSteps[demoDone].at <= demoDur * k))
        {
            (char t, var p, _) = demoSteps[demoDone++];
            if (t == 'd')
                Down(p);
            else if (t == 'm')
                Move(p);
            // A phone is won with the finger still in the hole.
            if (t == 'u' || Won)
                Up(p);
        }
    }

    /// <summary>Plays the whole demo at once, and says whether it opens the lock.</summary>
    public bool PlaySolution()
    {
        DemoStart();
        Demo(1);
        for (int tick = 0; tick < 40; tick++)
            Tick(0.05f, 0);
        demoSteps = null;
        return Won;
    }

    public List<Step> Solution()
    {
        List<Step> steps = [];
        switch (dev)
        {
            case Dev.Pad:
                foreach (var key in mode == Mode.Order ? order.Select(KeyAt) : B.code.Select(KeyOf))
                    Tap(key);
                break;
            case Dev.Phone:
                foreach (int digit in mode == Mode.Order ? order : B.code)
                {
                    Drag(Arc(HOLE_R, HoleAng(digit), HoleMax(digit), 5), 0.08f, 0.006f);
                    Add('w', default, 0.3f);
                }
                break;
            case Dev.Lock:
                Tap(CoverBox.Centre);
                foreach (int[] code in (int[][])[B.admin, B.code, B.code])
                {
                    Array.ForEach(code, digit => Tap(KeyOf(digit)));
                    Add('w', default, 0.25f);
                }
                break;
            case Dev.Vali:
                foreach (int i in Enumerable.Range(0, wheel.Length).Where(i => RollTo(i) != 0))
                    Drag(Roll(i, 3 * Math.Abs(RollTo(i))), 0.05f, 0.025f);
                Tap(ValiBtn.Centre);
                break;
            default:
                for (int k = 0; k < SafeNumbers; k++)
                    Drag(Arc(RimR, RimAngle, TurnTo(k, k == 0 ? 0 : B.code[k - 1]), NumberPitch), 0.08f, 0.012f);
                Tap(HandleBox.Centre);
                break;
        }
        return steps;

        void Add(char t, Pt p, float delay) => steps.Add(new(t, p, (steps is [.., var last] ? last.at : 0) + delay));

        void Tap(Pt p) => Drag([p], 0.1f, 0);

        void Drag(Pt[] points, float lead, float pace)
        {
            Add('d', points[0], lead);
            foreach (var p in points.Skip(1))
                Add('m', p, pace);
            Add('u', points[^1], 0.05f);
        }
    }

    public override IReadOnlyList<Pt>? NextStroke()
    {
        if (!Loaded || Won || Busy || Stalled)
            return null;
        if (!TypedRight)
            return [DispBox.Centre];
        return dev switch
        {
            Dev.Pad when mode == Mode.Order => [KeyAt(order[next])],
            Dev.Lock when !coverOpen => [CoverBox.Centre],
            Dev.Pad or Dev.Lock => [KeyOf(Wanted[typed.Count])],
            Dev.Phone => Dialling(mode == Mode.Order ? order[next] : B.code[typed.Count]),
            Dev.Vali => FirstWrongWheel() is >= 0 and var i ? Roll(i, 1) : [ValiBtn.Centre],
            _ => NextTurn(),
        };
    }

    /// <summary>A stroke that winds this digit to the stop.</summary>
    public Pt[] Dialling(int digit) => Arc(HOLE_R, HoleAng(digit), HoleMax(digit), 45);

    /// <summary>A stroke that turns the safe's dial by so many degrees, clockwise.</summary>
    public Pt[] Spinning(float degrees) => Arc(RimR, RimAngle, degrees, 36);

    Pt[] NextTurn()
    {
        // A number that the dial has reached is registered by the next turn, or by the handle.
        int k = turns.Count;
        if (k < SafeNumbers && Turning && curDir == WayTo(k) && SafeNum == B.code[k] && NumberAt(curPeak) == SafeNum)
            k++;
        return k == SafeNumbers ? [HandleBox.Centre] : Spinning(TurnTo(k, SafeNum));
    }

    /// <summary>The degrees from a number to number k of the code, in its direction; a whole round when it is there already.</summary>
    float TurnTo(int k, int from) => WayTo(k) * NumberPitch * (Wrap(WayTo(k) * (from - B.code[k]) - 1, DialNumbers) + 1);

    Pt KeyOf(int digit) => KeyAt(Array.IndexOf(keys, digit));

    /// <summary>Points round the dial, a pace of degrees apart, the last at the very end.</summary>
    Pt[] Arc(float radius, float from, float sweep, float pace) =>
    [
        .. Enumerable.Range(0, (int)MathF.Ceiling(MathF.Abs(sweep) / pace) + 1)
            .Select(n => OnCircle(DialC, radius, from + MathF.CopySign(MathF.Min(n * pace, MathF.Abs(sweep)), sweep))),
    ];

    /// <summary>Rolls a wheel to its digit in so many moves.</summary>
    Pt[] Roll(int i, int moves) =>
        [.. Enumerable.Range(0, moves + 1).Select(n => WheelBox(i).Centre.Moved(0, -RollPitch * RollTo(i) * n / moves))];
}
