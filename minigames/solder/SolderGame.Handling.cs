namespace Velmora.MiniGames.Solder;

// The iron in the hand.
public sealed partial class SolderGame
{
    const float HIT = 34;

    /// <summary>From the middle of the iron to where it is no longer seen.</summary>
    const float HalfBroad = 16;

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
    const float FlySpeed = 900;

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
    Vector2 flyFrom;
    float flyT, flyLong;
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

    /// <summary>The iron was taken up elsewhere than at the lit joint, from which the stroke goes on.</summary>
    bool astray;

    /// <summary>The joint at which the iron was let go before any line was soldered, or -1.</summary>
    int begun = -1;

    /// <summary>The press that is held has taken the iron, and nothing has come of it yet.</summary>
    bool inVain;

    /// <summary>The joint at which the iron waits to be taken on, or -1.</summary>
    int WaitsAt => held || demoOn || Won || stuck ? -1 : hist.Count > 0 ? cur : begun;

    /// <summary>The tip of the iron as it is drawn.</summary>
    public Pt IronTip => new(ironX, ironY);

    static Vector2 RestTip => new(REST.x, REST.y);

    static Vector2 GripToTip => Input.Lift(TIP);

    public override void Down(Pt p)
    {
        FinishRun();
        (click, clickedAt, inVain) = (NoClick, p, false);
        if (Won || resetT > 0)
            return;
        click = LineMeantBy(p);
        var grip = p + GripToTip;
        int touched = NodeAt(p, PressReach);
        int joint = touched >= 0 ? touched : NodeAt(grip, PressReach);
        // The iron may lie over a joint that isn't meant.
        if (hist is [] && (touched < 0 || !Begins(touched)) && OnIron(p))
            joint = teach && NodeAt(grip, PressReach) == TutJoint ? TutJoint : -1;

        if (hist.Count > 0)
        {
            Resume(p, grip, joint);
        }
        else if (touched < 0 && click.Line >= 0)
        {
            cur = begun;
            TakeAtLitJoint(p, slide: false);
        }
        else if (joint >= 0)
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
            Flash(OntoAJoint, true);
        }
    }

    public override void Move(Pt p)
    {
        if (!held)
            return;
        if (Vector2.Distance(p, clickedAt) > ClickSlack)
            click = NoClick;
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
        if (astray)
        {
            astray = Vector2.Distance(tip, pts[cur]) >= LandReach;
            inVain &= astray;
            Melt(tip);
            last = pts[cur];
            return;
        }
        int steps = Math.Max(1, (int)MathF.Ceiling(Vector2.Distance(from, tip) / ProbeStep));
        for (int i = 1; i <= steps; i++)
            Probe(from + (tip - from) * i / steps, tip - from);
    }

    /// <summary>What is soldered stays, and the iron waits at its end.</summary>
    public override void Up(Pt p)
    {
        bool asksForWords = held && inVain && click.Line < 0 && !SlidesOn();
        held = hasProg = hasLast = astray = false;
        if (Won)
            return;
        if (asksForWords)
            Flash(hist.Count > 0 ? GoOnThere : teach ? ToGlowingJoint : OntoAJoint, true);
        if (click.Line >= 0 && resetT <= 0)
        {
            RunOver(click.Line, click.From);
            return;
        }
        if (hist.Count > 0 && resetT <= 0)
        {
            wayOn = null;
            return;
        }
        int joint = hist.Count > 0 ? -1 : cur >= 0 ? cur : begun;
        resetT = 0;
        ResetStroke();
        begun = joint;
    }

    /// <summary>
    /// Whoever takes the iron by its grip, and lets go where the tip would be on the glowing joint, means that: in the first lesson it slides
    /// there.
    /// </summary>
    bool SlidesOn()
    {
        if (!teach || cur >= 0 || begun >= 0 || !pickArmed || Vector2.Distance(tip, pts[TutJoint]) > IRON_L)
            return false;
        cur = TutJoint;
        TouchJoint(cur);
        return true;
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

    /// <summary>
    /// On its stand, or where it is on its way back. In the first lesson the teaching hand carries it about, and is elsewhere by the time
    /// that a press lands: there any press takes it.
    /// </summary>
    bool OnIron(Vector2 p) => teach || OnIron(p, RestTip, REST.a) || OnIron(p, IronTip, ironA);

    bool OnIron(Vector2 p, Vector2 tipAt, float angle, float reach = HIT)
    {
        (float sin, float cos) = MathF.SinCos(angle);
        var d = p - tipAt;
        float along = cos * d.X + sin * d.Y;
        return along > -24 && along < grow * IRON_L * IS + 24 && MathF.Abs(cos * d.Y - sin * d.X) < reach;
    }

    /// <summary>The stroke goes on at the lit joint, or where the tip was lifted on its way to the next.</summary>
    void Resume(Vector2 p, Vector2 grip, int joint)
    {
        bool onItsWay = joint < 0 ? NearestLine(p) is { Line: >= 0, Along: > 0 } : click.Line >= 0 && NodeAt(p, PressReach) < 0;
        if (joint == cur || onItsWay || Vector2.Distance(p, pts[cur]) < ResumeReach)
        {
            TakeAtLitJoint(p, slide: false);
        }
        else if (Vector2.Distance(grip, pts[cur]) < ResumeReach)
        {
            TakeAtLitJoint(p, slide: true);
        }
        else
        {
            bool finished = NodeAt(p, PressReach) < 0 && !OnIron(p, IronTip, ironA, HalfBroad)
                && Melt(p) is { } line && line.done >= line.Need;
            if (finished)
            {
                jointPop[cur] = 1;
                Flash(L.T("Mini.Solder/This_Line_Is_Done", "This line is done already"), true);
            }
            if (click.Line >= 0 || OnIron(p))
            {
                PickUp(p, click.Line >= 0 ? Input.Lift(pts[joint] - p) : GripToTip);
                astray = true;
                inVain = !finished;
            }
            else if (!finished)
            {
                Flash(GoOnThere, true);
            }
        }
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
        inVain = true;
    }

    void PickUp(Vector2 at, Vector2 offset)
    {
        held = hasLast = true;
        popT = 1;
        off = offset;
        last = tip = at + offset;
        flyFrom = IronTip;
        flyT = flyLong = Math.Clamp(Vector2.Distance(flyFrom, tip) / FlySpeed, 0.12f, 0.35f);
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
        inVain = false;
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
        bool resting = !held && !runs && !tutCarry && WaitsAt < 0;
        var target = held ? tip : runs ? RunTip : tutCarry ? tutAt : resting ? RestTip : pts[WaitsAt];
        float rate = held || runs ? 30 : 12;
        var lag = new Vector2(Board.Ease(ironX, target.X, dt, rate), Board.Ease(ironY, target.Y, dt, rate)) - target;
        if (held && flyT > 0)
            lag = (flyFrom - target) * (1 - Smooth(1 - flyT / flyLong));
        else if (held && lag.Length() > MostLag)
            lag = Vector2.Normalize(lag) * MostLag;
        (ironX, ironY) = (target.X + lag.X, target.Y + lag.Y);
        ironA = Board.Ease(ironA, resting ? REST.a : HOLD_A, dt, 14);
        grow = Board.Ease(grow, resting ? 1 : 1.08f, dt, 14);
        popT = Fall(popT, dt / 0.22f);
    }
}
