/*
 * Plays one scripted game of pinball. Play collects the bumpers' glowing materials, launches, and
 * then moves the ball leg by leg along the points that Run yields, invoking each leg's action on
 * arrival. Those actions sound, score and flash through Ding, or swing a flipper through Flick.
 * Flash and Dim share a table of resting colours, so that overlapping flashes still end at the
 * right light. The material lists must be filled before the first Ding, which indexes them.
 */
namespace Velmora.Bench;

using Velmora.MiniGames;

/// <summary>One ball, on a fixed way round the table: off the bumpers, twice off the flippers, and down the drain for a bonus.</summary>
public sealed class PinballShow(Level level) : DeviceShow(level)
{
    const float BallRadius = 0.45f, Lane = 3.6375f;

    static readonly (float low, float high)[] Chimes = [(1318, 1975), (1568, 2349), (1760, 2637)];

    /// <summary>The materials that are flashed just now, with their own light and the number of flashes that hold them.</summary>
    readonly Dictionary<Material, (Colour rest, int flashes)> flashed = [];
    List<Material>[] caps = [];
    ShowScreen? display;

    public int Score { get; private set; }

    /// <summary>The playfield's height.</summary>
    static float Pf(float z) => 2.3f + (7.5f - MathF.Max(z, -5.7f)) * 1.5f / 11;

    protected override async TweenTask Play()
    {
        // List i belongs to chime i, so Ding can use one index for both. Only materials with an
        // emission colour are kept, because Flash reads and sets it.
        caps = [.. Chimes.Select((_, i) =>
            Level.MaterialsUnder(ShowFind($"bump{i}")).Where(material => material.Has(LookIds.EmissionColor)).Distinct().ToList())];
        await Wait(0.3f);
        display = ShowScreenOf("display");
        AddScore(0);
        await Launch();
        // Without a ball the show ends here, with no run and no bonus.
        if (ShowFind("ball") is not { } ball)
            return;

        var from = new Vector2(Lane, 5.7f);
        foreach (var (x, z, seconds, arrive) in Run())
        {
            await ShowLoop(seconds, (_, k, _) =>
            {
                ball.Position = ToBall(Vector2.Lerp(from, new Vector2(x, z), k));
                // Each callback turns the ball a further 0.4 radians; normalising keeps rounding
                // errors from building up in the product.
                ball.LocalRotation = (ball.LocalRotation * Maths.AngleAxis(0.4f * Maths.RadToDeg, Vector3.Right)).Normalised;
            });
            from = new Vector2(x, z);
            arrive?.Invoke();
        }

        // The run holds six dings, counting both of DingTwice, so a first game ends at 6000 + 5000
        // = 11000.
        AddScore(5000);
        Synth20.Tune(0.1f, "square", 0.03f, 1, 0, (72, 1), (76, 1), (79, 1), (84, 1), (79, 1), (84, 3));
        // Flashes start at 0, 0.22, 0.44 and 0.66 seconds and last 0.11, which leaves equal gaps
        // between them.
        for (int flash = 0; flash < 4; flash++)
            _ = Wait(0.22f * flash).Then(() => Flash(caps.SelectMany(cap => cap), 0.11f));
        ShowSparkle(ball, 0xFFF1A8, 12, 0.5f);
    }

    async TweenTask Launch()
    {
        var plunger = ShowFind("plunger");
        var rest = plunger?.LocalPosition ?? default;
        Synth20.Tone(220, 0.5f, "sawtooth", 0.015f, to: 330, cutoff: 700);
        if (plunger != null)
            await ShowLoop(0.5f, (_, k, _) => plunger.LocalPosition = rest + new Vector3(0, 0, 1.1f * k));
        Synth20.Noise(0.08f, 600, 1, 0.18f);
        Synth20.Tone(140, 0.12f, "square", 0.03f, to: 90);
        // The plunger springs back after Launch has returned, while the ball is already on its
        // way.
        _ = Wait(0.06f).Then(() => plunger?.LocalPosition = rest);
    }

    /// <summary>Where the ball goes next, in how many seconds, and what happens there.</summary>
    IEnumerable<(float x, float z, float seconds, Action? arrive)> Run()
    {
        yield return (Lane, -1.55f, 0.35f, null);
        // Eight short legs approximate an arc of radius 3.6 from 17.5 to 140 degrees, taking 0.5
        // seconds in all.
        for (int step = 1; step <= 8; step++)
        {
            var (sin, cos) = float.SinCosPi(step * 17.5f / 180);
            yield return (-0.6375f + 3.6f * cos, -1.55f - 3.6f * sin, 0.0625f, null);
        }
        yield return (-3.25f, -2.2f, 0.15f, () => Ding(0));
        yield return (0, -1.8f, 0.25f, () => Ding(1));
        yield return (0.55f, 0.1f, 0.2f, () => Ding(2));
        yield return (-1.8f, 5.55f, 0.5f, () => Flick("flipL", -1));
        yield return (0.2f, 0, 0.3f, () => Ding(2));
        yield return (2.2f, 1.5f, 0.3f, () => Synth20.Noise(0.04f, 1500, 2, 0.08f));
        yield return (0.7f, 5.6f, 0.4f, () => Flick("flipR", 1));
        yield return (-2, -1.2f, 0.35f, DingTwice);
        yield return (-1.6f, 5.5f, 0.5f, null);
    }

    /// <summary>
    /// The table slopes: Pf gives 2.3 at z = 7.5 and 4.1 at z = -5.7, and stays there beyond. The
    /// ball's centre lies its radius and a small gap above that.
    /// </summary>
    Vector3 ToBall(Vector2 at) => level.inner.PointToWorld(Maths.Mirror(new Vector3(at.X, Pf(at.Y) + BallRadius + 0.02f, at.Y)));

    void Ding(int bumper)
    {
        Synth20.Tone(Chimes[bumper].low, 0.25f, "triangle", 0.06f);
        Synth20.Tone(Chimes[bumper].high, 0.15f, "sine", 0.03f);
        Flash(caps[bumper], 0.18f);
        AddScore(1000);
    }

    void DingTwice()
    {
        Ding(2);
        // The second ding comes during the last leg of 0.5 seconds, so it is counted before the
        // bonus.
        Wait(0.09f).Then(() => Ding(0));
    }

    void Flick(string id, int sense)
    {
        Synth20.Noise(0.05f, 900, 1.5f, 0.14f);
        if (ShowFind(id) is not { } flipper)
            return;
        // The resting rotation is read before the swing, so the delayed step restores it exactly.
        var rest = flipper.LocalRotation;
        flipper.LocalRotation = rest * Maths.AngleAxis(sense * 0.75f * Maths.RadToDeg, Vector3.Up);
        Wait(0.16f).Then(() => flipper.LocalRotation = rest);
    }

    /// <summary>What glows at all does so three times as brightly, until the last flash that holds it is over.</summary>
    public void Flash(IEnumerable<Material> materials, float seconds)
    {
        foreach (var material in materials)
        {
            // A material that is already flashing keeps its stored resting colour; reading the
            // current one would take the tripled light for the resting one.
            var (rest, flashes) = flashed.GetValueOrDefault(material, (material.GetColour(LookIds.EmissionColor), 0));
            // Materials that are practically dark are skipped before they enter the table, so no
            // Dim is scheduled for them.
            if (rest.Rgb.Largest <= 0.01f)
                continue;
            flashed[material] = (rest, flashes + 1);
            material.Set(LookIds.EmissionColor, rest * 3);
            Wait(seconds).Then(() => Dim(material));
        }
    }

    void Dim(Material material)
    {
        flashed.Remove(material, out var held);
        // With two overlapping flashes the first Dim lowers the count from 2 to 1 and leaves the
        // light bright; the second restores it, unless the material is gone by then.
        if (held.flashes > 1)
            flashed[material] = (held.rest, held.flashes - 1);
        else if (material.Alive)
            material.Set(LookIds.EmissionColor, held.rest);
    }

    void AddScore(int points)
    {
        Score += points;
        // The score counts even when there is no display to draw it on.
        display?.Draw(DrawScore);
    }

    void DrawScore(VCanvas canvas)
    {
        var (width, height) = (display!.W, display.H);
        canvas.FillStyle = Rgb(0x1B2140);
        canvas.FillRect(0, 0, width, height);
        (canvas.FillStyle, canvas.Font) = (Rgb(0xFFCF3A), new FontSpec(FontFace.Mono, 700, Maths.RoundEven(height * 0.62)));
        (canvas.TextAlign, canvas.TextBaseline) = (TextAlign.Center, TextBaseline.Middle);
        // The score is padded to six digits, so 1000 shows as 001000.
        canvas.FillText($"{Score:000000}", width * 0.5f, height * 0.55f);
    }
}
