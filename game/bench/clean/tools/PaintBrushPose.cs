namespace Velmora.Bench;

/// <summary>The paint brush leans on springs, and its hair trails behind the stroke and spreads.</summary>
public static class PaintBrushPose
{
    /// <summary>Radii a second.</summary>
    const float FastestStroke = 40;

    static PaintBrushPose() => App.Stopped += () => OldPaintBrush = false;

    /// <summary>The brush follows its speed at once, without springs.</summary>
    public static bool OldPaintBrush { get; set; }

    /// <summary>How the brush stands, for probes; all zero without one.</summary>
    public static (float tuftX, float tuftZ, float innerX, float innerZ, float speed, Vector3 tip, bool visible) PaintBrushNow(
        ToolRig? b) => b == null ? default : (b.tuftX, b.tuftZ, b.innerX, b.innerZ, b.strokeV.Length(), (b.tuft ?? b.outer).Position, b.visible);

    /// <param name="on">It is at the work.</param>
    /// <param name="moved">Its way in this frame, in radii, in the device files' space.</param>
    /// <param name="lv">Its smoothed speed in its own frame.</param>
    public static void Step(ToolRig b, float dt, bool on, Vector3 moved, Vector3 lv)
    {
        if (dt <= 0)
            return;
        if (OldPaintBrush)
            Trail(b, 1 - MathF.Exp(-10 * dt), on, on ? lv : Vector3.Zero);
        else
            Spring(b, dt, on, on ? moved.XZ / dt : Vector2.Zero);
        b.inner.LocalRotation = ToolRig.Euler3(b.innerX, 0, b.innerZ);
        b.tuft?.LocalRotation = ToolRig.Euler3(b.tuftX, 0, b.tuftZ);
        b.tuft?.LocalScale = new Vector3(b.tuftS, 2 - b.tuftS, b.tuftS);
    }

    static void Spring(ToolRig b, float dt, bool on, Vector2 stroke)
    {
        if (stroke.Length() > FastestStroke)
            stroke = stroke.Normalised * FastestStroke;
        ToolRig.Settle(ref b.strokeV.X, ref b.strokeA.X, stroke.X, 10, dt);
        ToolRig.Settle(ref b.strokeV.Y, ref b.strokeA.Y, stroke.Y, 10, dt);
        float speed = b.strokeV.Length();
        float bend = (1 - MathF.Exp(-speed / 2.2f)) * View.Smooth(speed, 0.15f, 0.8f);
        var lean = b.strokeV.Normalised * bend;

        ToolRig.Settle(ref b.innerX, ref b.vInnerX, on ? 0.22f * lean.Y - 0.7f : 0, 10, dt);
        ToolRig.Settle(ref b.innerZ, ref b.vInnerZ, on ? 0.25f - 0.22f * lean.X : -0.5f, 10, dt);
        ToolRig.Settle(ref b.tuftX, ref b.vTuftX, on ? 0.45f * lean.Y : 0, 11, dt);
        ToolRig.Settle(ref b.tuftZ, ref b.vTuftZ, on ? -0.45f * lean.X : 0, 11, dt);
        b.tuftS = Maths.Lerp(b.tuftS, on ? 1.06f + 0.06f * bend : 1, 1 - MathF.Exp(-10 * dt));
    }

    static void Trail(ToolRig b, float share, bool on, Vector3 lv)
    {
        b.innerX = Maths.Lerp(b.innerX, on ? Maths.Clamp(0.15f * lv.Z, -0.4f, 0.4f) - 0.7f : 0, share);
        b.innerZ = Maths.Lerp(b.innerZ, on ? Maths.Clamp(-0.15f * lv.X, -0.45f, 0.45f) + 0.25f : -0.5f, share);
        b.tuftX = Maths.Lerp(b.tuftX, Maths.Clamp(0.3f * lv.Z, -0.7f, 0.7f), share);
        b.tuftZ = Maths.Lerp(b.tuftZ, Maths.Clamp(-0.3f * lv.X, -0.7f, 0.7f), share);
        b.tuftS = Maths.Lerp(b.tuftS, on ? 1.06f + MathF.Min(0.012f * lv.Length(), 0.1f) : 1, share);
    }
}
