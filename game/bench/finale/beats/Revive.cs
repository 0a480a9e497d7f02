/*
 * Lays a lift of the inner node and a narrower camera view over a running finale. ApplyRevive
 * resets and arms both, TickRevive advances reviveT and writes them, and EndRevive puts them back.
 * Hop adds bounces to the same lift, with or without the float. Both effects start from a rest
 * value, reviveInner0 or world.Lens, and not from the last frame.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>What lies over every finale: a bloom at the device's heart, a gentle float, and the camera leaning in.</summary>
public sealed class Revive(Level level) : Topic(level)
{
    public static bool ReviveLayer = true, RevivePush = true;

    readonly List<(float start, float height, float dur)> reviveHops = [];
    Vector3 reviveInner0;
    float reviveT, reviveLift, reviveLand, revivePush, revivePushK;
    bool reviveFloatOn, revivePushOn;

    static Revive() => App.Stopped += () => ReviveLayer = RevivePush = true;

    public bool reviveOn => Lifting || revivePushOn;

    /// <summary>The bottom of the device when the finale began.</summary>
    public float reviveFloorY { get; private set; }

    bool Lifting => reviveFloatOn || reviveHops.Count > 0;

    /// <summary>Starts the layer, and adds its own two beats to the finale's.</summary>
    public void ApplyRevive(Beat entry, List<Beat> beats)
    {
        // Must come first: it puts a lifted inner node back before its position is taken as the
        // new rest.
        EndRevive();
        (reviveT, revivePushK, reviveFloorY) = (0, 0, WorldFx.BoundsOf(level.device).Min.Y);
        if (!ReviveLayer || entry.Flag("plain") || !level.device.Alive)
            return;

        // Cloned because the colour is written into it next, which would otherwise change the
        // entry's own JSON.
        var bloom = Beat.Of("bloom", entry.F("bloomAt", 0.04f), entry.Json["heart"]?.DeepClone() as JObject ?? Heart());
        bloom.Json["color"] = entry.Text("bloom") ?? bloom.Text("color") ?? "#fff0cf";
        beats.AddRange(bloom, Beat.Of("sound", 0.02f, new() { ["sfx"] = "revive" }));

        (reviveInner0, reviveLift) = (level.inner.LocalPosition, entry.F("float", 0.06f) * level.Finale.DevR);
        reviveLand = Maths.Clamp(level.Finale.Timeline.finaleCelebrateAt, 1.1f, 2.4f);
        // The view narrows by 12% at most. The float then gives way to a hover beat, which lifts
        // the device itself.
        revivePush = RevivePush ? Maths.Clamp(entry.F("push", 0.045f), 0, 0.12f) : 0;
        (reviveFloatOn, revivePushOn) = (reviveLift > 0 && !beats.Exists(beat => beat.Kind == "hover"), revivePush > 0);
    }

    /// <summary>Its first lit screen, else its first lamp, else its middle.</summary>
    JObject Heart()
    {
        if (level.Finale.Screens.litScreens is [var screen, ..])
            return new() { [level.byId.ContainsKey(screen.Part) ? "part" : "node"] = screen.Part, ["item"] = screen.Item };
        var lamp = level.Finale.Power.Glows.FirstOrDefault(glow => level.device.FindDeep(glow.node!) != null);
        return lamp == null ? [] : new() { ["node"] = lamp.node, ["color"] = lamp.color };
    }

    public void Hop(Beat b)
    {
        int count = Math.Clamp(b.Whole("count", 2), 1, 100);
        var (every, height, dur) = (b.F("every", 0.22f), b.F("height", 0.05f) * level.Finale.DevR, b.F("dur", 0.18f));
        // Taken only while nothing lifts the node, or a raised position would become its rest.
        if (!Lifting)
            reviveInner0 = level.inner.LocalPosition;
        // Later hops are lower: of two, the second has 75% of the height. The duration stays above
        // zero because Height divides by it.
        for (int i = 0; i < count; i++)
            reviveHops.Add((reviveT + every * i, height * (1 - 0.5f * i / count), MathF.Max(dur, 0.001f)));
    }

    public void TickRevive(float dt)
    {
        if (!reviveOn)
            return;
        reviveT += dt;
        // Height may end the float or the last hop during this call. It then returns 0, so this
        // same write lands the node exactly on its rest.
        if (Lifting && level.inner.Alive)
            level.inner.LocalPosition = reviveInner0 + level.device.VectorToLocal(Vector3.Up * Height());
        if (revivePushOn)
            Push(dt);
    }

    float Height()
    {
        reviveFloatOn &= reviveT < reviveLand;
        float height = !reviveFloatOn ? 0
            : (1 + 0.14f * MathF.Sin(4.4f * reviveT)) * reviveLift * Maths.Smooth(2 * reviveT)
                * Maths.Smooth((reviveLand - reviveT) / 0.45f);
        // Runs backwards so that a removal does not shift hops still to be visited. Hops that have
        // not begun stay in the list and add nothing.
        for (int i = reviveHops.Count - 1; i >= 0; i--)
        {
            float through = (reviveT - reviveHops[i].start) / reviveHops[i].dur;
            if (through >= 1)
                reviveHops.RemoveAt(i);
            else if (through > 0)
                height += reviveHops[i].height * MathF.Sin(MathF.PI * through);
        }
        return height;
    }

    void Push(float dt)
    {
        var timeline = level.Finale.Timeline;
        float left = MathF.Max(timeline.finaleOn ? timeline.finaleLen - timeline.finaleT : 0, level.Finale.Show20Left);
        // The target eases in over 1.4 s and out over the last 0.8 s. MoveTowards limits the
        // change to a full push in 0.45 s, so a finale cut short does not make the view snap.
        revivePushK = Maths.MoveTowards(revivePushK, Maths.Smooth(reviveT / 1.4f) * Maths.Smooth(left / 0.8f), dt / 0.45f);
        world.cam.FieldOfView = world.Lens * (1 - revivePushK * revivePush);
        // Stays on after the time is up until the push has run back to 0, and so the lens is
        // restored by then.
        revivePushOn = left > 0 || revivePushK > 0;
    }

    public void EndRevive()
    {
        // Both tests read the flags and hops that are cleared below, so the order matters.
        if (revivePushOn)
            world.cam.FieldOfView = world.Lens;
        if (Lifting && level.inner.Alive)
            level.inner.LocalPosition = reviveInner0;
        reviveFloatOn = revivePushOn = false;
        reviveHops.Clear();
    }
}
