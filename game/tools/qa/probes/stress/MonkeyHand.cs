using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// The stress probe's mess: short random actions by real touches. Each undoes what it opened or held, also when it is cut off. All its
/// chance comes from the probe's own generator, drawn in the order in which it is written here.
/// </summary>
public sealed partial class MonkeyHand(StressProbe probe)
{
    readonly GameFlow flow = probe.flow;
    readonly List<TouchScreen.Finger> held = [];

    /// <summary>What is going on, for the report; empty between two actions.</summary>
    internal string doing = "";

    BenchWorld World => flow.World;

    float Draw() => probe.Draw();
    float Rng(float a, float b) => probe.Rng(a, b);
    T Pick<T>(IReadOnlyList<T> list) => list[probe.rnd.Next(list.Count)];
    Vector2 Near(Vector2 at, float across) => at + new Vector2(Draw() * across - across / 2, Draw() * across - across / 2);

    TouchScreen.Finger Press(Vector2 stage)
    {
        var finger = TouchScreen.Press(World.ToScreen(stage));
        held.Add(finger);
        return finger;
    }

    void MoveTo(TouchScreen.Finger finger, Vector2 stage) => finger.MoveTo(World.ToScreen(stage));

    void Lift(TouchScreen.Finger finger, Vector2 stage)
    {
        MoveTo(finger, stage);
        finger.Lift();
        held.Remove(finger);
    }

    /// <summary>Whatever is still down ends in the stage's corner.</summary>
    public void ReleaseTouches()
    {
        foreach (var finger in held.ToList())
            Lift(finger, Vector2.Zero);
        doing = "";
    }

    public void ClosePanels()
    {
        // Beside its card, a question is declined.
        if (flow.sheet.Asking)
            UiInput.Tap(new Vector2(5, 5));
        flow.settings.Close();
        flow.shop.Close();
        flow.album.Close();
        flow.notice.Close();
        flow.newIn.Close();
        flow.sheet.SetOpen(false);
    }

    static IEnumerator Frames(int n)
    {
        for (; n > 0; n--)
            yield return null;
    }

    static IEnumerator Secs(float s)
    {
        for (double end = Clock.UnscaledTime + s; Clock.UnscaledTime < end;)
            yield return null;
    }

    IEnumerator TapAt(Vector2 at, float? hold = null)
    {
        float seconds = hold ?? Rng(0.03f, 0.18f);
        var finger = Press(at);
        yield return Secs(seconds);
        Lift(finger, at);
        yield return null;
    }

    IEnumerator SlideFrom(Vector2 a, Vector2 b, float sec, float holdEnd)
    {
        var finger = Press(a);
        yield return null;
        double start = Clock.UnscaledTime;
        while (Clock.UnscaledTime - start < sec)
        {
            MoveTo(finger, Vector2.Lerp(a, b, Ease.InOutCubic(Maths.Clamp01((float)(Clock.UnscaledTime - start) / sec))));
            yield return null;
        }
        MoveTo(finger, b);
        yield return Secs(holdEnd);
        yield return null;
        Lift(finger, b);
        yield return null;
    }

    Vector2 RandomPoint()
    {
        float x = Rng(10, World.w - 10);
        return new Vector2(x, Rng(60, World.h - 60));
    }

    Vector2 PartPoint(Level lv, Part p)
    {
        var centre = World.Project(lv.PartCentre(p));
        if (lv.Queries.PartAt(centre.X, centre.Y) == p || Draw() < 0.4f)
            return Near(centre, 12);
        var box = lv.Queries.PartBounds(p);
        for (int i = 0; i < 12; i++)
        {
            float x = Draw(), y = Draw();
            var at = World.Project(box.Min + box.Size * new Vector3(x, y, Draw()));
            if (lv.Queries.PartAt(at.X, at.Y) == p)
                return at;
        }
        return centre;
    }

    Vector2 PropPoint()
    {
        if (flow.game.deskProps is not { Children.Count: > 0 } props)
            return RandomPoint();
        var prop = props.Find(Pick(["photoframe", "screwdish"])) ?? Pick([.. props.Children]);
        return Near(World.Project(prop.Position), 80);
    }
}
