namespace Velmora.Bench;

/// <summary>
/// Cleaning answers to how the player scrubs: a brush to long, quick sweeps, a sponge to going to and fro. These few numbers set the
/// strength of every stamp, the sounds, the wake and the bend of the tool.
/// </summary>
public sealed class ToolFeel(Level level) : CleaningTopic(level)
{
    /// <summary>Stage units between two samples of a stroke's direction.</summary>
    public const float FEEL_STEP = 7;

    /// <summary>A turn of more radians than this is a reversal.</summary>
    public const float Reversal = 2.2f;

    /// <summary>After a pause this long a stroke begins afresh.</summary>
    public const float Pause = 0.2f;

    Vector2 feelAcc, feelLast, feelRef, feelDir;
    float feelAt = -99, feelOnDirtAt = -99;
    float spongeSquash, spongeWob, spongeWobV;
    int wobSign = 1;

    /// <summary>Grows with every reversal over dirt, 0 to 1.</summary>
    public float scrubBuild { get; private set; }

    /// <summary>Stage units a second, smoothed.</summary>
    public float sweepSpeed { get; private set; }

    /// <summary>Stage units since the last sharp turn.</summary>
    public float sweepLen { get; private set; }

    /// <summary>The stroke's speed, 0 to 1.</summary>
    public float SweepK => PaceOf(sweepSpeed);

    /// <summary>
    /// The same for what wipes only at speed. A mouse begins each stroke from rest, and a flick is over before the smoothed speed has risen.
    /// </summary>
    public float FlickK => Input.ByMouse ? MathF.Max(SweepK, PaceOf(CursorSpeed)) : SweepK;

    float CursorSpeed =>
        Vector2.Distance(world.ToStage(Input.MousePosition - Input.MouseDelta), world.ToStage(Input.MousePosition)) / MathF.Max(Clock.UnscaledDelta, 0.001f);

    public float FeelStrengthRaw => Cleaning.OldCleanFeel ? 1 : FeelOf(Tool, scrubBuild, Cleaning.Motors.airBuild, SweepK, sweepLen);

    public float FeelStrength => FeelStrengthRaw * EasyWipeAt(level.index);

    public string FeelNow =>
        $"tool {Tool} build {scrubBuild:0.00} speed {sweepSpeed:0} run {sweepLen:0} strength {FeelStrength:0.00} "
        + $"squash {spongeSquash:0.00} wob {spongeWob:0.00} bend {Cleaning.CleanRig?.tuftX ?? 0:0.00},{Cleaning.CleanRig?.tuftZ ?? 0:0.00} "
        + $"left {Cleaning.BenchDirt?.Amount() ?? 0:0.000}";

    static float PaceOf(float speed) => View.Smooth(speed, 90, 950);

    public static float EasyWipeAt(int index) => index == 0 ? 1.25f : 1;

    public static float FeelOf(string? cleanTool, float scrubBuild, float airBuild, float sweepK, float sweepLen) => cleanTool switch
    {
        "sponge" => 0.9f + 0.7f * scrubBuild,
        "wire" => 0.85f + scrubBuild,
        "vacuum" => 1.4f,
        "air" => 0.35f + 0.55f * airBuild,
        "spray" => 0.6f + 0.8f * airBuild,
        _ => 0.6f + 0.8f * sweepK + 0.15f * Maths.InverseLerp(40, 240, sweepLen),
    };

    /// <summary>In radians, between two unit directions; none after no direction.</summary>
    public static float Turn(Vector2 from, Vector2 to) => from == Vector2.Zero ? 0 : MathF.Acos(Maths.Clamp(Vector2.Dot(from, to), -1, 1));

    /// <summary>The tool is on dirt just now.</summary>
    public void NoteDirt() => feelOnDirtAt = Now;

    /// <summary>Another tool has come to hand.</summary>
    public void Calm() => scrubBuild = 0;

    public void FeelTip(float x, float y)
    {
        var tip = new Vector2(x, y);
        if (Now - feelAt > Pause)
            (feelRef, feelLast, feelDir, sweepLen) = (tip, tip, Vector2.Zero, 0);
        feelAcc += tip - feelLast;
        (feelLast, feelAt) = (tip, Now);
        float step = Vector2.Distance(tip, feelRef);
        if (step < FEEL_STEP)
            return;

        var way = (tip - feelRef) / step;
        float turn = Turn(feelDir, way);
        (feelDir, feelRef) = (way, tip);
        if (Tool is not ("sponge" or "wire" or "sand"))
        {
            sweepLen = (turn > 1.4f ? 0 : sweepLen) + step;
            return;
        }
        if (Tool == "sand" || Now - feelOnDirtAt < Pause)
            scrubBuild = MathF.Min(1, scrubBuild + 0.16f * turn);
        if (Tool != "sponge" || turn <= Reversal)
            return;
        wobSign = -wobSign;
        spongeWobV += (3.5f + 2.5f * scrubBuild) * wobSign;
    }

    public void TickFeel(float dt)
    {
        if (dt <= 0)
            return;
        float speed = level.Hands.scrubMode && Now - feelAt < 0.12f ? feelAcc.Length() / dt : 0;
        feelAcc = Vector2.Zero;
        sweepSpeed += (speed - sweepSpeed) * Closing(speed > sweepSpeed ? 14 : 8, dt);
        scrubBuild *= MathF.Exp(-1.55f * dt);
        if (!level.Hands.scrubMode)
            sweepLen = 0;

        // A long frame in one step would make the spring shake for ever.
        for (int steps = (int)MathF.Ceiling(dt / 0.035f), step = 0; step < steps; step++)
        {
            spongeWobV += (-196 * spongeWob - 8.96f * spongeWobV) * dt / steps;
            spongeWob = Maths.Clamp(spongeWob + spongeWobV * dt / steps, -0.6f, 0.6f);
        }
        bool pressed = level.Hands.toolHeld && Tool == "sponge" && Cleaning.Pose.brushActive > 0;
        spongeSquash += ((pressed ? 0.09f + 0.06f * scrubBuild : 0) - spongeSquash) * Closing(16, dt);
    }

    /// <summary>The sponge squashes and wobbles; bristles bend behind the stroke.</summary>
    /// <param name="lv">The tool's speed in its own frame, in radii a second.</param>
    public void CleanToolPose(ToolRig b, float dt, float lean, float restTilt, Vector3 lv)
    {
        b.innerX += (-0.12f - lean - restTilt - b.innerX) * Closing(14, dt);
        if (b.Kind == ToolKind.Sponge && !Cleaning.OldCleanFeel)
        {
            float bulge = 0.08f * MathF.Abs(spongeWob);
            b.inner.LocalRotation = ToolRig.Euler3(b.innerX + 0.22f * spongeWob, 0, 0.08f * spongeWob);
            b.inner.LocalScale = Vector3.One + spongeSquash * new Vector3(0.45f, -1, 0.45f) + bulge * new Vector3(1, -1, 0.5f);
            return;
        }
        b.inner.LocalRotation = ToolRig.Euler3(b.innerX, 0, 0);
        if (b.tuft == null)
            return;

        if (Cleaning.OldCleanFeel)
        {
            b.tuftX += (Maths.Clamp(-0.05f * lv.Z, -0.45f, 0.45f) - b.tuftX) * Closing(9, dt);
            b.tuftZ += (Maths.Clamp(0.05f * lv.X, -0.45f, 0.45f) - b.tuftZ) * Closing(9, dt);
        }
        else
        {
            float speed = Cleaning.Pose.brushActive > 0 ? lv.XZ.Length() : 0;
            var bend = lv.XZ.Normalised * 0.42f * (1 - MathF.Exp(-speed / 3.2f)) * View.Smooth(speed, 0.3f, 1.2f);
            ToolRig.Settle(ref b.tuftX, ref b.vTuftX, -bend.Y, 12, dt);
            ToolRig.Settle(ref b.tuftZ, ref b.vTuftZ, bend.X, 12, dt);
        }
        b.tuft.LocalRotation = ToolRig.Euler3(b.tuftX, 0, b.tuftZ);
    }
}
