namespace Velmora.Bench;

/// <summary>How the device stands before the player: its place on the stage, its turn, its zoom, and its patch of shadow.</summary>
public sealed partial class View : Topic
{
    /// <summary>The share of the fitted size that the device takes.</summary>
    const float DEVICE_SIZE = 0.92f;

    /// <summary>The device's turn at the job's start.</summary>
    public Quaternion startQuat { get; internal set; } = Quaternion.Identity;

    /// <summary>The device's scale before zoom.</summary>
    public float baseScale { get; private set; } = 1;

    /// <summary>The fitted scale without the device's share, from which parts on the mat take theirs.</summary>
    public float trayK { get; private set; } = 1;

    /// <summary>The last layout had to leave out a part on its way, or was made while the device was out of sight.</summary>
    bool layoutDue;

    /// <summary>The soft patch of shadow on the mat under the device.</summary>
    readonly Node contact;
    public readonly Material contactMat;

    public View(Level level) : base(level)
    {
        contact = new Node("contact shadow", level.root);
        contactMat = MakeContactShadow();
    }

    /// <summary>Fits the device, the loose parts and the repair bench to the stage.</summary>
    /// <param name="dragged">The window's edge may still be on its way, so the loose parts may wait.</param>
    public void Layout(bool dragged = false)
    {
        // On its way back to its owner, the device isn't the bench's to place.
        layoutDue = level.phase == Phase.Done && IFlow.Now.Cinematic;
        if (layoutDue)
            return;
        trayK = level.data.viewScale * (world.radius / (level.radius > 0 ? level.radius : 1)) * 1.2f;
        baseScale = trayK * DEVICE_SIZE * (level.plan is { deviceScale: > 0 } ? level.plan.deviceScale : 1);
        level.device.Position = world.anchor + reachOff;
        level.device.LocalScale = new Vector3(baseScale * zoom);
        if (!dragged || !level.Mat.SlideAlong())
            level.Mat.FitMatToStage();

        var held = level.Carrying.dragging;
        foreach (var part in level.Mat.deskOrder.FindAll(part => !part.busy && part != level.RepairBench.benchPart && part != held))
            Level.Snap(part, level.Mat.DeskXf(part));
        level.Carrying.LayOutCarried();
        layoutDue = !level.device.Active || level.Mat.deskOrder.Exists(part => part.busy);
        if (level.RepairBench.bench != null && level.RepairBench.benchPart != null)
        {
            level.RepairBench.bench.Position = world.anchor + reachOff;
            level.RepairBench.bench.LocalScale = new Vector3(level.RepairBench.BenchFit(level.RepairBench.benchPart) * zoomShow);
        }
    }

    public void TickLayout()
    {
        if (layoutDue && level.device.Active && !level.AnyBusy)
            Layout();
    }

    Material MakeContactShadow()
    {
        const int Side = 128;
        var patch = level.Own(new Texture(Side, Side) { Wrap = TextureWrap.Clamp });
        var pixels = patch.Edit();
        for (int i = 0; i < Side * Side; i++)
        {
            float outward = Maths.Clamp01((new Vector2(i % Side - 63.5f, i / Side - 63.5f).Length() - 6) / 58);
            float alpha = outward < 0.55f ? Maths.Lerp(1, 0.55f, outward / 0.55f) : Maths.Lerp(0.55f, 0, (outward - 0.55f) / 0.45f);
            (pixels[4 * i], pixels[4 * i + 1], pixels[4 * i + 2], pixels[4 * i + 3]) = (46, 24, 64, Colour.ToByte(alpha));
        }

        var material = level.Own(new Material("Sprites/Default") { Texture = patch, Colour = Colour.White.WithAlpha(0.32f), Queue = 2990 });
        contact.Rotation = Maths.Euler(90, 0, 0);
        Level.AddFlat(contact, Primitives.Quad, material);
        return material;
    }

    public void TickContact()
    {
        var box = LookScene.Bare || !level.device.Active || level.phase == Phase.Style
            ? Bounds.Empty : level.SeatedBounds(flyingToo: OldContact);
        contact.Active = !box.IsEmpty;
        if (box.IsEmpty)
            return;
        float lifted = MathF.Max(0, box.Min.Y - BenchWorld.DeskTop) / (0.8f * world.radius);
        contact.Position = box.Centre with { Y = 0.14f };
        contact.LocalScale = new Vector3(1.25f * box.Size.XZ + new Vector2(0.1f * world.radius), 1);
        contactMat.Colour = Colour.White.WithAlpha(0.42f * Maths.Clamp01(1 - lifted));
    }

    /// <summary>Nothing ticks it while the device goes home.</summary>
    public void HideContact() => contact.Active = false;

    /// <summary>The width, depth and opacity of the shadow patch under the device; zero while it doesn't show.</summary>
    public Vector3 ContactNow => contact.Active ? contact.LocalScale with { Z = contactMat.Colour.A } : Vector3.Zero;

    static bool OldContact => Switches.Has("-oldcontact");
}
