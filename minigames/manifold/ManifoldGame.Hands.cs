using static Engine.Maths;

namespace Velmora.MiniGames.Manifold;

// What the teaching hand does in each lesson. It only pretends: the play never sees it.
public sealed partial class ManifoldGame
{
    /// <summary>The hand turns the safe's dial at this radius, from this angle.</summary>
    const float RimR = 70, RimAngle = -60;

    /// <summary>Seconds in which a hand that drags fades in, presses, and at the end lifts and rests.</summary>
    const float HandIn = 0.3f, HandDown = HandIn + 0.2f, HandLift = 0.35f, HandRest = 1.3f;

    static readonly (float Degrees, float Seconds)[] SafeMoves = [(60, 0.9f), (-90, 1.1f), (30, 0.7f)];

    /// <param name="Turn">How far it has turned what it holds: a wheel in digits, a dial in degrees.</param>
    /// <param name="Tag">A word beside it.</param>
    internal readonly record struct Pose(Pt Point, float Press, float Alpha, float Turn = 0, int Wheel = -1, string? Tag = null);

    /// <param name="Hit">How hard the hand pushes into the stop.</param>
    /// <param name="Ticks">A hole is passing the stop on the way back.</param>
    readonly record struct DialPose(Pose Hand, float Hit, bool Ticks);

    /// <summary>The digit that the phone's demonstration and its marks show.</summary>
    int DemoDigit => mode == Mode.Order ? order[0] : B.code[0];

    bool DialTeach => B.first || Lesson == "dial";

    static (float Press, float Alpha) TapAt(float v) =>
        (Ramp(v, 0.25f, 0.15f) - Ramp(v, 0.4f, 0.15f), Ramp(v, 0, 0.25f) - Ramp(v, 0.55f, 0.3f));

    /// <summary>0 before the start, 1 after the length.</summary>
    static float Ramp(float now, float start, float length) => Clamp01((now - start) / length);

    /// <summary>A drag that lets go at this time, and how much of its turn is still shown: that eases back unseen.</summary>
    static (float Press, float Alpha, float Kept) DragAt(float now, float letGo)
    {
        float lifted = Ramp(now, letGo, HandLift);
        float kept = 1 - Smooth(Ramp(now, letGo + HandLift, 1.04f));
        return (Ramp(now, HandIn, HandDown - HandIn) - lifted, Ramp(now, 0, HandIn) - lifted, kept);
    }

    /// <summary>The shorter way from a wheel's digit to its right one: -4 to 5.</summary>
    int RollTo(int i) => Wrap(B.code[i] - wheel[i] + 4, 10) - 4;

    /// <summary>-1 when all are right.</summary>
    int FirstWrongWheel() => wheel.AsSpan().CommonPrefixLength(B.code) is var right && right < wheel.Length ? right : -1;

    Pt OnRim(float turned) => OnCircle(DialC, RimR, RimAngle + turned);

    /// <summary>How long the hand of this lesson has been showing; none while it isn't.</summary>
    float? HandTime(string tag) => LessonHand(tag) && lessonT >= 0.4f ? lessonT - 0.4f : null;

    Pose? PadHand()
    {
        const float Beat = 0.7f;
        if (HandTime("keypad") is not { } u)
            return null;
        int left = Math.Min(count, KeysTaught) - next;
        float now = u % (left * Beat + 1.4f);
        int k = Math.Min(left - 1, (int)(now / Beat));
        float v = now - Beat * k;
        Pt point = Vector2.Lerp(KeyAt(order[next + Math.Max(k - 1, 0)]), KeyAt(order[next + k]), Smooth(Ramp(v, 0, 0.25f)));
        return new(point, TapAt(v).Press, Ramp(now, 0, 0.25f) - Ramp(now, left * Beat, 0.3f));
    }

    Pose? LockHand()
    {
        if (HandTime("lock") is not { } u)
            return null;
        (float press, float alpha) = TapAt(u % 1.9f);
        return new(CoverBox.Centre.Moved(0, 10), press, alpha);
    }

    Pose? ValiHand()
    {
        const float Beat = 0.45f;
        if (HandTime("suitcase") is not { } u || FirstWrongWheel() is not (>= 0 and var i))
            return null;
        int digits = Math.Abs(RollTo(i));
        float letGo = HandDown + Beat * digits + 0.7f, now = u % (letGo + HandLift + HandRest);
        float beats = Math.Clamp((now - HandDown) / Beat, 0, digits);
        float roll = Math.Sign(RollTo(i)) * (MathF.Floor(beats) + Smooth(beats % 1));
        (float press, float alpha, float kept) = DragAt(now, letGo);
        return new(WheelBox(i).Centre.Moved(0, -RollPitch * roll), press, alpha, roll * kept, i);
    }

    Pose? SafeHand()
    {
        bool old = Lesson == "oldsafe";
        if (HandTime(old ? "oldsafe" : "safe") is not { } u)
            return null;
        ReadOnlySpan<(float Degrees, float Seconds)> slowly = [(48 * WayTo(turns.Count), 2.6f)];
        var moves = old ? slowly : SafeMoves;
        float letGo = HandDown;
        foreach (var move in moves)
            letGo += move.Seconds;

        float now = u % (letGo + HandLift + HandRest), start = HandDown, turn = 0;
        string? tag = null;
        foreach ((float degrees, float seconds) in moves)
        {
            float done = Ramp(now, start, seconds);
            turn += degrees * (old ? done : Smooth(done));
            if (now >= start && done < 1)
                tag = old ? L.Tr("chậm", "slowly") : degrees > 0 ? L.Tr("phải", "right") : L.Tr("trái", "left");
            start += seconds;
        }
        (float press, float alpha, float kept) = DragAt(now, letGo);
        return new(OnRim(turn), press, alpha, turn * kept, Tag: tag);
    }

    /// <summary>One pass of dialling <see cref="DemoDigit"/>, after the player has done nothing for a while.</summary>
    DialPose? DemoNow()
    {
        const float Pushes = 2.1f, Lifts = 2.3f, LetsGo = 2.5f;
        float now = demoT - demoWait, full = HoleMax(DemoDigit), back = MathF.Max(full / RunBack, 0.5f);
        if (now < 0 || now >= LetsGo + back)
            return null;
        float wound = full * Smooth(Ramp(now, 0.6f, Pushes - 0.6f));
        float hit = now is > Pushes and < Lifts ? MathF.Sin(MathF.PI * Ramp(now, Pushes, Lifts - Pushes)) : 0;
        float dial = MathF.Max(0, wound - RunBack * MathF.Max(0, now - LetsGo));
        float press = Ramp(now, 0.35f, 0.25f) - Ramp(now, Lifts, LetsGo - Lifts), alpha = Ramp(now, 0, 0.35f) - Ramp(now, LetsGo, back);
        return new(new(HoleAt(DemoDigit, wound + 3 * hit), press, alpha, dial), hit, now >= LetsGo && dial % HolePitch > 21);
    }
}
