namespace Velmora.Bench;

/// <summary>The crank ratchets round once, and a capsule hops out of the chute.</summary>
public sealed class GachaponShow(Level level) : DeviceShow(level)
{
    protected override async TweenTask Play()
    {
        await Wait(0.3f);
        for (int click = 0; click < 6; click++)
            Synth20.Noise(0.03f, 1500, 4, 0.14f, at: 0.16f * click);
        await ShowTurn(ShowFind("crank"), 'y', 1, 1, Maths.Smooth);

        Synth20.Noise(0.09f, 500, 1, 0.12f);
        var capsule = new Node("show capsule", level.inner) { Layer = level.inner.Layer };
        Half("top", true, 0xFF8FBD);
        Half("bottom", false, 0xFAF6EF);
        Roll(0);
        await ShowLoop(0.7f, (_, k, _) => Roll(k));
        Synth20.Tune(0.1f, "triangle", 0.055f, 1.5f, 0, (79, 1), (84, 1), (88, 1), (91, 2));
        ShowSparkle(capsule, 0xFFD1E6, 10, 0.4f);

        void Half(string name, bool top, int colour) =>
            ShowPiece(name, ShowMeshes.Hemisphere(top), ShowMat(Rgb(colour), 0.35f, 0), capsule, Vector3.Zero, new Vector3(1.3f));

        void Roll(float k)
        {
            float gone = Ease.OutCubic(k);
            capsule.LocalPosition = new Vector3(0, 9.4f + 2.2f * float.SinPi(k) + 0.8f * gone, 7 + 2.6f * gone);
            capsule.LocalRotation = ToolRig.Euler3(MathF.PI / 2, 4 * k, 0);
        }
    }
}
