/*
 * Turns each motion beat into a timed pose of one node or of the whole device. The usual method
 * reads its numbers from the beat, captures the rest pose, and gives Timeline.Run a step by
 * elapsed time and a closing action that sets the final pose exactly. Poses are worked out from
 * the captured rest and not from the last frame, so errors do not add up. TargetOf picks the node
 * and slide vector for the simple moves, while Swing asks for a seated part itself because it may
 * rewrite that part's home.
 */
namespace Velmora.Bench;

/// <summary>The beats that move the device or a piece of it.</summary>
public sealed class MotionBeats(Level level) : Beats(level)
{
    public void Spin(Beat b)
    {
        // The speed is scaled by Tau on its way to Power: 0.5 is passed on as about 3.14.
        if (PartOf(b) is { } part)
            Finale.Power.Spin(part.obj, b.Text("axis") ?? "y", b.F("speed", 0.5f) * MathF.Tau);
    }

    /// <summary>All that spins starts slowly, races, and settles.</summary>
    public void SpinUp(Beat b)
    {
        var (mult, dur) = (b.F("mult", 3), b.F("dur", 1.5f));
        Timeline.FinSfx("spin");
        Timeline.Run(dur, t => Finale.Power.spinMult = Speed(t / dur), () => Finale.Power.spinMult = 1);

        // Climbs from 0.2 to mult in the first 30% and then eases to 1, where the closing action
        // leaves it. With mult 3 it is 1.6 at k = 0.15.
        float Speed(float k) => k < 0.3f ? float.Lerp(0.2f, mult, k / 0.3f) : float.Lerp(mult, 1, Maths.Smooth((k - 0.3f) / 0.7f));
    }

    public void Shake(Beat b)
    {
        var (amp, dur, hz) = (b.F("amp", 0.02f) * level.radius, b.F("dur", 0.5f), b.F("hz", 22));
        var (device, rest) = (level.device, level.device.LocalPosition);
        Timeline.Run(dur, t =>
        {
            // The slow half sine is zero at both ends, so the fast one starts and stops without a
            // jump.
            float swing = MathF.Sin(MathF.PI * t / dur) * amp * MathF.Sin(MathF.Tau * hz * t);
            // The rotation is read anew at each step, so the shake stays along the device's own
            // right axis even while something else turns it.
            device.LocalPosition = rest + device.LocalRotation * Vector3.Right * swing * device.LocalScale.X;
        }, () => device.LocalPosition = rest);
    }

    public void Slide(Beat b)
    {
        if (TargetOf(b) is not var (node, by))
            return;
        var rest = node.LocalPosition;
        ThereAndBack(b, share => node.LocalPosition = rest + by * share);
    }

    public void Turn(Beat b)
    {
        if (TargetOf(b) is not var (node, _))
            return;
        var ((axis, sense), degrees, rest) = (b.Axis("z"), b.F("deg", 20), node.LocalRotation);
        // The turn stands to the right of rest, so its axis is the node's own and not its
        // parent's.
        ThereAndBack(b, share => node.LocalRotation = rest * Maths.AngleAxis(share * sense * degrees, axis));
    }

    void ThereAndBack(Beat b, Action<float> pose)
    {
        var (dur, back) = (b.F("dur", 0.6f), b.Flag("back", true));
        // With back, the share goes 0, 1, 0 along a half sine, and is 1 at half of dur. Without
        // it, OutBack runs a little past 1 and returns, and the closing call settles on exactly 1.
        Timeline.Run(dur, t => pose(back ? MathF.Sin(MathF.PI * t / dur) : Ease.OutBack(t / dur)), () => pose(back ? 0 : 1));
    }

    /// <summary>A part opens about a pivot, waves, and closes, unless it is to stay so.</summary>
    public void Swing(Beat b, bool skip)
    {
        // A swing that closes again leaves nothing behind, so a skip drops it. One that stays open
        // must still run, because its end changes the part's home.
        if (PartOf(b) is not { inDevice: true, obj: var node } part || (skip && b.Flag("back", true)))
            return;
        var (pivot, (axis, sense)) = (b.V3("pivot"), b.Axis("y"));
        var (degrees, wave, hz, dur, back) = (b.F("deg", 20), b.F("wave", 8), b.F("hz", 2.2f), b.F("dur", 1.6f), b.Flag("back", true));
        var (p0, q0) = (node.LocalPosition, node.LocalRotation);
        Timeline.Run(dur, t =>
        {
            // Opening takes the first 22% of dur and closing the last 28%. With dur 1.6 the part
            // is open at 0.35 s, waves from 0.29 s and begins to close at 1.15 s.
            float open = Maths.Smooth(t / dur / 0.22f) * (back ? Maths.Smooth((1 - t / dur) / 0.28f) : 1);
            Pose((degrees + wave * MathF.Sin(MathF.Tau * hz * MathF.Max(t - 0.18f * dur, 0))) * open);
        }, () =>
        {
            (node.LocalPosition, node.LocalRotation) = (p0, q0);
            if (back)
                return;
            // The wave may be anywhere when time runs out, so the pose is made again from degrees
            // alone before it is stored as the part's new home.
            Pose(degrees);
            (part.homePos, part.homeQuat) = (node.LocalPosition, node.LocalRotation);
        });

        // Turns position and rotation together about the pivot, in the parent's coordinates. It
        // starts from p0 and q0 each time, so it may be called with any angle in any order.
        void Pose(float opened)
        {
            var turn = Maths.AngleAxis(sense * opened, axis);
            (node.LocalRotation, node.LocalPosition) = (turn * q0, pivot + turn * (p0 - pivot));
        }
    }

    public void Twirl(Beat b)
    {
        if (TargetOf(b) is not var (node, _))
            return;
        // The turns are rounded to a whole number so that the last step already matches rest, and
        // the closing write does not show.
        var (axis, turns, dur, rest) = (b.Axis("y").axis, Maths.RoundEven(b.F("turns", 2)), b.F("dur", 1.4f), node.LocalRotation);
        Timeline.Run(dur, t => node.LocalRotation = rest * Maths.AngleAxis(Eased(t / dur) * turns * 360, axis), () =>
            node.LocalRotation = rest);

        // Two parabolas that meet at 0.5 with equal slope: speed rises to the middle and falls to
        // zero at the end.
        static float Eased(float k) => k < 0.5f ? 2 * k * k : 1 - 2 * (1 - k) * (1 - k);
    }

    public void Jiggle(Beat b)
    {
        if (TargetOf(b) is not var (node, _))
            return;
        var ((axis, sense), degrees, hz, dur, rest) = (b.Axis("z"), b.F("deg", 8), b.F("hz", 6), b.F("dur", 0.8f), node.LocalRotation);
        Timeline.Run(dur, t =>
        {
            // Swells in over 0.05 s and then dies away. The power needs t no greater than dur, for
            // a negative base with exponent 1.5 gives NaN.
            float swing = MathF.Min(t / 0.05f, 1) * MathF.Pow(1 - t / dur, 1.5f) * MathF.Sin(MathF.Tau * hz * t);
            node.LocalRotation = rest * Maths.AngleAxis(sense * degrees * swing, axis);
        }, () => node.LocalRotation = rest);
    }

    /// <summary>A quick push and a slower return, over and over.</summary>
    public void Pump(Beat b)
    {
        if (TargetOf(b) is not var (node, by))
            return;
        var (hz, dur, rest) = (b.F("hz", 2.5f), b.F("dur", 0.8f), node.LocalPosition);
        Timeline.Run(dur, t =>
        {
            float cycle = Maths.Repeat(hz * t, 1);
            // The push takes a quarter of the cycle and the return three quarters: at 2.5 Hz, 0.1
            // s out and 0.3 s back. Both pieces are 1 where they meet.
            float stroke = cycle < 0.25f ? MathF.Sin(MathF.Tau * cycle) : MathF.Cos((cycle - 0.25f) / 0.75f * MathF.PI / 2);
            node.LocalPosition = rest + by * MathF.Sqrt(float.SinPi(t / dur)) * stroke;
        }, () => node.LocalPosition = rest);
    }

    /// <summary>The device turns its back to the player, who may have something to see there, and comes round again.</summary>
    public void Round(Beat b)
    {
        var (device, degrees, dur, turning) = (level.device, b.F("deg", 180), b.F("dur", 3), b.F("turning", 0.7f));
        var (rest, up) = (device.LocalRotation, world.cam.Node.Up);
        Timeline.Run(t =>
        {
            // A hand that turns it has taken over.
            if (level.Hands.Rotating && !level.Lock.InputLocked)
                return false;
            // Rises during the first turning seconds and falls during the last. With dur 3 and
            // turning 0.7 the back is in full view from 0.7 s to 2.3 s.
            float turned = Maths.Smooth(t / turning) * Maths.Smooth((dur - t) / turning);
            device.LocalRotation = t < dur ? (Maths.AngleAxis(degrees * turned, up) * rest).Normalised : rest;
            return t < dur;
        }, () => device.LocalRotation = rest);
    }

    /// <summary>The node or seated part that a beat moves, and how far it would slide.</summary>
    (Node node, Vector3 by)? TargetOf(Beat b)
    {
        // A part is looked up only if the beat names no node. The out distance needs such a part,
        // for without one its direction is zero and the node stays put; a named node slides by the
        // vector "by" instead.
        var part = !b.Has("node") && PartOf(b) is { inDevice: true } seated ? seated : null;
        return (NodeOf(b) ?? part?.obj) is { } node ? (node, b.Has("out") ? b.F("out", 0) * (part?.outDir ?? default) : b.V3("by")) : null;
    }

    /// <summary>The device lifts, bobs, wobbles and turns, over a beam of light if it has one, and settles.</summary>
    public void Hover(Beat b)
    {
        var (device, radius, floor) = (level.device, DevR, WorldFx.BoundsOf(level.device).Min.Y);
        var (height, dur, wobble) = (b.F("height", 0.18f) * radius, b.F("dur", 2), b.F("wobble", 6));
        var (turns, beamWidth) = (Maths.RoundEven(b.F("turns", 1)), b.F("beamWidth", 0.9f) * radius);
        var (p0, q0) = (device.LocalPosition, device.LocalRotation);
        // The lift is reckoned in world units, so it is divided by the root's scale before it goes
        // into a local position; the lower bound keeps that division from zero.
        var (up, unit) = (level.root.DirectionToLocal(Vector3.Up), MathF.Max(level.root.WorldScale.Y, 1e-5f));
        // Only a JSON string counts as a beam colour. Anything else gives a clear colour, and then
        // no beam is built.
        var light = b.Json["beam"] is Newtonsoft.Json.Linq.JValue { Value: string } ? b.Col("beam") : Colour.Clear;
        var beam = light.A > 0 ? Beam() : null;
        // Far in the past, so the first step paints the beam.
        float paintedAt = float.MinValue;

        Timeline.Run(dur, t =>
        {
            // Up within 0.4 s and down in the last 0.45 s. It also scales the wobble, so the
            // device is level again when it lands.
            float lifted = Maths.Smooth(t / 0.4f) * Maths.Smooth((dur - t) / 0.45f);
            device.LocalPosition = p0 + up * lifted * height * (1 + 0.12f * MathF.Sin(5 * t)) / unit;
            device.LocalRotation = Maths.AngleAxis(Maths.Smooth(t / dur) * turns * 360, up)
                * Maths.AngleAxis(lifted * wobble * MathF.Sin(3.1f * t), Vector3.Right)
                * Maths.AngleAxis(lifted * wobble * MathF.Cos(2.3f * t), Vector3.Forward) * q0;
            if (beam == null)
                return;
            // Measured after the new pose is set, so the beam's top follows the device in the same
            // frame and reaches a little into it.
            float bottom = WorldFx.BoundsOf(device).Min.Y + 0.1f * radius;
            beam.Position = device.Position with { Y = bottom };
            beam.LocalScale = new Vector3(beamWidth, MathF.Max(bottom - floor, 0.01f), beamWidth);
            // The colours are rewritten at most 15 times a second, while position and length
            // follow at each step.
            if (t - paintedAt >= 1 / 15f)
                Ripple(beam.Get<MeshRenderer>()!.Mesh!, light.WithAlpha(light.A * lifted), paintedAt = t);
        }, () =>
        {
            (device.LocalPosition, device.LocalRotation) = (p0, q0);
            beam?.Active = false;
        });
    }

    /// <summary>A cone that hangs from its narrow end.</summary>
    Node Beam()
    {
        const int Rings = 4, Around = 24;
        // X is the share of the way round and Y the share of the way down: 0, 1/3, 2/3 and 1 for
        // the four rings.
        var places = Enumerable.Range(0, Rings * Around).Select(i => new Vector2((float)(i % Around) / Around, i / Around / 3f)).ToArray();
        var mesh = Finale.Made(new Mesh("finale beam"));
        // The radius grows from 0.35 at the top to 1 at the bottom, and the height is 1, so Hover
        // can use the scale directly as width and length.
        mesh.SetPositions([.. places.Select(at => new Vector3(float.CosPi(2 * at.X), 0, float.SinPi(2 * at.X)) * (0.35f + 0.65f * at.Y)
            + Vector3.Down * at.Y)]);
        mesh.SetUvs(0, places);
        mesh.SetColours(new Colour[places.Length]);
        mesh.SetIndices([.. Enumerable.Range(0, (Rings - 1) * Around).SelectMany(Cell)]);
        return Piece("finale beam", level.root, mesh, Finale.Made(new Material("Sprites/Default") { Queue = 3050 }));

        static int[] Cell(int i)
        {
            // The next vertex wraps within its own ring: 23 leads to 0, and 47 to 24.
            int next = i - i % Around + (i + 1) % Around;
            return [i, i + Around, next, next, i + Around, next + Around];
        }
    }

    static void Ripple(Mesh beam, Colour light, float t)
    {
        var colours = beam.EditColours(0, beam.VertexCount);
        for (int i = 0; i < colours.Length; i++)
        {
            float y = beam.Positions[i].Y;
            // Here y runs from 0 at the top to -1, so the light fades to 15% at the bottom. The
            // bands keep their phase where y falls by half a beam length each second, so they
            // travel downwards.
            colours[i] = light.WithAlpha((0.65f + 0.35f * MathF.Sin(-14 * y - 7 * t)) * (1 + 0.85f * y) * light.A);
        }
    }
}
