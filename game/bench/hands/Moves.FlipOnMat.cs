namespace Velmora.Bench;

// A part that lies on the mat hops onto its other side.
public sealed partial class Moves
{
    public float MatFlipAt { get; set; } = -99;

    /// <summary>The part hops onto its other side, and keeps that side from now on. One that lies under another only stirs.</summary>
    public async TweenTask FlipOnMat(Part part)
    {
        if (part is not { spot: { } spot, busy: false, inDevice: false, screw: false })
            return;
        using var lease = part.Take();
        MatFlipAt = level.time;
        GameAudio.Play("lift");
        HapticUtility.Play(HapticCode.H1);
        level.Lock.LockInput(this, 0.2f);

        if (level.parts.Exists(other => other is { inDevice: false, spot: { } above } && LiesOn(above, spot)))
        {
            await Bob(part, 0.25f, 0.04f);
            lease.Return();
            level.Mat.Settle();
            return;
        }

        await HopOver(part, spot);
        if (!level.alive)
            return;
        Level.Snap(part, level.Mat.DeskXf(part));
        Knock(spot.y > 0.01f * world.radius ? "clack" : "thud", 1);
        await Bob(part, 0.18f, 0.02f);
        lease.Return();
        // What it lay on may have been taken meanwhile.
        level.Mat.Settle();
        level.Memory.NoteChange();
    }

    bool LiesOn(Spot upper, Spot lower) =>
        MathF.Abs(upper.baseY - lower.baseY) <= 1e-4f && upper.y > lower.y + 1e-4f && Mat.OverlapDepth(upper, lower) > 0;

    /// <param name="height">As a share of the stage's radius.</param>
    public TweenTask Bob(Part part, float seconds, float height)
    {
        var rest = part.obj.Position;
        var rise = Vector3.Up * height * world.radius;
        return tw.Run(seconds, k => part.obj.Position = k < 1 ? rest + rise * MathF.Sin(MathF.PI * k) : rest, Ease.Linear);
    }

    /// <summary>Half a turn about the part's long side.</summary>
    TweenTask HopOver(Part part, Spot spot)
    {
        var (lying, box) = level.Mat.RestPoses.Lay(part);
        var axis = box.Size.X >= box.Size.Z ? Vector3.Right : Vector3.Forward;
        var flipped = Maths.AngleAxis(180, axis) * lying;
        part.rest.lay = (flipped, level.Mat.RestPoses.LayBox(part, flipped));
        (part.rest.layPre, part.rest.verts) = (null, null);

        var from = Xf.Of(part.obj);
        float height = level.Mat.DeskScale(part) * box.Size.Y;
        var middle = new Vector3(spot.x, spot.baseY + spot.y + height / 2, spot.z);
        float hop = MathF.Max(1.4f * height, 0.22f * world.radius);
        var worldAxis = View.Radians(spot.yaw, Vector3.Up) * axis;
        return tw.Run(0.5f, k =>
        {
            var turn = Maths.AngleAxis(180 * (k < 0.5f ? 2 * k * k : 1 - 2 * (1 - k) * (1 - k)), worldAxis);
            var pose = new Xf(middle + turn * (from.pos - middle) + Vector3.Up * 4 * hop * k * (1 - k), turn * from.quat, from.scale);
            // A wide, flat part would swing its edge through the mat.
            Level.Snap(part, Mat.KeptAbove(part, pose, spot.baseY + spot.y));
        }, Ease.Linear);
    }
}
