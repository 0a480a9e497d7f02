namespace Velmora.Shop;

/// <summary>
/// The shop's counter, where a customer brings a device and fetches it again. It has no camera of its own: the bench's goes there
/// and comes back.
/// </summary>
public sealed partial class Counter
{
    public const float ROOM_S = 0.1f, CounterZ = -17, LEDGE_TOP = 20.4f;

    /// <summary>The ledge's top and its edge, in the world.</summary>
    public const float LedgeY = LEDGE_TOP * ROOM_S, LedgeZ = -14.8f;

    /// <summary>The lens factor of the view of the counter.</summary>
    public const float WIDE = 1.3f;

    const float LongestStep = 0.05f;

    /// <summary>Where a customer stands, in room units.</summary>
    public static readonly Vector3 STAND = new(0, -40, -30);

    readonly BenchGame game;
    bool facesCounter, prepared;

    (string? Key, bool Mended, Texture? Picture) contents;

    public Counter(BenchGame game)
    {
        this.game = game;
        root = new Node("Counter Scene", game.Node);
        Room = new CounterRoom(root);
        Customers = new Customers(root, game.cam, Room);
        Sparks = new Sparks(root, game.cam);
        Label = new TapLabel(root);
        Hidden = new HiddenDevice(game.cam);
    }

    public Node root { get; }
    public CounterRoom Room { get; }
    public Customers Customers { get; }
    public Sparks Sparks { get; }
    public TapLabel Label { get; }
    public HiddenDevice Hidden { get; }

    public BenchWorld W => game.World;

    /// <summary>How the finale turned the device to the player, whatever they did with it since.</summary>
    public Quaternion AsFinished(Node device) => game.Level is { } level && level.device == device
        ? (device.Parent?.Rotation ?? Quaternion.Identity) * level.Finale.LastRotation
        : device.Rotation;

    /// <summary>The colour of the cats that a device throws on the wall, if it does.</summary>
    internal Colour? CatLightOf(Node device) => game.Level is { } level && level.device == device ? level.Finale.Timeline.Cats.Thrown : null;

    public Tweens tw => game.tw;
    public bool UsesNewRoom => Room.UsesNewRoom;

    /// <summary>Lamp and mug must make way: for the view of the counter, and for the parcel until that is empty.</summary>
    public bool NeedsDesk => UsesNewRoom && (Playing ? Beat != "rise" : Room.Shown);

    public float BaseFov => game.cam.Aspect < 0.62f ? 38 : 30;

    internal static Shader CutShader => Shader.Get("Velmora/CounterCutout");

    /// <summary>From room units, which are ten to one of the world's about the counter's plane.</summary>
    public static Vector3 RoomPt(Vector3 p) => new(ROOM_S * p.X, ROOM_S * p.Y, (p.Z - CounterZ) * ROOM_S + CounterZ);

    /// <summary>The room's data has x to the right of the screen.</summary>
    public static Vector3 U(Vector3 p) => Maths.Mirror(p);

    /// <summary>A picture that stands upright and reads the right way round from the bench; x0 and x1 are as seen from there.</summary>
    public static Mesh Quad(float x0, float x1, float y0, float y1)
    {
        var mesh = new Mesh("counter quad");
        mesh.SetPositions([new(-x0, y0, 0), new(-x1, y0, 0), new(-x1, y1, 0), new(-x0, y1, 0)]);
        mesh.SetUvs(0, (Vector2[])[new(0, 0), new(1, 0), new(1, 1), new(0, 1)]);
        mesh.SetIndices([0, 2, 1, 0, 3, 2]);
        return mesh;
    }

    public static string? CastId(string? who) => CastBook.CastId(who);

    public static string PickPose(string? who, string want, string? avoid, int seed) => CastBook.PickPose(who, want, avoid, seed);

    /// <inheritdoc cref="RoomProps.Place"/>
    public static void PlaceRoomProps(Node? lamp, Node? mug, bool on, float dt = float.PositiveInfinity) =>
        RoomProps.Place(lamp, mug, on, dt);

    internal static MeshRenderer Flat(string name, Node? parent, Mesh? mesh, Material material) =>
        new Node(name, parent).Add(new MeshRenderer(mesh, material) { Shadows = ShadowCasting.Off, ReceivesShadows = false });

    /// <summary>Builds the room, and has what a parcel is made of at hand, so that no scene stalls on either.</summary>
    public TweenTask Prepare()
    {
        if (prepared)
            return TweenTask.Done();
        prepared = true;
        Props.Prepare("parcel");
        Room.Build();
        ParcelBox.CardboardBox(1, root).Kill();
        return TweenTask.Done();
    }

    public void ReapplyLook() => Room.ReapplyLook();
    public void SetStreet(string? t) => Room.SetStreet(t);
    public void SetHour(float hour) => Room.SetHour(hour);
    public void SetTime(float hour, int day) => Room.SetTime(hour, day);
    public void SetPose(string? expr) => Customers.SetPose(expr);

    public void Tick(float dt)
    {
        // A window that changes its size puts the camera back over the bench.
        if (facesCounter && game.cam.FieldOfView != BaseFov * WIDE)
            FaceCounter();
        if (!leaving)
            back?.Showpiece?.KeepInView(W.Wide);
        Hidden.KeepHidden();
        Label.TickWaitDots(Clock.UnscaledDelta);

        float step = MathF.Min(dt, LongestStep);
        if (HasGift)
            gift?.Stay();
        Customers.Tick(step);
        Room.Door?.Tick(step, Customers.NearDoor);
        Customers.FitClip(back?.Cut);
        Sparks.Tick(step);
        back?.Showpiece?.Tick(step);
        Label.Tick(step);
    }

    public void SetLens(float k) => game.cam.FieldOfView = BaseFov * k;

    /// <summary>Without a view, the camera goes back over the bench.</summary>
    public void SetView((Vector3 Position, Vector3 Target)? view)
    {
        facesCounter = false;
        game.cam.Node.Position = view?.Position ?? W.benchPos;
        game.cam.Node.LookAt(view?.Target ?? Vector3.Zero);
    }

    /// <summary>Steps back and up until the lens holds both the middle of the mat and the top of the shelf.</summary>
    public (Vector3 Position, Vector3 Target) CounterView()
    {
        float fov = game.cam.FieldOfView * Maths.DegToRad;
        var eye = new Vector3(0, 3.6f, 8);
        float Near() => MathF.Atan2(eye.Y - BenchWorld.DeskTop, eye.Z);
        float Far() => MathF.Atan2(eye.Y - 19.6f, eye.Z + 17.4f);

        for (int step = 0; step < 30 && Near() - Far() > 0.87f * fov; step++)
            eye += new Vector3(0, 0.5f, 1.2f);
        float pitch = 0.02f * fov + (Near() + Far()) / 2;
        return (eye, eye - 20 * new Vector3(0, MathF.Sin(pitch), MathF.Cos(pitch)));
    }

    /// <summary>What the label of the job's parcel shows; none where nothing is drawn. It is drawn once for each way.</summary>
    /// <param name="mended">It goes back clean, and perhaps in another colour.</param>
    public Texture? ContentsPicture(bool mended)
    {
        if (game.Level is not { } level || ((contents.Key, contents.Mended) == (level.data.key, mended) && contents.Picture.Exists()))
            return contents.Picture;
        contents.Picture?.Destroy();
        contents = (level.data.key, mended, LabelPicture.Draw(level, Maths.LookRotation(-W.benchPos, Vector3.Up)));
        return contents.Picture;
    }

    internal void FaceCounter()
    {
        SetLens(WIDE);
        SetView(CounterView());
        facesCounter = true;
    }

    internal void FaceBench()
    {
        SetLens(1);
        SetView(null);
    }

    /// <summary>The camera's way from where it is to the counter or the bench, to be called with the share that it has gone.</summary>
    internal Action<float> Slide(bool toCounter)
    {
        var cam = game.cam.Node;
        var (from, turnFrom) = (cam.Position, cam.Rotation);
        var (lensFrom, lensTo) = toCounter ? (1, WIDE) : (WIDE, 1f);
        SetLens(lensTo);
        SetView(toCounter ? CounterView() : null);
        var (to, turnTo) = (cam.Position, cam.Rotation);
        Go(0);
        return Go;

        void Go(float k)
        {
            SetLens(float.Lerp(lensFrom, lensTo, k));
            (cam.Position, cam.Rotation) = (Vector3.Lerp(from, to, k), Maths.Slerp(turnFrom, turnTo, k));
        }
    }
}
