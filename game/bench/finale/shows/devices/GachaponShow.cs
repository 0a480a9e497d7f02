namespace Velmora.Bench;

/// <summary>The crank ratchets round once, and a capsule hops out of the chute. Whoever turns it again gets another.</summary>
public sealed class GachaponShow(Level level) : DeviceShow(level)
{
    const float ClickEvery = 0.16f, CrankSeconds = 1, RollSeconds = 0.7f;

    static readonly int[] Shells = [0xFF8FBD, 0x7CC7F2, 0xF7B84B, 0x8FD694, 0xB79CED];

    Node? capsule;
    Material? shell;
    int served;

    public override IReadOnlyList<string> Playthings => ["helm"];

    public override float Touched(Part part)
    {
        if (part.Id != "helm" || capsule == null)
            return 0;
        _ = Serve();
        return CrankSeconds + RollSeconds;
    }

    protected override async TweenTask Play()
    {
        await Wait(0.3f);
        await Serve();
    }

    async TweenTask Serve()
    {
        for (int click = 0; click < 6; click++)
            Synth20.Noise(0.03f, 1500, 4, 0.14f, at: ClickEvery * click);
        await ShowTurn(ShowFind("crank"), 'y', 1, CrankSeconds, Maths.Smooth);

        Synth20.Noise(0.09f, 500, 1, 0.12f);
        var egg = capsule ??= Capsule();
        shell!.Set(LookIds.BaseColor, Rgb(Shells[served++ % Shells.Length]));
        await ShowLoop(RollSeconds, (_, k, _) => Roll(egg, k));
        Synth20.Tune(0.1f, "triangle", 0.055f, 1.5f, 0, (79, 1), (84, 1), (88, 1), (91, 2));
        ShowSparkle(egg, 0xFFD1E6, 10, 0.4f);
    }

    Node Capsule()
    {
        var made = new Node("show capsule", level.inner) { Layer = level.inner.Layer };
        shell = ShowMat(Rgb(Shells[0]), 0.35f, 0);
        ShowPiece("top", ShowMeshes.Hemisphere(true), shell, made, Vector3.Zero, new Vector3(1.3f));
        ShowPiece("bottom", ShowMeshes.Hemisphere(false), ShowMat(Rgb(0xFAF6EF), 0.35f, 0), made, Vector3.Zero, new Vector3(1.3f));
        return made;
    }

    static void Roll(Node capsule, float k)
    {
        float gone = Ease.OutCubic(k);
        capsule.LocalPosition = new Vector3(0, 9.4f + 2.2f * float.SinPi(k) + 0.8f * gone, 7 + 2.6f * gone);
        capsule.LocalRotation = ToolRig.Euler3(MathF.PI / 2, 4 * k, 0);
    }
}
