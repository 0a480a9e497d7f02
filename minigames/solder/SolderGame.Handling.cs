namespace Velmora.MiniGames.Solder;

// The iron in the hand.
public sealed partial class SolderGame
{
    const float HIT = 34;
    const float PICK_SLACK = 30;
    const float IRON_L = 142;
    const float IS = 1.3f;
    const float HOLD_A = 1.22f;
    const float PressReach = 52;
    const float ResumeReach = 50;
    const float LandReach = 40;
    const float LeaveReach = 46;
    const float ProbeStep = 6;
    const float MostLag = 12;

    /// <summary>The tip and the angle of the iron on its stand.</summary>
    public static readonly (float x, float y, float a) REST = (104, 640, -0.05f);

    /// <summary>From a finger on the grip to the tip.</summary>
    public static readonly Vector2 TIP = new(-38, -105);

    bool held;

    /// <summary>Where the tip is meant to be; the drawn iron follows it.</summary>
    Vector2 tip;
    bool hasLast;
    Vector2 last;
    Vector2 off;
    float flyT;
    float grow = 1;
    float popT;
    float ironX = REST.x;
    float ironY = REST.y;
    float ironA = REST.a;

    /// <summary>Above 0 while the iron still slides in the hand, until the finger holds the grip.</summary>
    float gripEase;
    Vector2 pickAt;
    bool pickArmed = true;
    int pickSkip = -1;

    /// <summary>The tip of the iron as it is drawn.</summary>
    public Pt IronTip => new(ironX, ironY);

    static Vector2 RestTip => new(REST.x, REST.y);

    static Vector2 GripToTip => Input.Lift(TIP);

    public override void Down(Pt p)
    {
        if (Won || resetT > 0)
            return;
        var grip = p + GripToTip;
        int touched = NodeAt(p, PressReach);
        int joint = touched >= 0 ? touched : NodeAt(grip, PressReach);
        // The teaching hand carries the iron over joints that don't begin the stroke.
        if (hist is [] && !held && (touched < 0 || !Begins(touched)) && OnIron(p))
            joint = -1;

        if (hist.Count > 0)
        {
            Resume(p, grip, joint);
        }
        else if (joint >= 0 && Begins(joint))
        {
            stuck = hasProg = false;
            cur = joint;
            TouchJoint(joint);
            TakeAtLitJoint(p, slide: touched < 0);
        }
        else if (OnIron(p))
        {
            TakeFromStand(p);
        }
        else
        {
            Flash(
                teach
                    ? L.Tr("Kéo máy hàn lên mối hàn đang sáng", "Drag the iron onto the glowing joint")
                    : L.Tr("Kéo máy hàn lên một mối hàn", "Drag the iron onto a joint"),
                true);
        }
    }

    public override void Move(Pt p)
    {
        if (!held)
            return;
        if (gripEase > 0)
        {
            gripEase = Fall(gripEase, 0.12f);
            off = gripEase > 0 ? off + (1 - gripEase) * 0.35f * (GripToTip - off) : GripToTip;
        }
        var from = hasLast ? last : p + off;
        last = tip = p + off;
        if (cur < 0)
        {
            Carry();
            return;
        }
        int steps = Math.Max(1, (int)MathF.Ceiling(Vector2.Distance(from, tip) / ProbeStep));
        for (int i = 1; i <= steps; i++)
            Probe(from + (tip - from) * i / steps, tip - from);
    }

    public override void Up(Pt p)
    {
        held = hasProg = hasLast = false;
        if (Won)
            return;
        if (hist.Count > 0 && resetT <= 0)
            Flash(L.T("Mini.Solder/One_Stroke_Only_Start_Again", "One stroke only! Start again."), true);
        else if (cur >= 0 && resetT <= 0)
            Flash(KeepOn, true);
        resetT = 0;
        ResetStroke();
    }

    /// <summary>The stroke waits at its lit joint for the next press.</summary>
    public override void Cancel(Pt p)
    {
        if (hist.Count == 0)
            Up(p);
        held = hasProg = hasLast = false;
    }

    /// <summary>The nearest joint that is nearer than r, or -1.</summary>
    int NodeAt(Vector2 q, float r)
    {
        int nearest = -1;
        for (int i = 0; i < pts.Count; i++)
        {
            float distance = Vector2.Distance(q, pts[i]);
            if (distance < r)
                (nearest, r) = (i, distance);
        }
        return nearest;
    }

    /// <summary>On its stand, or where the teaching hand has carried it.</summary>
    bool OnIron(Vector2 p) => OnIron(p, RestTip, REST.a) || OnIron(p, IronTip, ironA);

    bool OnIron(Vector2 p, Vector2 tipAt, float angle)
    {
        (float sin, float cos) = MathF.SinCos(angle);
        var d = p - tipAt;
        float along = cos * d.X + sin * d.Y;
        return along > -24 && along < grow * IRON_L * IS + 24 && MathF.Abs(cos * d.Y - sin * d.X) < HIT;
    }

    /// <summary>A second press without a release between, as after another window has taken the first.</summary>
    void Resume(Vector2 p, Vector2 grip, int joint)
    {
        if (joint == cur || Vector2.Distance(p, pts[cur]) < ResumeReach)
            TakeAtLitJoint(p, slide: false);
        else if (Vector2.Distance(grip, pts[cur]) < ResumeReach)
            TakeAtLitJoint(p, slide: true);
        else
            Flash(L.Tr("Chạm mối đang sáng để hàn tiếp", "Touch the lit joint to go on"), true);
    }

    void TakeAtLitJoint(Vector2 p, bool slide)
    {
        PickUp(p, Input.Lift(pts[cur] - p));
        GripOn(cur, slide);
    }

    void TakeFromStand(Vector2 p)
    {
        cur = -1;
        stuck = hasProg = false;
        PickUp(p, GripToTip);
        pickAt = tip;
        pickArmed = false;
        pickSkip = NodeAt(tip, LandReach);
    }

    void PickUp(Vector2 at, Vector2 offset)
    {
        held = hasLast = true;
        popT = 1;
        flyT = 0.2f;
        off = offset;
        last = tip = at + offset;
        MiniAudio.Play("lift");
        MiniHaptics.Vibrate(10);
    }

    void GripOn(int j, bool slide)
    {
        last = pts[j];
        hasLast = true;
        gripEase = slide ? 1 : 0;
    }

    /// <summary>
    /// In the first lesson only the glowing joint does: on its way there the iron passes others, from which no stroke covers every line.
    /// </summary>
    bool Begins(int joint) => !teach || joint == TutJoint;

    /// <summary>The first joint that the tip comes to begins the stroke, but not one that it happened to be over when lifted.</summary>
    void Carry()
    {
        pickArmed |= Vector2.Distance(tip, pickAt) >= PICK_SLACK;
        if (!pickArmed || (pickSkip >= 0 && Vector2.Distance(tip, pts[pickSkip]) < LeaveReach))
            return;
        pickSkip = -1;
        if (NodeAt(tip, LandReach) is not (>= 0 and var joint) || !Begins(joint))
            return;
        cur = joint;
        TouchJoint(cur);
        MiniHaptics.Vibrate(10);
        last = pts[cur];
    }

    void RestIron()
    {
        (ironX, ironY, ironA) = REST;
        tip = RestTip;
        grow = 1;
        popT = flyT = 0;
        pickSkip = -1;
    }

    void TickIron(float dt)
    {
        flyT = Fall(flyT, dt);
        bool resting = !held && !tutCarry;
        var target = held ? tip : tutCarry ? tutAt : RestTip;
        float rate = !held ? 12 : flyT > 0 ? 26 : 30;
        var lag = new Vector2(Board.Ease(ironX, target.X, dt, rate), Board.Ease(ironY, target.Y, dt, rate)) - target;
        if (held && flyT <= 0 && lag.Length() > MostLag)
            lag = Vector2.Normalize(lag) * MostLag;
        (ironX, ironY) = (target.X + lag.X, target.Y + lag.Y);
        ironA = Board.Ease(ironA, resting ? REST.a : HOLD_A, dt, 14);
        grow = Board.Ease(grow, resting ? 1 : 1.08f, dt, 14);
        popT = Fall(popT, dt / 0.22f);
    }
}
