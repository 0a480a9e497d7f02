namespace Velmora.Bench;

/// <summary>One fall: an arc, a knock, a few ever lower hops, and a rocking that dies away. Parts fall softly, screws hard.</summary>
sealed class PartFall
{
    const float ShortestFlight = 0.12f, RockingSeconds = 0.45f;
    const int MostHops = 4, MostKnocks = 3;

    /// <summary>Seconds from the start until all is still.</summary>
    public readonly float Total;

    readonly Part p;
    readonly Xf from;
    readonly bool soft;
    readonly float g, rise, drop, tumble, rock;

    /// <summary>Seconds up to the top of the arc, from there down, and from the start to the landing.</summary>
    readonly float tUp, tDown, tf;

    /// <summary>The height of the part's lowest point at the start, and how far it lies under the pivot at the end.</summary>
    readonly float startFloor, restDepth;

    /// <summary>It tumbles and rocks about this, across its way.</summary>
    readonly Vector3 axis;
    readonly List<(float start, float speed)> hops = [];
    readonly string land;
    int impacts;

    public PartFall(Part part, Xf to, float radius, float apex, float tumble, float? bounce)
    {
        (p, from, this.tumble) = (part, Xf.Of(part.obj), tumble);
        soft = !part.screw && !Mat.OldFall;
        g = radius * (soft ? 9 : 14);
        rise = MathF.Max(apex, 0) * (soft ? 0.5f : 1);
        drop = MathF.Max(from.pos.Y + rise - to.pos.Y, 0);
        (tUp, tDown) = (MathF.Sqrt(2 * rise / g), MathF.Sqrt(2 * drop / g));
        tf = MathF.Max(tUp + tDown, ShortestFlight);
        (startFloor, restDepth) = (Mat.LowestPoint(part, from), to.pos.Y - Mat.LowestPoint(part, to));

        bool glass = Mat.GlassPart(part);
        float springiness = glass ? 0 : (bounce ?? (part.screw ? 0.38f : 0.24f)) * (soft ? 0.6f : 1);
        float speed = (soft ? 0.7f : 1) * g * tDown;
        float still = tf;
        for (float hop = springiness * speed; hop > 0.35f * radius && hops.Count < MostHops; hop *= springiness)
        {
            hops.Add((still, hop));
            still += 2 * hop / g;
        }
        Total = still + RockingSeconds;

        var way = (to.pos - from.pos).XZ;
        axis = way.LengthSquared() > 1e-6f ? new Vector3(way.Y, 0, -way.X) : Vector3.Right;
        rock = glass ? 0 : (speed > 0.4f * radius ? 0.22f : 0.1f) * (part.screw ? 0.5f : 1) * (soft ? 0.55f : 1);
        land = part.screw ? "SFX_Dropping_Screws" : part.spot?.y > part.spot?.baseY + 0.01f * radius ? "clack" : "thud";
    }

    /// <param name="inSight">Corrects a pose in the air, given how far across it is.</param>
    public void Show(float t, Xf to, Func<Xf, float, Xf> inSight)
    {
        Level.Snap(p, t <= tf ? inSight(InFlight(t, to), Across(t)) : Landed(t, to));
        while (impacts < Math.Clamp(hops.Count, 1, MostKnocks) && t >= (impacts == 0 ? tf : hops[impacts].start))
            Knock();
    }

    /// <summary>A part would be seen to jerk as it sets off, where a screw is too small for that.</summary>
    float Swell(float t) => soft ? Maths.Smooth(4 * t / tf) : 1;

    float Across(float t) => soft ? Swell(t) * (1 - (1 - t / tf) * (1 - t / tf)) : t / tf;

    Xf InFlight(float t, Xf to)
    {
        float flown = t / tf;
        float left = 1 - flown;
        var (swell, across) = (Swell(t), Across(t));
        var turn = Turned(-left * swell * tumble, Maths.Slerp(from.quat, to.quat, 1.15f * flown));
        var position = Vector3.Lerp(from.pos, to.pos, across) with { Y = from.pos.Y + HeightAt(t) };

        // A part that must climb onto another is carried up by the floor.
        float floor = to.pos.Y - restDepth;
        floor = float.Lerp(MathF.Min(startFloor, floor), floor, across);
        return Mat.KeptAbove(p, new Xf(position, turn, Maths.Lerp(from.scale, to.scale, 1.5f * flown)), floor);
    }

    float HeightAt(float t)
    {
        if (!soft || t <= tUp)
            return Thrown(g * tUp, t);
        float down = tDown > 1e-5f ? Maths.Clamp01((t - tUp) / tDown) : 1;
        return rise - (1.6f - 0.6f * down) * down * down * drop;
    }

    Xf Landed(float t, Xf to)
    {
        var (rockDamp, rockFreq) = soft ? (6, 18) : (7, 26);
        float tilt = -MathF.Exp(-(t - tf) * rockDamp) * rock * MathF.Sin((t - tf) * rockFreq);
        var pose = to with { quat = Turned(tilt, to.quat) };
        foreach (var (start, speed) in hops)
            pose.pos.Y += MathF.Max(0, Thrown(speed, t - start));
        return Mat.KeptAbove(p, pose, to.pos.Y - restDepth);
    }

    float Thrown(float speed, float seconds) => speed * seconds - g * seconds * seconds / 2;

    Quaternion Turned(float radians, Quaternion turn) => Maths.AngleAxis(radians * Maths.RadToDeg, axis) * turn;

    void Knock()
    {
        GameAudio.Play(land, impacts == 0 ? 1 : 0.45f / impacts, p.screw ? 0.76f + 0.06f * Chance.Value : 1);
        if (impacts++ == 0)
            HapticUtility.Play(HapticCode.H1);
    }
}
