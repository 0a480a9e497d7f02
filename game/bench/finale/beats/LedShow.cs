/*
 * Animates a row of lamps from one beat's settings, driven by a Tick on each frame until it
 * returns false. Tick turns the show's age into a brightness level and a phase, and LightOf turns
 * lamp index and phase into a colour for that mode.
 */
namespace Velmora.Bench;

/// <summary>A pattern of light that runs over a row of lamps: "chase", "pulse", "sequence" or "rainbow".</summary>
public sealed class LedShow(List<List<MeshRenderer>> lamps, Beat b, float t0)
{
    const float Every = 1 / 15f, FadeSeconds = 0.6f;

    /// <summary>More than so many go dark when the show is over.</summary>
    const int MostThatStayOn = 12;

    readonly List<Colour> colors = b.Palette().ConvertAll(colour => colour.Linear);
    readonly string mode = b.Text("mode") ?? "chase";
    readonly float speed = b.F("speed", 8), strength = b.F("strength", 2.5f), dur = b.F("dur", 1.6f), after = b.F("after", 0.35f);
    /// <summary>
    /// Starts above Every, so the first Tick paints at once.
    /// </summary>
    float acc = 1;

    /// <returns>Whether it goes on.</returns>
    public bool Tick(float now, float dt)
    {
        float age = now - t0;
        // With 12 lamps or fewer and a positive after, the show does not end by itself and the
        // lamps run on.
        if (age > dur + FadeSeconds && (after <= 0 || lamps.Count > MostThatStayOn))
        {
            lamps.ForEach(static lamp => Finale.Emit(lamp, null));
            return false;
        }
        acc += dt;
        if (acc < Every)
            return true;
        acc = 0;
        float level = age < dur ? MathF.Min(age / 0.15f, 1) : Maths.Lerp(1, after, (age - dur) / FadeSeconds);
        // The phase slows to 35% after dur without a jump: at speed 8 and dur 1.6 it is 12.8 when
        // dur ends and 15.6 a second later.
        float phase = speed * (age < dur ? age : dur + 0.35f * (age - dur));
        for (int i = 0; i < lamps.Count; i++)
            Finale.Emit(lamps[i], LightOf(i, phase) * level * strength);
        return true;
    }

    Vector3 LightOf(int i, float phase)
    {
        int step = (int)MathF.Floor(phase);
        return mode switch
        {
            "rainbow" => Colour.FromHsv(Maths.Repeat((float)i / lamps.Count - phase * 0.06f, 1), 1, 1).Linear.Rgb,
            "pulse" => colors[0].Rgb * (0.35f + 0.65f * MathF.Pow(0.5f + 0.5f * float.SinPi(phase), 2)),
            "sequence" => colors[i % colors.Count].Rgb * (i == PixelScreen.Mod(step, lamps.Count) ? 1 : 0.15f),
            _ => colors[PixelScreen.Mod(step + i, colors.Count)].Rgb
                * (Maths.Repeat(phase - i, lamps.Count) switch { < 1 => 1, < 3 => 0.45f, _ => 0.2f }),
        };
    }
}
