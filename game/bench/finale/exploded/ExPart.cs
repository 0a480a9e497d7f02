namespace Velmora.Bench;

/// <summary>One part of an exploded view: what the planner knows and decides of it, and where its flight has taken it.</summary>
public sealed class ExPart(Part p, LevelPlan.FinalePart? cfg)
{
    public readonly Part p = p;

    /// <summary>What the job's plan says of it.</summary>
    public readonly LevelPlan.FinalePart cfg = cfg ?? new();

    /// <summary>In the world, at rest.</summary>
    public readonly Bounds bounds = WorldFx.BoundsOf(p.obj);

    /// <summary>What it collides with, in the inner node's frame.</summary>
    public readonly List<Hull> boxes = [];

    readonly Vector3 restPos = p.obj.LocalPosition;
    readonly Quaternion restRot = p.obj.LocalRotation;

    /// <summary>Its depth in the order of removal; 0 comes off first.</summary>
    public int lay;

    /// <summary>As the camera sees the tilted device, from its pivot: its middle, half its size and its way out.</summary>
    public Vector3 homeC, half, dirC;

    /// <summary>It travels so many steps; a step could be <see cref="own"/> long, and is <see cref="eff"/>.</summary>
    public float steps, own, eff;

    /// <summary>Its whole travel in the inner node's frame, before <see cref="scale"/>.</summary>
    public Vector3 slot0;
    public float delay, scale = 1;

    /// <summary>Only the last part and its screws click.</summary>
    public float clickAt = -1, clickLen;

    public Vector3 hingeAxis, hingePivot;
    public float hingeDeg;
    public Bounds swept;

    /// <summary>From its node to the point that it turns about, the axis of its wobble, and the wobble's phase.</summary>
    public Vector3 pivotRel, axis;
    public float phase;

    public bool left, home;
    public Vector3 offPrev;
    public Quaternion rotPrev = Quaternion.Identity;

    public bool screw => p.screw;
    public Vector3 slot => slot0 * scale;
    public float Size => bounds.Size.Length();
    public float Travel => steps * eff * scale;
    public bool Swings => hingeDeg != 0;

    /// <summary>The plan has the last word on it: no fix may move it.</summary>
    public bool Pinned => cfg.home || !string.IsNullOrEmpty(cfg.dir) || Swings;

    /// <summary>Applies only the change since the last frame, so that whatever else moves the part meanwhile survives.</summary>
    public void Displace(Vector3 offset, Quaternion turn)
    {
        if (!p.obj.Alive)
            return;
        p.obj.LocalPosition += offset - offPrev;
        p.obj.LocalRotation = (turn * rotPrev.Inverted * p.obj.LocalRotation).Normalised;
        (offPrev, rotPrev) = (offset, turn);
    }

    /// <summary>Exactly where it was, without what the rounding of all those small changes has left.</summary>
    public void PartHome()
    {
        Displace(Vector3.Zero, Quaternion.Identity);
        home = true;
        if (Vector3.Distance(p.obj.LocalPosition, restPos) < 0.001f && Maths.Angle(p.obj.LocalRotation, restRot) < 0.2f)
            (p.obj.LocalPosition, p.obj.LocalRotation) = (restPos, restRot);
    }

    /// <summary>A box by its middle, the half size that collides, and the half size that it was given.</summary>
    public readonly record struct Hull(Vector3 C, Vector3 H, Vector3 Raw);
}
