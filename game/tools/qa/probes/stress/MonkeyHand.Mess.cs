/*
 * Chaos makes one random action for a level: now and then a jam, if faults are to be injected,
 * otherwise a kind of mess drawn by number. Mess maps the number to a routine, which picks its
 * target, notes in the doing field what it is about, and plays the touches over the following
 * frames. Parts are taken from the list that Chaos filters, so Mess must be given one that isn't
 * empty. What a routine opens or pauses it undoes in a finally block.
 */
using System.Collections;

namespace Velmora.Tools;

// The kinds of mess. One that finds nothing to work on gives way to another.
public sealed partial class MonkeyHand
{
    /// <summary>
    /// Numbers run from 0 to 18. Mess names 0 to 16, so 17 and 18 fall to HudTap; a new case needs
    /// a higher count here to keep that share.
    /// </summary>
    const int Kinds = 19;

    /// <summary>One random action, as a routine.</summary>
    public IEnumerator Chaos(Level lv)
    {
        var shown = lv.parts.FindAll(part => part.obj is { Alive: true, ActiveInScene: true });
        if (shown.Count == 0)
            return Frames(0);
        // Draw is asked only when faults are wanted, so a run without them spends no draw here.
        if (probe.order.injectFaults && Draw() < 0.25f)
            return Jam(lv);
        return Mess(lv, shown, probe.rnd.Next(Kinds));
    }

    /// <summary>
    /// Kinds that give way call back in here with another number, and the chain must end: Carry
    /// goes to 9, Pull from there to 3, and Swipe needs no part. HoldScrew and Badge go to 0, which
    /// takes any shown part.
    /// </summary>
    IEnumerator Mess(Level lv, List<Part> shown, int kind) => kind switch
    {
        0 or 1 => TapPart(lv, Pick(shown)),
        2 => DoubleTap(lv, Pick(shown)),
        3 or 4 => Swipe(lv),
        5 => HoldScrew(lv, shown),
        6 or 7 or 8 => Carry(lv, shown),
        9 => Pull(lv, shown),
        10 => Screwdriver(lv),
        11 => Pinch(lv),
        12 => Sheet(),
        13 => Panel(),
        14 => PutAway(),
        15 => StrayTaps(),
        16 => Badge(lv, shown),
        _ => HudTap(),
    };

    Vector2 DeviceAt(Level lv) => World.Project(lv.device.Position);

    /// <summary>
    /// Here most is the span above least, not the limit: Hold(0.3f, 0.5f, 0.1f) gives 0.1 to 0.6 s
    /// in three cases of ten, otherwise 0.
    /// </summary>
    float Hold(float chance, float most, float least) => Draw() < chance ? Draw() * most + least : 0;

    IEnumerator TapPart(Level lv, Part p)
    {
        doing = "tap " + p.Id;
        return TapAt(PartPoint(lv, p));
    }

    IEnumerator DoubleTap(Level lv, Part p)
    {
        doing = "double tap " + p.Id;
        var at = PartPoint(lv, p);
        yield return TapAt(at, Draw() * 0.08f + 0.02f);
        yield return Secs(Draw() * 0.18f + 0.02f);
        // The second tap lands a little off the first, after a gap of 0.02 to 0.2 s.
        at = Near(at, 10);
        yield return TapAt(at, Draw() * 0.08f + 0.02f);
    }

    IEnumerator Swipe(Level lv)
    {
        doing = "swipe";
        var start = Draw() < 0.6f ? Near(DeviceAt(lv), 160) : RandomPoint();
        var end = Near(start, 520);
        float seconds = Draw() * 0.65f + 0.05f;
        return SlideFrom(start, end, seconds, Hold(0.3f, 0.5f, 0.1f));
    }

    IEnumerator HoldScrew(Level lv, List<Part> shown)
    {
        var screws = shown.FindAll(part => part is { screw: true, inDevice: true });
        if (screws.Count == 0)
            return Mess(lv, shown, 0);
        var p = Pick(screws);
        doing = "hold screw " + p.Id;
        var at = Near(World.Project(p.obj.Position), 8);
        // From 0.05 to 1.4 s, so some are mere taps and others long holds.
        return TapAt(at, Draw() * 1.35f + 0.05f);
    }

    IEnumerator Carry(Level lv, List<Part> shown)
    {
        // The part on the bench is left out, though it too is out of the device.
        var loose = shown.FindAll(part => !part.inDevice && part != lv.RepairBench.benchPart);
        if (loose.Count == 0)
            return Mess(lv, shown, 9);
        var p = Pick(loose);
        var from = PartPoint(lv, p);
        // The second draw is made only if the first fails: 35% go to a prop, 0.65 * 0.3 or about
        // 20% near the device, and the other 45% or so anywhere.
        var to = Draw() < 0.35f ? PropPoint()
            : Draw() < 0.3f ? DeviceAt(lv) + new Vector2(Draw() * 120 - 60, Draw() * 180 - 60)
            : RandomPoint();
        doing = $"carry {p.Id} to {Autoplay.Point(to)}";
        float seconds = Draw() * 0.8f + 0.1f;
        return SlideFrom(from, to, seconds, Hold(0.4f, 0.75f, 0.05f));
    }

    IEnumerator Pull(Level lv, List<Part> shown)
    {
        var seated = shown.FindAll(part => part is { screw: false, inDevice: true });
        if (seated.Count == 0)
            return Mess(lv, shown, 3);
        var p = Pick(seated);
        doing = "pull " + p.Id;
        Vector2 from = PartPoint(lv, p), to = Near(from, 400);
        float seconds = Draw() * 0.42f + 0.08f;
        return SlideFrom(from, to, seconds, Hold(0.3f, 0.4f, 0.1f));
    }

    IEnumerator Screwdriver(Level lv)
    {
        if (!flow.game.Driver.Shown)
            return Swipe(lv);
        doing = "screwdriver";
        var from = World.Project(flow.game.Driver.AlongTool(0.55f));
        var to = DeviceAt(lv) + new Vector2(Draw() * 240 - 120, Draw() * 260 - 60);
        float seconds = Draw() * 0.6f + 0.2f;
        // Unlike the other slides, this one draws its hold directly, from 0 to 1.5 s, with no
        // chance of skipping it.
        return SlideFrom(from, to, seconds, Draw() * 1.5f);
    }

    IEnumerator Pinch(Level lv)
    {
        const int Steps = 12;
        doing = "pinch";
        Vector2 centre = DeviceAt(lv), left = centre - 40 * Vector2.UnitX, right = centre + 40 * Vector2.UnitX;
        var a = Press(left);
        yield return Frames(probe.rnd.Next(0, 3));
        var b = Press(right);
        // From -60 to 90 for each finger; below zero they close in. The last step is 11/12 of it,
        // so at -60 each moves 55 and, having begun 40 from the centre, they cross.
        float apart = Draw() * 150 - 60;
        for (int i = 0; i < Steps; i++)
        {
            Vector2 moved = new(apart * i / Steps, 0);
            MoveTo(a, left - moved);
            MoveTo(b, right + moved);
            yield return null;
        }
        // One finger goes first and the other stays down for up to nine frames, so the game also
        // meets a pinch that ends unevenly.
        Lift(Draw() < 0.5f ? a : b, left);
        yield return Frames(probe.rnd.Next(0, 10));
        ReleaseTouches();
        yield return null;
    }

    IEnumerator Sheet()
    {
        doing = "sheet";
        flow.sheet.SetOpen(true);
        try
        {
            yield return Secs(Draw() * 1.4f + 0.1f);
        }
        finally
        {
            // Runs too when the routine is disposed half-way, so the sheet doesn't stay open for
            // the next action.
            flow.sheet.SetOpen(false);
        }
    }

    IEnumerator Panel()
    {
        (doing, var open) = probe.rnd.Next(3) switch
        {
            0 => ("settings", flow.settings.Open),
            1 => ("shop", () => flow.shop.Open(null)),
            _ => ("album", (Action)flow.album.Open),
        };
        // The switch only chose what to call, so doing already names the panel when it opens.
        open();
        try
        {
            yield return Secs(Draw() * 1.3f + 0.2f);
            if (Draw() < 0.4f)
                yield return TapAt(RandomPoint());
        }
        finally
        {
            ClosePanels();
        }
    }

    /// <summary>As when the game is minimised.</summary>
    IEnumerator PutAway()
    {
        doing = "pause";
        flow.Paused = true;
        App.SetPaused(true);
        try
        {
            yield return Secs(Draw() * 1.1f + 0.1f);
            if (Draw() < 0.4f)
                yield return TapAt(RandomPoint());
        }
        finally
        {
            // Undone in the reverse order of the pausing. The tap above falls within the pause on
            // purpose.
            App.SetPaused(false);
            flow.Paused = false;
        }
    }

    IEnumerator StrayTaps()
    {
        doing = "taps";
        // One to four taps, as the upper bound of Next is left out.
        for (int n = probe.rnd.Next(1, 5); n > 0; n--)
        {
            yield return TapAt(Draw() < 0.4f ? PropPoint() : RandomPoint());
            yield return Secs(Draw() * 0.25f);
        }
    }

    IEnumerator Badge(Level lv, List<Part> shown)
    {
        var issues = shown.FindAll(lv.Queries.PartHasIssue);
        return issues.Count == 0 ? Mess(lv, shown, 0) : TapBadge(lv, Pick(issues));
    }

    IEnumerator TapBadge(Level lv, Part p)
    {
        doing = "badge " + p.Id;
        // A part with an issue may have no badge to show; then the part itself is tapped. The
        // point is kept for the second tap, even if the badge has gone by then.
        var at = lv.Badges.BadgeOf(p) ?? PartPoint(lv, p);
        yield return TapAt(at);
        if (Draw() >= 0.5f)
            yield break;
        yield return Secs(Draw() * 0.45f + 0.05f);
        yield return TapAt(at);
    }

    IEnumerator HudTap()
    {
        float band = Draw(), x = Rng(8, World.w - 8);
        // Six in ten fall between 8 and 120 from one edge, the others within 140 of the opposite
        // one, and none nearer than 8 to either.
        Vector2 at = new(x, band < 0.6f ? Draw() * 112 + 8 : Rng(World.h - 140, World.h - 8));
        // Described before the tap, which may change what lies there.
        doing = "hud " + UiInput.Describe(at);
        yield return TapAt(at);
        yield return Secs(Draw() * 1.1f + 0.1f);
        // Of all cases, 30% tap the same point again, 30% tap elsewhere and 40% leave it at one.
        if (Draw() < 0.6f)
            yield return TapAt(Draw() < 0.5f ? at : RandomPoint());
    }
}
