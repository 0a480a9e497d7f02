/*
 * Squashes and stretches the whole device around three flashes. Each step scales from the size
 * stored at the start, so the changes do not add up, and the last step puts that size back.
 */
namespace Velmora.Bench;

/// <summary>The camera squats while its flash charges, then fires three times and hops with each.</summary>
public sealed class InstantCameraShow(Level level) : DeviceShow(level)
{
    protected override async TweenTask Play()
    {
        await Wait(0.15f);
        var (lens, rest) = (ShowFind("lensfront") ?? ShowFind("lens") ?? level.device, level.device.LocalScale);
        Synth20.Tone(600, 0.35f, "sine", 0.03f, to: 2600);
        await ShowLoop(0.35f, (_, k, _) => Stretch(0.06f * k, -0.08f * k));
        for (int shot = 0; shot < 3; shot++)
        {
            bool last = shot == 2;
            Synth20.Noise(0.03f, 3200, 2, 0.22f);
            Synth20.Noise(0.04f, 2400, 2, 0.16f, at: 0.05f);
            ShowFlash();
            WorldFx.Burst(lens.Position, (0.35f + 0.12f * shot) * world.radius, Rgb(0xFFF6D8), big: last);
            ShowSparkle(lens, shot == 1 ? 0xBFE9FF : 0xFFF2B0, 8, 0.6f);
            // The sine is 0 at both ends and 1 halfway, so each hop ends at rest size; the last
            // peaks at 1.16 times the height, the others at 1.08.
            await ShowLoop(0.16f, (_, k, _) => Stretch(-0.05f * float.SinPi(k), (last ? 0.16f : 0.08f) * float.SinPi(k)));
        }
        level.device.LocalScale = rest;

        void Stretch(float wider, float taller) => level.device.LocalScale = rest * new Vector3(1 + wider, 1 + taller, 1 + wider);
    }
}
