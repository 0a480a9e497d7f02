/*
 * Runs the decoration around soldering: sparks, smoke, ghosts, joint swelling, glow, sound and
 * vibration. TickEffects ages it all once per tick; TouchJoint, Burst and PuffAt add to it, and
 * while layT is above 0 with the iron held, TickLaying keeps adding more. ResetEffects sizes the
 * joint arrays by pts, so it has to run after pts changes and before anything indexes them.
 */
using System.Runtime.InteropServices;

namespace Velmora.MiniGames.Solder;

// Sparks, smoke, sizzle and the swelling joints. No rule looks at them.
public sealed partial class SolderGame
{
    const int MostSparks = 160;
    const int MostPuffs = 70;

    static readonly Random Rng = new();

    readonly List<Ghost> ghosts = [];
    readonly List<Spark> sparks = new(MostSparks);
    readonly List<Puff> puffs = new(MostPuffs);
    float[] jointK = [];
    bool[] jointOn = [];
    float[] jointPop = [];

    /// <summary>Seconds for which solder still counts as being laid.</summary>
    float layT;
    /// <summary>
    /// Follows layT &gt; 0 smoothly between 0 and 1, so the glow doesn't jump when laying starts or
    /// stops.
    /// </summary>
    float laying;

    /// <summary>Where laid tin has melted again, which way its line runs there, and how bright it still is.</summary>
    Vector2 melt, meltWay;
    float meltT;
    float heat;
    float sfxT;
    float buzzT;
    float puffT;

    static float Rnd => Rng.NextSingle();

    void ResetEffects()
    {
        ghosts.Clear();
        sparks.Clear();
        puffs.Clear();
        jointK = new float[pts.Count];
        jointOn = new bool[pts.Count];
        jointPop = new float[pts.Count];
        layT = laying = heat = meltT = 0;
    }

    void TouchJoint(int j)
    {
        // The pop restarts at each touch, but sparks and smoke come only if the joint wasn't on
        // yet. TickEffects sets jointOn again from Visited, so a joint that is no longer visited
        // can burst anew.
        jointPop[j] = 1;
        if (jointOn[j])
            return;
        jointOn[j] = true;
        Burst(pts[j].x, pts[j].y, 10, 1);
        PuffAt(pts[j].x, pts[j].y - 6, 4, 7);
    }

    void Burst(float x, float y, int n, float power)
    {
        // The cap cuts a burst short rather than dropping old sparks: with 158 alive, a burst of
        // 10 adds 2.
        for (int i = 0; i < n && sparks.Count < MostSparks; i++)
        {
            (float sin, float cos) = MathF.SinCos(Rnd * MathF.Tau);
            float speed = (Rnd * 170 + 60) * power;
            float life = Rnd * 0.3f + 0.18f;
            // y grows downwards, so the extra -60 throws the sparks upwards on average before
            // gravity takes them.
            sparks.Add(new Spark { x = x, y = y, vx = cos * speed, vy = sin * speed - 60 * power, life = life, max = life });
        }
    }

    void PuffAt(float x, float y, int n, float size)
    {
        for (int i = 0; i < n && puffs.Count < MostPuffs; i++)
        {
            float life = 1.1f + 0.9f * Rnd;
            puffs.Add(new Puff
            {
                life = life,
                max = life,
                x = x + (Rnd - 0.5f) * 8,
                y = y,
                vx = (Rnd - 0.5f) * 18,
                vy = -26 - 24 * Rnd,
                r = (0.6f + 0.5f * Rnd) * size,
            });
        }
    }

    void TickEffects(float dt)
    {
        // A ghost at k = 1 is gone after about 0.45 s.
        foreach (var ghost in ghosts)
            ghost.k -= 2.2f * dt;
        ghosts.RemoveAll(static ghost => ghost.k <= 0);
        TickLaying(dt);
        TickParticles(dt);
        for (int i = 0; i < pts.Count; i++)
        {
            jointOn[i] = Visited(i);
            // Swells evenly, from 0 to 1 in 0.2 s, but eases back when the stroke is given up.
            jointK[i] = jointOn[i] ? MathF.Min(1, jointK[i] + 5 * dt) : Board.Ease(jointK[i], 0, dt, 10);
            jointPop[i] = Fall(jointPop[i], dt / 0.35f);
        }
        heat = Board.Ease(heat, held ? 1 : 0, dt, 4);
    }

    void TickLaying(float dt)
    {
        layT = Fall(layT, dt);
        meltT = Fall(meltT, 1.6f * dt);
        laying = Board.Ease(laying, layT > 0 ? 1 : 0, dt, 14);
        sfxT -= dt;
        buzzT -= dt;
        puffT -= dt;
        // The timers above also run while nothing is laid and may go below 0, so sound, buzz and
        // smoke start at once when laying resumes after a pause.
        if (layT <= 0 || !held)
            return;

        // A chance per tick, not per second: at 60 ticks a second it makes about 36 sparks.
        if (Rnd < 0.6f)
            Burst(ironX, ironY, 1, 0.7f);
        if (puffT <= 0)
        {
            puffT = 0.09f;
            PuffAt(ironX, ironY - 4, 1, 5);
        }
        if (sfxT <= 0)
        {
            // Fires on the first tick after 0.09 s has run out, so at 60 ticks a second it sounds
            // every sixth tick.
            sfxT = 0.09f;
            MiniAudio.Play("sizzle", 1, 0.94f + 0.12f * Rnd);
        }
        if (buzzT <= 0)
        {
            buzzT = 0.12f;
            MiniHaptics.Vibrate(4);
        }
    }

    void TickParticles(float dt)
    {
        // The span gives access to the list's own storage, so the changes stay. Nothing may add or
        // remove sparks inside this loop; the dead ones go after it.
        foreach (ref var spark in CollectionsMarshal.AsSpan(sparks))
        {
            spark.x += spark.vx * dt;
            spark.y += spark.vy * dt;
            spark.vx *= 1 - 1.5f * dt;
            spark.vy += 480 * dt;
            spark.life -= dt;
        }
        sparks.RemoveAll(static spark => spark.life <= 0);

        foreach (ref var puff in CollectionsMarshal.AsSpan(puffs))
        {
            // The radius shifts the phase of the sway, so puffs of different size don't swing
            // together.
            puff.x += (puff.vx + MathF.Sin(5 * puff.life + puff.r) * 14) * dt;
            puff.y += puff.vy * dt;
            puff.vy *= 1 - 0.5f * dt;
            puff.life -= dt;
            puff.r += 5 * dt;
        }
        puffs.RemoveAll(static puff => puff.life <= 0);
    }
}
