namespace Velmora.Bench;

/// <summary>
/// The dinosaur roars with a snapping jaw, and stomps four times. Whoever then touches its head is roared at, and wherever it is touched, it stomps.
/// </summary>
public sealed class DinoShow(Level level) : DeviceShow(level)
{
    const float Stride = 0.4f, RoarSeconds = 1.1f;

    public override IReadOnlyList<string> Playthings => ["jaw"];

    public override float Touched(Part part)
    {
        bool roars = part.Id is "jaw" or "head";
        if (roars)
            _ = Roar();
        _ = Stomp(2);
        return roars ? RoarSeconds : 2 * Stride;
    }

    protected override async TweenTask Play()
    {
        await Wait(0.4f);
        await Roar();
        await Stomp(4);
    }

    async TweenTask Stomp(int times)
    {
        var (stand, landed) = (level.device.Position, false);
        await ShowLoop(times * Stride, (t, _, _) =>
        {
            // Its owner takes it along in the middle of a step.
            if (level.Finale.Toy.Gone)
                return;
            float phase = Maths.Repeat(t / Stride, 1);
            if (phase < 0.08f && !landed)
                GameAudio.Play("thud");
            landed = phase < 0.08f || (landed && phase <= 0.5f);
            level.device.Position = stand + Vector3.Up * (0.35f * float.SinPi(phase) * level.device.WorldScale.Y);
        });
        if (!level.Finale.Toy.Gone)
            level.device.Position = stand;
    }

    async TweenTask Roar()
    {
        var jaw = ShowFind("jaw");
        var shut = jaw?.LocalRotation ?? Quaternion.Identity;
        Synth20.Noise(RoarSeconds, 380, 0.7f, 0.16f, to: 160, attack: 0.08f);
        Synth20.Tone(95, RoarSeconds, "sawtooth", 0.05f, to: 70, attack: 0.08f, cutoff: 600);
        await ShowLoop(RoarSeconds, (t, _, _) =>
            jaw?.LocalRotation = shut * Maths.AngleAxis(0.22f * MathF.Abs(MathF.Sin(9 * t)) * Maths.RadToDeg, Vector3.Right));
        jaw?.LocalRotation = shut;
    }
}
