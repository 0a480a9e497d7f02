namespace Velmora.Bench;

/// <summary>The room dims to evening, and a lamp of the device lights the mat until the device leaves it.</summary>
public sealed class Evening(Level level) : Beats(level)
{
    /// <summary>The device is held so high above the mat that each needs a light of its own.</summary>
    Light? onMat, onDevice;
    Node? halo;
    Part? lamp;
    float reach, strength, lit;
    Action<float>? light;

    /// <summary>The lamp is a part, and shines the way in which that part comes out. Its "shade" is lit from within.</summary>
    public void Fall(Beat b, bool skip)
    {
        if (PartOf(b) is not { } part || onMat.Exists())
            return;
        var colour = b.Col("color", "#ffc070");
        (lamp, reach, strength) = (part, b.F("size", 1.35f), b.F("strength", 4));
        (onMat, onDevice) = (Hang("light on the mat", colour), Hang("light on the device", colour));
        var haze = Haze(colour);
        var (dark, shell, through) = (b.F("dark", 1), Shell(b.Text("shade") ?? ""), b.Col("through").Linear.Rgb * 0.22f);
        light = Set;
        if (skip)
            Set(1);
        else
            Tween(b.F("rise", 0.9f), Set, Ease.InOutCubic);

        void Set(float k)
        {
            if (!onMat.Exists())
                return;
            lit = k;
            haze.Colour = colour.WithAlpha(0.2f * k);
            Finale.KeepGlowing(shell, through * k);
            LookScene.Instance?.Evening = dark * k;
        }
    }

    /// <summary>The lamp is switched: the day comes back when it is off.</summary>
    public void Switch(bool on)
    {
        float from = lit;
        if (light != null)
            Tween(0.5f, k => light(float.Lerp(from, on ? 1 : 0, k)), Ease.InOutCubic);
    }

    /// <summary>A shade without its lining, which is a lamp itself.</summary>
    List<MeshRenderer> Shell(string shade)
    {
        var lamps = Finale.Power.Glows.SelectMany(glow => LookUtil.RenderersUnder(level.device.FindDeep(glow.node!))).ToHashSet();
        return PartOf(shade) is { } part ? Finale.LargestRenderers(part).FindAll(shown => !lamps.Contains(shown)) : [];
    }

    Light Hang(string name, Colour colour) =>
        Finale.Made(new Node(name, level.root)).Add(new Light { Colour = colour, Intensity = 0, CastsShadows = false });

    /// <summary>The air before the lamp glows too.</summary>
    Material Haze(Colour colour)
    {
        var material = Finale.Made(new Material("Sprites/Default")
        {
            Name = "lamp halo",
            Texture = WorldFx.GlowTex,
            Queue = 3010,
            Blend = new Blend(BlendFactor.SourceAlpha, BlendFactor.One),
            Colour = colour.WithAlpha(0),
        });
        halo = Piece("lamp halo", level.root, Primitives.Quad, material);
        return material;
    }

    /// <summary>The light follows the lamp in the player's hand.</summary>
    public void Tick()
    {
        if (!onMat.Exists() || !onDevice.Exists() || lamp is not { obj.Alive: true })
            return;
        var (from, way) = (WorldFx.BoundsOf(lamp.obj).Centre, level.device.VectorToWorld(lamp.outDir).Normalised);
        var sight = new Ray(world.cam.Node.Position, (from - world.cam.Node.Position).Normalised);
        if (!sight.HitsPlane(Vector3.Up * LookScene.DeskTop, Vector3.Up, out float distance))
            return;
        float height = 0.6f * reach * DevR;
        onMat.Node.Position = sight.At(distance) + (way with { Y = 0 }) * (0.8f * DevR) + Vector3.Up * height;
        (onMat.Range, onMat.Intensity) = (1.17f * reach * DevR, lit * strength * height * height);
        onDevice.Node.Position = from + way * (0.75f * DevR);
        Finale.Brighten(onDevice, 3, 0.13f * lit * strength);
        if (halo is { Alive: true })
            Hold(halo);
    }

    /// <summary>Before the lamp, and square to the eye.</summary>
    void Hold(Node glow)
    {
        var from = WorldFx.BoundsOf(lamp!.obj).Centre;
        (glow.Position, glow.Rotation) = (InFront(InFront(InFront(from))), world.cam.Node.Rotation);
        glow.LocalScale = new Vector3(2.2f * DevR);
    }

    /// <summary>It is day again, and the lamp shines on, even if it had just been switched off. By day its halo has to be stronger.</summary>
    public void GoHome()
    {
        const float ByDay = 0.45f, InDimmedShop = 0.16f;
        light?.Invoke(1);
        if (halo is { Alive: true } glow)
        {
            halo = null;
            // It stands on the counter as the finale turned it, whatever the player did with it since.
            var turned = level.device.LocalRotation;
            level.device.LocalRotation = level.Finale.LastRotation;
            Hold(glow);
            glow.SetParent(level.device, keepWorldPose: true);
            level.device.LocalRotation = turned;
            var haze = glow.Get<MeshRenderer>()!.Material!;
            haze.Colour = haze.Colour.WithAlpha(Timeline.Cats.Thrown == null ? ByDay : InDimmedShop);
            // It would take room in the parcel.
            glow.Active = false;
            tw.Wait(Finale.Packed).Then(() => glow.IfAlive()?.Active = true);
        }
        End();
    }

    public void End()
    {
        if (onMat.Exists())
            LookScene.Instance?.Evening = 0;
        onMat?.Node.Destroy();
        onDevice?.Node.Destroy();
        halo?.Destroy();
        (onMat, onDevice, halo) = (null, null, null);
    }
}
