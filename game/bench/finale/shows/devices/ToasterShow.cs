namespace Velmora.Bench;

/// <summary>
/// The lever goes down, the elements hum, and with a ding two slices of toast jump up: as brown as the knob says, and golden at first. On the
/// counter they jump up once more, for its owner.
/// </summary>
public sealed class ToasterShow(Level level) : DeviceShow(level)
{
    const float LeverTravel = 6.3f, Toasting = 13, Popped = 21.5f;
    const float PushSeconds = 0.25f, PopSeconds = 0.5f, SecondToast = 0.6f, CoolSeconds = 1.1f;

    /// <summary>The steps round the knob, with the middle one on top.</summary>
    const float StepTurns = 48 / 360f, TurnSeconds = 0.22f;

    /// <summary>What each step of the knob makes of a slice's faces and of its crust.</summary>
    static readonly (Colour Faces, Colour Crust)[] Shades =
    [
        (Rgb(0xF6E6C4), Rgb(0xC79A62)), (Rgb(0xE9C58C), Rgb(0xB98548)), (Rgb(0xD99E56), Rgb(0xA8703A)), (Rgb(0xA8683A), Rgb(0x7E4C28)),
        (Rgb(0x5A3822), Rgb(0x43291A)),
    ];

    const int Golden = 2;

    /// <summary>Cut on a worker, while the job is played.</summary>
    readonly Task<Mesh> bread = Task.Run(() => ShowMeshes.ToastSlice(3.3f, 1.5f));

    Node? lever;
    Vector3 rest, down;
    Node[] slices = [];
    Material? faces, crust;
    float heat = 1;
    int browning = Golden;
    bool back;

    public override IReadOnlyList<string> Playthings => ["lever", "knob"];

    public override void Rehearse() => ShowMeshes.ToastTexture();

    /// <summary>The lever, and what stands in the slots, toast once more; the knob sets how brown that gets.</summary>
    public override float Touched(Part part)
    {
        if (part.Id == "knob")
            return TurnKnob((browning + 1) % Shades.Length);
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

    public override void GoHome() => Wait(Finale.Packed).Then(PutBack);

    public override void Unwrapped()
    {
        PutBack();
        _ = Pop();
    }

    /// <summary>The player's own slices, however brown they are.</summary>
    void PutBack()
    {
        if (back)
            return;
        back = true;
        Heat(1, PushSeconds);
        lever?.LocalPosition = rest + down;
        Raise(Toasting);
    }

    /// <summary>A step browner; after the darkest it goes back to the palest.</summary>
    float TurnKnob(int to)
    {
        ShowTurn(ShowFind("knob"), 'x', (browning - to) * StepTurns, TurnSeconds, Ease.OutBack);
        browning = to;
        return TurnSeconds;
    }

    async TweenTask ToastAgain()
    {
        Heat(1, PushSeconds);
        await PushDown();
        Brown();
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

    /// <summary>The elements come to this share of their full glow.</summary>
    void Heat(float glow, float seconds)
    {
        var elements = level.Finale.Power.poweredLit;
        float before = heat;
        ShowLoop(seconds, (_, k, _) =>
        {
            heat = float.Lerp(before, glow, k);
            foreach (var (material, colour) in elements)
                material.Set(LookIds.EmissionColor, colour * (Power.LampStrength * heat));
        });
    }

    async TweenTask Pop()
    {
        Heat(0, CoolSeconds);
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

    /// <summary>While the slices are out of sight.</summary>
    void Brown()
    {
        faces?.Colour = Shades[browning].Faces;
        crust?.Colour = Shades[browning].Crust;
    }

    Node[] Slices()
    {
        (faces, crust) = (ShowMat(Colour.White, 0.88f, 0), ShowMat(Colour.White, 0.7f, 0));
        faces.Set(LookIds.BaseMap, ShowMeshes.ToastTexture());
        faces.Set(LookIds.Comic, 0);
        crust.Set(LookIds.Comic, 0);
        Brown();
        var mesh = level.Finale.Made(bread.Result);
        return [Slice(-2.25f), Slice(2.25f)];

        Node Slice(float z)
        {
            var slice = ShowPiece("toast", mesh, faces, level.inner, new Vector3(0, Toasting, z), new Vector3(0.58f));
            slice.Get<MeshRenderer>()!.Materials = [faces, crust];
            return slice;
        }
    }
}
