namespace Velmora.Bench;

/// <summary>The lever goes down, the elements hum, and with a ding two slices of toast jump up.</summary>
public sealed class ToasterShow(Level level) : DeviceShow(level)
{
    const float LeverTravel = 7.5f, Toasting = 13, Popped = 21.5f;
    const float PushSeconds = 0.25f, PopSeconds = 0.5f, SecondToast = 0.6f;

    /// <summary>Cut on a worker, while the job is played.</summary>
    readonly Task<Mesh> bread = Task.Run(() => ShowMeshes.ToastSlice(3.3f, 1.5f));

    Node? lever;
    Vector3 rest, down;
    Node[] slices = [];

    public override IReadOnlyList<string> Playthings => ["lever"];

    public override void Rehearse() => ShowMeshes.ToastTexture();

    /// <summary>The lever, and what stands in the slots, toast once more.</summary>
    public override float Touched(Part part)
    {
        if (part.Id is not ("lever" or "top" or "carriage") || slices is [])
            return 0;
        _ = ToastAgain();
        return PushSeconds + SecondToast + PopSeconds;
    }

    protected override async TweenTask Play()
    {
        lever = ShowFind("lever");
        lever = lever == null ? null : ShowMeshes.ShowSplitSmall(lever, 0.35f, level.Finale) ?? lever;
        rest = lever?.LocalPosition ?? default;
        down = lever?.Parent!.VectorToLocal(level.inner.VectorToWorld(Vector3.Down * LeverTravel)) ?? default;
        await Wait(0.3f);
        await PushDown();
        Synth20.Tone(110, 2.2f, "sine", 0.03f, attack: 0.3f);
        slices = Slices();

        await Wait(2.2f);
        await Pop();
        ShowSparkle(slices[0], 0xFFE2A8, 10, 0.45f);
    }

    async TweenTask ToastAgain()
    {
        await PushDown();
        await Wait(SecondToast);
        await Pop();
    }

    async TweenTask PushDown()
    {
        await ShowLoop(PushSeconds, (_, k, _) =>
        {
            lever?.LocalPosition = rest + down * k;
            Raise(float.Lerp(Popped, Toasting, k));
        });
        Synth20.Noise(0.04f, 1600, 2, 0.14f);
    }

    async TweenTask Pop()
    {
        Synth20.Tone(1568, 1.2f, "triangle", 0.07f);
        Synth20.Tone(2093, 1, "triangle", 0.04f, at: 0.02f);
        Synth20.Noise(0.06f, 900, 1, 0.12f);
        await ShowLoop(PopSeconds, (_, k, _) =>
        {
            Raise(float.Lerp(Toasting, Popped, ExplodeCurves.ExOutBack(k, 1.2f)));
            lever?.LocalPosition = rest + down * (1 - MathF.Min(1, 1.6f * k));
        });
    }

    void Raise(float height)
    {
        foreach (var slice in slices)
            slice.LocalPosition = slice.LocalPosition with { Y = height };
    }

    Node[] Slices()
    {
        var (crumb, crust) = (ShowMat(Colour.White, 0.88f, 0), ShowMat(Rgb(0xC79A62), 0.7f, 0));
        crumb.Set(LookIds.BaseMap, ShowMeshes.ToastTexture());
        crumb.Set(LookIds.Comic, 0);
        crust.Set(LookIds.Comic, 0);
        var mesh = level.Finale.Made(bread.Result);
        return [Slice(-2.25f), Slice(2.25f)];

        Node Slice(float z)
        {
            var slice = ShowPiece("toast", mesh, crumb, level.inner, new Vector3(0, Toasting, z), new Vector3(0.58f));
            slice.Get<MeshRenderer>()!.Materials = [crumb, crust];
            return slice;
        }
    }
}
