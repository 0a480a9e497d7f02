/*
 * Advances the live sprites by one frame. Tick ages each one, lets Fly move it and handle
 * glancing, landing and foam wobble, and then has Behave pick the single routine that sets its
 * look and its velocity for the next frame. Dead sprites return to the pool, and the specks of
 * popped foam wait in born until the walk through the list is over. Damping uses powers or
 * exponentials of dt, so that it hardly depends on the frame rate.
 */
namespace Velmora.Look;

// How each kind of sprite moves, grows and fades.
public static partial class WorldFx
{
    /// <summary>A bit that falls no faster than this stays where it lands.</summary>
    const float SlowestBounce = 0.4f;

    public static void Tick(float dt)
    {
        if (sparks.Count == 0)
            return;
        var view = ViewRotation;
        Vector3 right = view * Vector3.Right, up = view * Vector3.Up;
        int kept = 0;
        for (int i = 0; i < sparks.Count; i++)
        {
            var spark = sparks[i];
            spark.life -= dt;
            if (spark.life > 0)
            {
                Fly(spark, dt, right);
                Behave(spark, dt, right, up);
                // Closes the gaps in place. kept never passes i, so no sprite is overwritten
                // before its turn.
                sparks[kept++] = spark;
                continue;
            }
            if (spark.rich)
            {
                // Runs before the bubble goes back to the pool, while its width and place are
                // still its own.
                PopSpecks(spark, right, up);
                // Gives back the room that Rich took; without this the limit would in time refuse
                // all foam.
                richCount--;
            }
            pool.Push(spark);
        }
        sparks.RemoveRange(kept, sparks.Count - kept);
        // Has to follow RemoveRange, which would otherwise cut off the new specks along with the
        // dead tail.
        AddBorn();
        peak = Math.Max(peak, Count);
        RegisterLiveTextures();
    }

    static void AddBorn()
    {
        sparks.AddRange(born);
        born.Clear();
    }

    static void Fly(Spark s, float dt, Vector3 right)
    {
        s.pos += s.v * dt;
        // hitT is a remaining life, so the hit falls due when life sinks to it; the -1 below makes
        // it happen once.
        if (s.hitT > 0 && s.life <= s.hitT)
        {
            s.hitT = -1;
            // Keeps 30 percent of the motion along the surface and pushes off with 8 percent of
            // the full speed: a head-on 2 leaves at 0.16.
            s.v = Maths.ProjectOnPlane(s.v, s.hitN) * 0.3f + s.hitN * (s.v.Length() * 0.08f);
            s.spin *= 0.5f;
        }
        if (s.floor is { } floor)
            Land(s, floor, dt);
        if (s.rich)
        {
            s.v.Y += s.rise * dt;
            // This is the rate of change of a sine of height wobAmp, which is why 5.5 stands
            // twice.
            s.pos += right * (s.wobAmp * MathF.Cos(s.Age * 5.5f + s.wobPh) * 5.5f * dt);
        }
    }

    static void Land(Spark s, float floor, float dt)
    {
        s.rotation += s.spin * dt;
        if (s.pos.Y >= floor)
            return;
        s.pos.Y = floor;
        // A fall at 2 goes back up at 0.56, while one at 0.4 or less ends at rest. Gravity is
        // cleared with the velocity, or TickPuff would pull the bit down again.
        if (s.v.Y < -SlowestBounce)
        {
            s.v *= new Vector3(0.45f, -0.28f, 0.45f);
            s.spin *= 0.4f;
        }
        else
            (s.v, s.spin, s.gravity) = (Vector3.Zero, 0, 0);
    }

    /// <summary>
    /// The first match wins. Suction leads so that it overrules what else the sprite is; rich comes
    /// before plain bubbles because both set bubble; opacity comes before grow, so a growing puff
    /// isn't taken for smoke.
    /// </summary>
    static void Behave(Spark s, float dt, Vector3 right, Vector3 up)
    {
        if (s.suck)
            TickSuction(s, dt, right, up);
        else if (s.note)
            TickNote(s, dt, right);
        else if (s.halo)
            TickHalo(s, dt);
        else if (s.ring is { } ring)
            TickRing(s, ring);
        else if (s.hasRay)
            TickRay(s);
        else if (s.bubble is { } foam && s.rich)
            TickRichBubble(s, foam, dt);
        else if (s.bubble is { } bubble)
            TickBubble(s, bubble, dt);
        else if (s.opacity is { } opacity)
            TickPuff(s, opacity, dt);
        else if (s.grow is { } grow and not 0)
            TickSmoke(s, grow, dt);
        else
            TickTwinkle(s, dt);
    }

    static void TickSuction(Spark s, float dt, Vector3 right, Vector3 up)
    {
        // A streak follows the moving mouth and keeps its last target when there is none; other
        // bits keep the target they have.
        if (s.streak)
            s.target = Mouth ?? s.target;
        var toMouth = s.target - s.pos;
        float distance = toMouth.Length();
        // A fast bit covers many times the mouth's width in a frame, so it is its path that has to meet the mouth.
        if (distance < s.suckEnd || PassedMouth(s, toMouth, dt))
        {
            (s.life, s.pos) = (0, distance < s.suckEnd ? s.pos : s.target);
            // Only streaks count. The sprite, its life now 0, stays in the list for this frame and
            // is dropped by the next Tick.
            Gulps += s.streak ? 1 : 0;
            return;
        }

        var dir = toMouth.Normalised;
        var side = Vector3.Cross(dir, Vector3.Up);
        // For a path straight up or down the cross product vanishes, so a fixed axis is used.
        side = side.LengthSquared() < 1e-6f ? Vector3.Right : side.Normalised;
        // After 0.5 seconds a streak is drawn at 4.8 times suckSpeed, and any other bit at 1.9
        // times.
        float pull = s.streak ? 0.8f + 8 * s.Age : 0.3f + 3.2f * s.Age;
        var wanted = dir * (s.suckSpeed * pull) + side * (s.swirl * MathF.Min(distance, s.suckR) * 4);
        s.v = Maths.Lerp(s.v, wanted, 1 - MathF.Exp(-9 * dt));
        s.scale = s.scale0 * (0.2f + 0.8f * Maths.Clamp01(distance / s.suckR));
        if (!s.streak || Camera is null)
            return;

        var across = new Vector2(Vector3.Dot(s.v, right), Vector3.Dot(s.v, up));
        float stretch = MathF.Min(across.Length() / MathF.Max(6 * s.suckR, 1e-4f), 0.7f);
        if (stretch <= 0.15f)
            return;
        s.rotation = MathF.Atan2(across.Y, across.X);
        // A stretch of 0.5 makes it 1.4 times as long and 0.925 times as thick. The scale was set
        // afresh above, so this doesn't build up.
        s.scale *= new Vector2(1 + 0.8f * stretch, 1 - 0.15f * stretch);
    }

    static bool PassedMouth(Spark s, Vector3 toMouth, float dt)
    {
        var step = s.v * dt;
        // Fly has already moved the sprite; adding the step back gives the way to the mouth from
        // where the frame began.
        var before = toMouth + step;
        // The share of the step at which the path is nearest the mouth: 1 away with a step of 3
        // straight at it gives a third. A zero step gives NaN, which fails the range test.
        float along = Vector3.Dot(before, step) / step.LengthSquared();
        return along is >= 0 and <= 1 && (before - step * along).Length() < MathF.Max(s.suckEnd, step.Length());
    }

    static void TickNote(Spark s, float dt, Vector3 right)
    {
        float t = s.Progress;
        s.v *= MathF.Exp(-0.35f * dt);
        s.pos += right * Sway(s, dt);
        s.rotation = s.rot0 + MathF.Sin(s.Age * 2.2f + s.swayPh) * s.rock;
        // The fade starts at 60 percent of life and is squared below, so at 80 percent a quarter
        // of the peak is left.
        float popped = Maths.Clamp01(s.Age / 0.28f), fade = 1 - Beyond(t, 0.6f);
        s.scale = new Vector2((1 + 0.15f * t) * Ease.OutBack(popped) * s.haloSize);
        s.opacityNow = fade * fade * Maths.Clamp01(2.5f * popped) * s.peak;
    }

    static void TickHalo(Spark s, float dt)
    {
        float t = s.Progress, risen = Maths.Clamp01(t / MathF.Max(s.haloRise, 0.001f));
        // The lower bounds of 0.001 prevent a division by zero when haloRise is 0 or 1.
        float fade = t <= s.haloRise ? 1 : 1 - (t - s.haloRise) / MathF.Max(1 - s.haloRise, 0.001f);
        s.opacityNow = risen * s.peak * MathF.Pow(MathF.Max(fade, 0), 1.3f);
        s.scale = new Vector2((0.7f + 0.3f * risen) * s.haloSize + s.Age * s.haloGrow);
        // Wisp sets a stretch of at least 1; a plain halo is finished here.
        if (s.stretch <= 0)
            return;
        s.v *= MathF.Exp(-1.6f * dt);
        s.pos += s.swirlAxis * Sway(s, dt);
        s.scale *= new Vector2((1 + 0.6f * t) * s.stretch, 0.6f + 0.9f * t);
    }

    static void TickRing(Spark s, float size)
    {
        // Grows from 0.25 to 2 times the size, most of it early: at half its life it has reached
        // about 1.78.
        s.scale = new Vector2(size * (0.25f + 1.75f * (1 - MathF.Pow(s.Left, 3))));
        s.opacityNow = 0.85f * s.Left * s.Left;
    }

    static void TickRay(Spark s)
    {
        // The place is worked out anew from the starting point, so velocity has no lasting effect
        // on a ray.
        s.pos = s.rayFrom + s.rayDir * float.Lerp(s.r0, s.r1, 1 - MathF.Pow(s.Left, 2.5f));
        s.scale = new Vector2(s.len * (1 - 0.7f * s.Progress), s.w * (1 - 0.5f * s.Progress));
        s.opacityNow = MathF.Min(1, 1.6f * s.Left);
    }

    static void TickRichBubble(Spark s, float size, float dt)
    {
        // The last tenth is the burst, and BurstBubbles relies on that share.
        float t = s.Progress, bursting = Beyond(t, 0.9f);
        float grown = Ease.OutCubic(MathF.Min(t / 0.18f, 1)), squash = 0.045f * MathF.Sin(30 * t + s.wobPh);
        s.v *= MathF.Exp(-(s.drag ?? 2.2f) * dt);
        s.scale = new Vector2(1 + squash, 1 - squash) * (size * grown * (1 + 0.35f * bursting));
        s.opacityNow = 0.95f * (1 - bursting * bursting);
    }

    static void TickBubble(Spark s, float size, float dt)
    {
        float t = s.Progress, bursting = Beyond(t, 0.86f);
        s.v *= MathF.Exp(-2.5f * dt);
        s.scale = new Vector2(size * MathF.Min(t / 0.15f, 1) * (1 + 0.06f * MathF.Sin(40 * t)) * (1 + 0.5f * bursting));
        s.opacityNow = 0.9f * (1 - bursting);
    }

    static void TickPuff(Spark s, float opacity, float dt)
    {
        // Bits that shrink out keep their speed longer than soft puffs do.
        s.v *= MathF.Exp(-(s.shrinkOut ? 1.1f : 3) * dt);
        s.v.Y -= (s.gravity ?? 0) * dt;
        s.scale += new Vector2((s.grow ?? 0) * dt);
        s.opacityNow = opacity * MathF.Min(1, 2.5f * s.Left);
        if (!s.shrinkOut || s.Left >= 0.35f)
            return;
        // Runs from 1 to 0 over the last 35 percent of life. Halfway, the scale is about 0.59 of
        // scale0 and the opacity 0.8 of its full value, in place of those set above.
        float left = s.Left / 0.35f;
        s.scale = s.scale0 * (0.45f + 0.55f * left * left);
        s.opacityNow = opacity * MathF.Min(1, 1.6f * left);
    }

    static void TickSmoke(Spark s, float grow, float dt)
    {
        // Keeps 93 percent of the speed for each sixtieth of a second.
        s.v *= MathF.Pow(0.93f, 60 * dt);
        s.scale += new Vector2(grow * dt);
        s.opacityNow = 0.7f * s.Left;
    }

    static void TickTwinkle(Spark s, float dt)
    {
        // Swells over the first 18 percent, then sinks to a quarter and not to nothing; the
        // opacity below does the vanishing.
        float t = s.Progress, envelope = t < 0.18f ? t / 0.18f : 1 - 0.75f * Beyond(t, 0.18f);
        s.v *= MathF.Pow(s.drag ?? 0.9f, 60 * dt);
        s.v.Y -= (s.gravity ?? 0) * dt;
        s.scale = new Vector2((s.size ?? 1) * envelope * (1 + 0.12f * MathF.Sin(30 * t)));
        s.opacityNow = MathF.Min(1, 2.5f * s.Left);
        s.rotation += 0.6f * dt;
    }

    static void PopSpecks(Spark b, Vector3 right, Vector3 up)
    {
        float radius = 0.5f * (b.bubble ?? 0);
        // A bubble with no width, or next to none, leaves no specks.
        int count = b.bubble > 1e-4f && R < 0.85f ? 3 + (int)(2 * R) : 0;
        for (int i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(AnyAngle);
            var rim = (right * cos + up * sin) * radius;
            float life = 0.18f + 0.12f * R;
            var speck = Fresh(sparkTex, Colour.White, b.pos + 0.8f * rim, opacity: 0.9f);
            (speck.rotation, speck.v, speck.size) = (R, rim * (2.5f + 2 * R), radius * (0.35f + 0.2f * R));
            (speck.scale, speck.life, speck.max, speck.drag) = (Unseen, life, life, 0.8f);
            // Goes to born and not through Add, since Tick is still walking the list; that is why
            // life and max are set by hand.
            born.Add(speck);
        }
    }

    /// <summary>This frame's step of a swing from side to side.</summary>
    static float Sway(Spark s, float dt) => s.swayAmp * MathF.Cos(s.swayPh + s.Age * s.swayHz * MathF.Tau) * s.swayHz * MathF.Tau * dt;

    /// <summary>0 until the progress reaches <paramref name="from"/>, then rising to 1 at its end.</summary>
    static float Beyond(float progress, float from) => Maths.InverseLerp(from, 1, progress);
}
