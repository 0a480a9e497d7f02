namespace Velmora.Tools;

/// <summary>A developers' tool: pages through a catalogue of devices, turns them by dragging, and explodes them into their parts.</summary>
public sealed partial class DeviceViewer : Component
{
    const float ExplodePerSecond = 1.5f;
    const float ScrewFlight = 1.5f;
    const float DegreesAcrossScreen = 378;

    /// <summary>How far above the mat a fitted device hovers, as a share of its radius.</summary>
    const float Hover = 0.08f;

    /// <summary>The view widens by this share as the parts fly out, to keep them on the screen.</summary>
    const float ExplodedWidening = 0.5f;

    static readonly Vector3 GameEye = new(0, 26, 12);

    public DeviceCatalog? catalog;
    public Camera? cam;
    public float matY;

    /// <summary>The radius that a device is scaled to, unless it lies as in the game.</summary>
    public float targetRadius = 6.5f;

    /// <summary>The place in the catalogue that is shown first, counted from 1.</summary>
    public int startJob = 1;

    /// <summary>From 0, assembled, to 1.</summary>
    public float explode;

    public bool buildUi = true;

    /// <summary>Place a device as the game does, when its job says how.</summary>
    public bool gameLayout = true;

    readonly List<PartNode> nodes = [];
    Node? pivot;
    float assembledView = 30;
    bool explodeOn;
    bool dragging;
    Vector2 last;

    sealed record PartNode(Node t, Vector3 home, PartData d, float dist);

    public int Index { get; private set; } = -1;
    public DeviceData? Data { get; private set; }
    public Node? Current { get; private set; }

    /// <summary>The node that carries the device, and that dragging turns.</summary>
    public Node Pivot => pivot ??= Node.Find("DevicePivot") ?? new Node("DevicePivot", Node);

    /// <summary>The box round all that is drawn under a node; a point when nothing is.</summary>
    public static Bounds WorldBounds(Node go)
    {
        var box = go.AllUnder<MeshRenderer>().Aggregate(Bounds.Empty, (all, renderer) => all.With(renderer.Bounds));
        return box.IsEmpty ? new Bounds(go.Position, go.Position) : box;
    }

    public void Next() => Show(Index + 1);

    public void Prev() => Show(Index - 1);

    /// <summary>The index wraps round, in both directions.</summary>
    public void Show(int i)
    {
        if (catalog is not { Count: > 0 and var count })
            return;
        Index = (i % count + count) % count;
        var entry = catalog.entries[Index];
        Clear();
        var data = Data = DeviceData.Parse(entry.json);
        var placed = gameLayout && data.game is { devicePos: not null, deviceScale: > 0 } ? data.game : null;

        Pivot.LocalRotation = DevicePose.StartRotation(data);
        Pivot.LocalPosition = Vector3.Zero;
        float scale = placed?.deviceScale ?? targetRadius * data.viewScale / Math.Max(data.radius, 0.001f);
        Current = entry.model.Clone(new Node(entry.key, Pivot) { LocalScale = new Vector3(scale) });
        Current.LocalPosition = placed?.innerOffset is { } offset ? DeviceData.ToEngine(offset) : -data.CenterEngine;
        FindParts(Current, data);

        // Only now: the model's root may itself be the node that is found by the key.
        Current.Name = entry.key + " (glb)";

        if (placed != null)
            PlaceAsInGame(placed);
        else
            PlaceFitted(Current);
        ApplyExplode();
        label?.Text = $"Job {data.job} / {count}  ·  {data.name}\n{data.nameVi}  ·  {data.partCount} parts + {data.screwCount} screws";
    }

    public void ToggleExplode()
    {
        explodeOn = !explodeOn;
        explodeLabel?.Text = explodeOn ? "Assemble" : "Explode";
    }

    public void Clear()
    {
        while (Pivot.Children.Count > 0)
            Pivot.Children[^1].DestroyNow();
        Current = null;
        nodes.Clear();
    }

    public void ApplyExplode()
    {
        foreach (var part in nodes)
        {
            if (part.t.Alive)
                part.t.LocalPosition = part.home + part.d.OutEngine * (part.dist * explode * (part.d.screw ? ScrewFlight : 1));
        }
        cam?.FieldOfView = assembledView * (1 + ExplodedWidening * explode);
    }

    public void GameCamera()
    {
        if (cam == null)
            return;
        cam.FieldOfView = assembledView = cam.Aspect >= 0.62f ? 30 : 38;
        cam.Node.Position = GameEye;
        cam.Node.LookAt(Vector3.Zero);
    }

    /// <summary>From the game's direction, and just far enough to see the whole device.</summary>
    public void AimCamera()
    {
        if (cam == null)
            return;
        cam.FieldOfView = assembledView = 30;
        float width = cam.Aspect > 0 ? cam.Aspect * 1.6f : 0.9f;
        float distance = targetRadius * 1.25f / MathF.Sin(cam.FieldOfView / 2 * Maths.DegToRad) / Math.Min(width, 1);
        cam.Node.Position = Pivot.Position + GameEye.Normalised * distance;
        cam.Node.LookAt(Pivot.Position);
    }

    protected override void OnStarted()
    {
        if (buildUi)
            BuildUi();
        Show(Maths.Clamp(startJob - 1, 0, (catalog?.Count ?? 0) - 1));
    }

    protected override void OnTick()
    {
        FitUi();
        if (Input.Keyboard(Key.Right).WentDown)
            Next();
        if (Input.Keyboard(Key.Left).WentDown)
            Prev();
        if (Input.Keyboard(Key.E).WentDown)
            ToggleExplode();
        FollowPointer();

        float target = explodeOn ? 1 : 0;
        if (explode == target)
            return;
        explode = Maths.MoveTowards(explode, target, ExplodePerSecond * Clock.Delta);
        ApplyExplode();
    }

    void FindParts(Node model, DeviceData data)
    {
        var holder = DevicePose.FindDevice(model, data);
        foreach (var part in data.parts)
        {
            if (holder?.Find(part.id) is not { } node)
                continue;
            var live = data.Live(part.id);
            if (part is { screw: true, scale: > 0 } && live is { scale: > 0 })
                node.LocalScale *= live.scale / part.scale;
            nodes.Add(new PartNode(node, node.LocalPosition, part, live?.dist ?? part.dist));
        }
    }

    void PlaceAsInGame(JobState job)
    {
        Pivot.Position = DeviceData.ToEngine(job.devicePos);
        GameCamera();
    }

    void PlaceFitted(Node model)
    {
        float belowPivot = WorldBounds(model).Min.Y - Pivot.Position.Y;
        Pivot.LocalPosition = new Vector3(0, matY + Hover * targetRadius - belowPivot, 0);
        AimCamera();
    }

    void FollowPointer()
    {
        (var position, var button) = Input.Primary;
        if (button.WentDown)
        {
            dragging = !Press(position);
            last = position;
        }
        if (dragging && button.Pressed)
        {
            var degrees = (position - last) * (DegreesAcrossScreen / Math.Max(Screen.Width, 1));
            var right = cam?.Node.Right ?? Vector3.Right;
            Pivot.Rotation = Maths.AngleAxis(-degrees.X, Vector3.Up) * Maths.AngleAxis(degrees.Y, right) * Pivot.Rotation;
            last = position;
        }
        if (!button.WentUp)
            return;
        dragging = false;
        Release(position);
    }
}
