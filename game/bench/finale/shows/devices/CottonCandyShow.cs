namespace Velmora.Bench;

/// <summary>The head spins ever faster, and a cloud of floss grows round it.</summary>
public sealed class CottonCandyShow(Level level) : DeviceShow(level)
{
    const int Puffs = 46;
    const float Growing = 0.6f, Speck = 0.002f;

    protected override async TweenTask Play()
    {
        await Wait(0.3f);
        Synth20.Noise(3.2f, 400, 0.6f, 0.05f, attack: 0.5f);
        Synth20.Tone(140, 3.2f, "sawtooth", 0.012f, attack: 0.5f, cutoff: 500);
        var floss = ShowMat(Rgb(0xFFB7DA), 1, 0);
        var puffs = Enumerable.Range(0, Puffs).Select(_ => Puff(floss)).ToList();
        var head = ShowFind("head");
        var rest = head?.LocalRotation ?? Quaternion.Identity;
        await ShowLoop(3.4f, (t, _, _) =>
        {
            head?.LocalRotation = rest * Maths.AngleAxis(-6 * t * t * Maths.RadToDeg, Vector3.Up);
            foreach (var (puff, size, start) in puffs)
                puff.LocalScale = new Vector3(MathF.Max(Speck, 2 * size * Maths.Clamp01((t - start) / Growing)));
        });
        head?.LocalRotation = rest;
        Synth20.Tune(0.11f, "triangle", 0.05f, 1.5f, 0, (76, 1), (81, 1), (84, 1), (88, 2));
    }

    (Node puff, float size, float start) Puff(Material floss)
    {
        var ((sin, cos), far, height) = (float.SinCosPi(2 * Chance.Value), Chance.Between(1.5f, 5), Chance.Between(11.2f, 14.4f));
        var puff = ShowPiece("floss", Primitives.Sphere, floss, level.inner, new Vector3(cos * far, height, sin * far), new Vector3(Speck));
        return (puff, Chance.Between(0.9f, 2), Chance.Between(0.4f, 2.8f));
    }
}
