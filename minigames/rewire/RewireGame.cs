namespace Velmora.MiniGames.Rewire;

/// <summary>
/// The rewire puzzle: swap plugs, by a drag or by two taps, until every post holds the wire that wants it and its light is green.
/// This file lays the posts out and handles the plugs.
/// </summary>
public sealed partial class RewireGame : MiniGame
{
    const float CableH = 34;
    const float BlockH = 116;
    const float MagnetReach = 60;
    const float GlideRate = 20;

    static readonly Box Panel = Board.PANEL;

    internal int n;
    internal int kind;
    internal List<Wire> wires = [];

    /// <summary>The wire on each post.</summary>
    internal int[] inPost = [];

    /// <summary>The post that each wire wants.</summary>
    internal int[] want = [];

    /// <summary>The post whose plug is lifted or, after a tap, selected; -1 for none.</summary>
    internal int held = -1;

    internal bool dragging;

    /// <summary>The post that was selected as the finger came down on another: a tap there swaps the two, a drag forgets it. -1 for none.</summary>
    int chosen = -1;

    /// <summary>What was selected before the present press. The second click of two on a post leaves it at that.</summary>
    int before = -1;
    QuickClicks clicks;

    /// <summary>Where each wire's plug, and its exit from the cable, are drawn.</summary>
    internal Vector2[] plugPos = [];
    internal float[] entryY = [];

    readonly KeptText<(int Right, int Posts)> status =
        new(now => L.T("Mini.Rewire/P0_P1_Right", "{[p0]}/{[p1]} right", now.Right, now.Posts));
    int hover = -1;
    Pt heldAt, pressedAt;
    float winT = -1;

    public override float WinExtra => 0.9f;

    public override string Key => "rewire";

    public override string Title => L.T("Mini.Rewire/Rewire", "Rewire");

    public override string BoardStatus => status.For((HomeCount, n));

    public int HomeCount
    {
        get
        {
            int count = 0;
            for (int post = 0; post < n; post++)
                count += IsRight(post) ? 1 : 0;
            return count;
        }
    }

    public bool AllHome => HomeCount == n;

    bool TwoRows => n > OneRow;

    int PerRow => TwoRows ? (n + 1) / 2 : n;

    float Spacing => (Panel.w - 44) / Math.Max(PerRow, 1);

    float PostY => Panel.Bottom - (TwoRows ? 128 : 170);

    static float TopPostY => Panel.y + 166;

    float CableY => TwoRows ? (TopPostY + PostY - CableH) / 2 : Panel.y + 140;

    float CableW => TwoRows ? 200 : 190;

    /// <summary>The wire whose plug follows the pointer; -1 for none.</summary>
    int Lifted => dragging ? inPost[held] : -1;

    Box BlockBox => RowBox(0, TwoRows) is var top && TwoRows ? top with { h = RowBox(PerRow, false).Bottom - top.y } : top;

    public override float Progress() => (float)HomeCount / Math.Max(n, 1);

    public override void Start(int job, int variant)
    {
        var plan = ChoosePlan(job, variant);
        (n, kind, wires, want, inPost) = (plan.n, plan.kind, plan.wires, plan.want, [.. plan.start]);
        (held, hover, dragging, winT, Won) = (-1, -1, false, -1, false);
        plugPos = [.. Enumerable.Range(0, n).Select(wire => (Vector2)Post(PostOf(wire)))];
        entryY = [.. Enumerable.Range(0, n).Select(EntryYFor)];
        StartLessons(job);
    }

    public override void Tick(float dt, float t)
    {
        TickTutorial(dt);
        clicks.Tick(dt);
        if (Won)
            winT = MathF.Max(winT, 0) + dt;
        for (int post = 0; post < n; post++)
        {
            int wire = inPost[post];
            plugPos[wire] = wire == Lifted ? heldAt : Vector2.Lerp(plugPos[wire], Post(post), Board.Ease(0, 1, dt, GlideRate));
            entryY[wire] = Board.Ease(entryY[wire], EntryYFor(wire), dt, GlideRate);
        }
    }

    public override void Down(Pt p)
    {
        if (Won)
            return;
        card.Close();
        (handOn, rested) = (false, 0);
        pause.Press(Headway);
        int post = PostAt(p);
        if (post >= 0)
        {
            (before, chosen, held) = (held, held == post ? -1 : held, post);
            (heldAt, pressedAt, dragging, hover) = (p, p, true, -1);
            MiniAudio.Play("lift");
        }
        else if (!dragging)
        {
            (held, clicks) = (-1, default);
        }
    }

    public override void Move(Pt p)
    {
        if (!dragging)
            return;
        heldAt = p;
        int post = PostUnder(p) is var under && under != held ? under : -1;
        if (under != held)
            chosen = -1;
        if (post >= 0 && post != hover)
        {
            MiniAudio.Play("tick");
            MiniHaptics.Vibrate(6);
        }
        hover = post;
    }

    public override void Up(Pt p)
    {
        pause.Release();
        if (!dragging)
            return;
        plugPos[Lifted] = Magnet(heldAt);
        (dragging, hover) = (false, -1);
        int post = PostUnder(p);
        if (post >= 0 && post != held)
            DropOn(post);
        else if (post == held && clicks.Again(post))
            held = before;
        else if (post == held && chosen >= 0)
            DropOn(chosen);
    }

    public Pt Post(int p) => new(Panel.x + 22 + (p % PerRow + 0.5f) * Spacing, TopRow(p) ? TopPostY : PostY);

    /// <summary>A post's catch reaches out past its light, and less far towards the cable. -1 for none.</summary>
    public int PostAt(Pt point)
    {
        (int best, float bestScore) = (-1, float.MaxValue);
        for (int post = 0; post < n; post++)
        {
            float aside = MathF.Abs(point.x - Post(post).x);
            float outwards = (point.y - Post(post).y) * (TopRow(post) ? -1 : 1);
            float score = aside + 0.25f * MathF.Abs(outwards);
            if (outwards is <= 76 and >= -46 && aside <= Spacing / 2 + 4 && score < bestScore)
                (best, bestScore) = (post, score);
        }
        return best;
    }

    /// <summary>The post that the held plug is over: its own, as long as the press may be a click.</summary>
    int PostUnder(Pt p) => p.DistanceTo(pressedAt) <= Input.ClickSlop(0) ? held : PostAt(p);

    /// <summary>Draws a lifted plug towards the nearest post. It never decides where the plug drops.</summary>
    public Pt Magnet(Pt point)
    {
        (var nearest, float distance) = (point, MagnetReach);
        for (int post = 0; post < n; post++)
        {
            if (Post(post).DistanceTo(point) < distance)
                (nearest, distance) = (Post(post), Post(post).DistanceTo(point));
        }
        return Maths.Lerp(point, nearest, 1.15f * MathF.Pow(1 - distance / MagnetReach, 2));
    }

    public Pt PlugAt(int w) => w == Lifted ? Magnet(heldAt) : plugPos[w];

    public bool LedOn(int p) => IsRight(p) && inPost[p] != Lifted;

    public void Swap(int a, int b)
    {
        int before = HomeCount;
        Exchange(a, b);
        MiniAudio.PlayKey("SFX_Wire");
        MiniHaptics.Vibrate(10);
        if (HomeCount <= before)
            return;
        teach = searching = handOn = false;
        if (!AllHome)
        {
            MiniAudio.Play("beep", 1, HomeCount - before == 2 ? 1.5f : 1.2f);
            return;
        }
        (winT, Won) = (0, true);
        MiniAudio.Play("switch");
        MiniHaptics.Vibrate(20);
    }

    void Exchange(int a, int b) => (inPost[a], inPost[b]) = (inPost[b], inPost[a]);

    void DropOn(int post)
    {
        Swap(held, post);
        (held, dragging) = (-1, false);
    }

    bool IsRight(int post) => want[inPost[post]] == post;

    int PostOf(int wire) => Array.IndexOf(inPost, wire);

    bool TopRow(int p) => TwoRows && p < PerRow;

    /// <summary>Where a wire leaves the cable. The exits stand in the wires' order.</summary>
    Pt Entry(int w) => new(Panel.Centre.x + (CableW - 40) * ((w + 0.5f) / n - 0.5f), entryY[w]);

    float EntryYFor(int w) => CableY + (TwoRows && (w == Lifted ? heldAt.y < CableY + CableH / 2 : TopRow(PostOf(w))) ? 6 : 28);

    Box RowBox(int first, bool top) => new(Panel.x + 14, Post(first).y - (top ? 82 : 34), Panel.w - 28, BlockH);
}
