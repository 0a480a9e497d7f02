namespace Velmora.Look;

// The layout of the desk, worked out from the stage's rectangles. Left and right are reckoned in mirrored x, which grows to the right
// of the screen; what is stored is in the world unless its comment says otherwise.
public sealed partial class BenchWorld
{
    /// <summary>The height of the mat's top.</summary>
    public const float DeskTop = 0.12f;
    public const float DriverScale = 0.9f, MatBand = 0.55f;

    /// <summary>The foot of the screw dish stands so high.</summary>
    public const float DishFoot = 0.012f;

    /// <summary>Of the dish's model.</summary>
    const float DishFloor = 0.24f, DishRadius = 0.96f;

    /// <summary>On a wide stage, how far beside the device's middle its tools begin, in device radii.</summary>
    const float ToolReach = 0.9f;

    /// <summary>The mat never reaches farther back than this.</summary>
    const float FarthestZ = -16;

    /// <summary>The inside of the mat is 4 wide for 7 deep.</summary>
    const float MatProportion = 4f / 7;

    /// <summary>The play area, the tool tray's band at the bottom, and the band above that for the device.</summary>
    public SRect playRect, toolRect, deviceRect;

    /// <summary>Where the device's middle floats, and the point of the mat behind it on screen.</summary>
    public Vector3 anchor, anchorOnMat;

    /// <summary>The radius that a device is scaled to, and how far that reaches on the mat as the camera sees it.</summary>
    public float radius = 4, matRadius = 4;

    /// <summary>Where parts may lie, the tool tray, and the box round the screw dish.</summary>
    public DeskRect matArea, toolArea, screwBox;
    public float screwFloor = 0.24f;
    public Vector3 hintSpot;

    /// <summary>The tray's slots; the screwdriver lies in the first.</summary>
    public readonly List<(Vector3 centre, float size)> boosterSlots = [];

    /// <summary>The discs round the desk props that parts keep out of.</summary>
    public readonly List<(float x, float z, float radius)> obstacles = [];
    public (float x, float z, float radius) lampSpot;
    public readonly List<(string name, Vector3 position, Quaternion rotation, float scale)> props = [];

    /// <summary>The middle of the mat, in mirrored x.</summary>
    public Vector3 matPos;
    public float matW, matD;

    public Vector3 ScrewBoxCentre => new((screwBox.minX + screwBox.maxX) / 2, DeskTop, (screwBox.minZ + screwBox.maxZ) / 2);

    /// <summary>There is more mat beside the device than below it.</summary>
    public bool Wide => w / h >= 1.05f;
    bool Tall => !Wide && h - DesignH > 0.5f;

    /// <summary>Of the height: a wide stage has room for the parts beside the device.</summary>
    float DeviceShare => Maths.Lerp(0.3f, 0.4f, Maths.InverseLerp(DesignH, 1.25f * DesignH, w));

    /// <summary>By how much more the devices fill a wide stage. Their screws, and so the tools, grow along.</summary>
    public float Growth => DeviceShare / 0.3f;

    /// <summary>On a wide stage the dish fills its box, or the larger screws would sink into its wall.</summary>
    public float DishScale => Wide ? (screwBox.maxX - screwBox.minX) / 2 / DishRadius : 0.9f;

    /// <summary>The width of the band round a mat of this width.</summary>
    public static float MatEdge(float matWidth) => matWidth * 6 / 1024 + MatBand;

    public static Vector3 T(Vector3 point) => Maths.Mirror(point);
    public static DeskRect Mirror(float minX, float maxX, float minZ, float maxZ) => new(-maxX, -minX, minZ, maxZ);

    public void LayoutAtBench()
    {
        float trayHeight = Maths.Clamp(0.105f * h, 76, 104) * Growth;
        playRect = new SRect(8, topInset, w - 16, h - topInset - safeBottom - 8);
        toolRect = new SRect(10, h - safeBottom - trayHeight - (BannerPx <= 0 ? 4 : 0), w - 20, trayHeight);
        deviceRect = new SRect(0, topInset, w, toolRect.y - topInset);

        PlaceDevice();
        var mat = MatFrame();
        matPos = new Vector3((mat.minX + mat.maxX) / 2, DeskTop / 2, (mat.minZ + mat.maxZ) / 2);
        (matW, matD) = (mat.maxX - mat.minX, mat.maxZ - mat.minZ);
        PlacePartsArea(mat);
        PlaceTray();
        BuildProps(radius, Wide);
    }

    void PlaceDevice()
    {
        float y = deviceRect.y + 0.43f * deviceRect.h;
        float across = Vector3.Distance(GroundAt(0, y, 0), GroundAt(w, y, 0));
        float along = Vector3.Distance(GroundAt(w / 2, deviceRect.y, 0), GroundAt(w / 2, deviceRect.y + deviceRect.h, 0));
        var eye = cam.Node.Position;

        anchor = GroundAt(w / 2, y, 0.22f * benchPos.Y);
        anchorOnMat = GroundAt(w / 2, y, DeskTop);
        matRadius = 1.2f * MathF.Min(0.425f * across, DeviceShare * along);
        radius = matRadius * Vector3.Distance(eye, anchor) / Vector3.Distance(eye, GroundAt(w / 2, y, 0));
    }

    Vector3 OnDesk(float x, float y) => T(GroundAt(x, y, DeskTop));

    /// <summary>The box, in mirrored x, round what a stage rectangle covers of the desk.</summary>
    DeskRect Covered(SRect rect)
    {
        var (right, bottom) = (rect.x + rect.w, rect.y + rect.h);
        var box = Bounds.Of([OnDesk(rect.x, rect.y), OnDesk(right, rect.y), OnDesk(rect.x, bottom), OnDesk(right, bottom)]);
        return new DeskRect(box.Min.X, box.Max.X, box.Min.Z, box.Max.Z);
    }

    /// <summary>The mat's outline, in mirrored x.</summary>
    DeskRect MatFrame()
    {
        var (side, top) = (Wide ? 0.1f * w : 0, deviceRect.y + 0.12f * deviceRect.h);
        var seen = Covered(new SRect(side, top, w - 2 * side, h - top));
        float width = seen.maxX - seen.minX;
        float edges = 2 * MatEdge(width);
        float near = seen.maxZ - 0.3f;
        float far = MathF.Max(FarthestZ, near - (width - edges) / MatProportion - edges);

        if (Tall)
        {
            // The mat shows as large as on a stage of the design's height, in the middle of the taller one.
            float margin = (h - DesignH) / 2;
            float nearY = Project(0, DeskTop, near).Y;
            far = MathF.Max(FarthestZ, OnDesk(w / 2, margin + 50).Z);
            near = OnDesk(w / 2, margin + (nearY - h / 2) * DesignH / h + DesignH / 2).Z;
            for (int i = 0; i < 3; i++)
                width = 2 * MatEdge(width) + (near - far - 2 * MatEdge(width)) * MatProportion;
        }
        else if (!Wide && OnDesk(w / 2, 50).Z < far)
        {
            far = MathF.Max(FarthestZ, OnDesk(w / 2, 50).Z);
            width = MathF.Max(width, edges + (near - far - edges) * MatProportion);
        }
        float middle = (seen.minX + seen.maxX) / 2;
        return new DeskRect(middle - width / 2, middle + width / 2, far, near);
    }

    void PlacePartsArea(DeskRect mat)
    {
        // The near corners are the closer together, so they bound the sides.
        float bottom = playRect.y + playRect.h;
        float margin = Wide ? 1.4f : 0.6f;
        float left = MathF.Max(OnDesk(playRect.x, bottom).X, mat.minX + margin);
        float right = MathF.Min(OnDesk(playRect.x + playRect.w, bottom).X, mat.maxX - margin);
        var seen = Covered(playRect);
        float far = MathF.Max(seen.minZ, mat.minZ + (Wide ? 1.2f : Tall ? 0 : 0.6f));
        matArea = Mirror(left, right, far, Wide ? MathF.Min(seen.maxZ, mat.maxZ - 1.2f) : seen.maxZ);
    }

    void PlaceTray()
    {
        var (left, right, far, near) = Covered(toolRect);
        var (depth, middle) = (near - far, (far + near) / 2);
        if (Wide)
        {
            // The tools stay by the device, however wide the stage is; the corners are for parts.
            float reach = ToolReach * matRadius + depth;
            (left, right) = (MathF.Max(left, -anchorOnMat.X - reach), MathF.Min(right, -anchorOnMat.X + reach));
        }
        toolArea = Mirror(left, right, far, near);
        hintSpot = new Vector3(-(left + 0.592f * depth), DeskTop, middle - 0.05f * depth);

        float slot = 0.95f * MathF.Min(depth, 0.3f * (right - left));
        float slotX = right - 0.028f * depth - slot / 2;
        boosterSlots.Clear();
        boosterSlots.Add((new Vector3(-slotX, DeskTop, middle), slot));

        float half = 0.495f * depth;
        var (dishX, dishZ) = (slotX - 0.38f * slot - half, middle - (Wide ? 0.09f : 0.05f) * depth);
        screwBox = Mirror(dishX - half, dishX + half, dishZ - half, dishZ + half);
        screwFloor = DishFoot + DishFloor * DishScale;
    }

    public void BuildProps(float deviceRadius, bool wide)
    {
        float scale = deviceRadius / 4.3f / Growth;
        obstacles.Clear();
        props.Clear();
        var lit = Ground(wide ? 0.95f : 0.92f, 0.09f);
        lampSpot = (lit.X, lit.Z, 1.5f * scale);

        Add("lamp", Ground(wide ? 0.95f : 0.99f, wide ? 0.07f : -0.05f), turn: -0.9f, reach: 1.5f);
        Add("mug", Ground(wide ? 0.07f : 0.085f, wide ? 0.02f : -0.075f), turn: 0.3f, reach: 1.1f);
        Add("photoframe", Ground(-0.16f, -0.26f), turn: 0.55f, reach: 1.2f);

        Vector3 Ground(float across, float down) => GroundAt(deviceRect.x + deviceRect.w * across, deviceRect.y + deviceRect.h * down, 0);

        void Add(string name, Vector3 at, float turn, float reach)
        {
            obstacles.Add((at.X, at.Z, scale * reach));
            props.Add((name, at with { Y = 0 }, Maths.AngleAxis(-turn * Maths.RadToDeg, Vector3.Up), scale));
        }
    }
}
