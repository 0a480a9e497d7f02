namespace GameTests;

/// <summary>
/// A device of plain boxes: a base, a broken board on it, a dusty lid over that, and two screws in the lid. Tests edit the record or
/// write their own; the model follows from it. Everything here is given in the engine's space.
/// </summary>
static class BoxDevice
{
    public const string Key = "testbox";

    public static DeviceData Record() => new()
    {
        key = Key,
        name = "Little radio",
        radius = 5.1f,
        center = [0, 0.55f, 0],
        parts =
        [
            Part("base", new(0, 0, 0), new(8, 0.6f, 6), Vector3.Down, "board", "lid").With(part => part.strict = part.housing = true),
            Part("board", new(0, 0.5f, 0), new(6.5f, 0.3f, 4.5f), Vector3.Up, "lid"),
            Part("lid", new(0, 1.1f, 0), new(8, 0.6f, 6), Vector3.Up, "s1", "s2").With(part => part.housing = true),
            Screw("s1", new(3.2f, 1.3f, 0)),
            Screw("s2", new(-3.2f, 1.3f, 0)),
        ],
        game = new JobState
        {
            mistakeLimit = 8,
            parts = [new LivePart { id = "lid", dirt = "dust", dist = -1 }, new LivePart { id = "board", broken = true, dist = -1 }],
            repairs = [new RepairState { id = "board", game = "tape" }],
        },
    };

    public static PartData Part(string id, Vector3 at, Vector3 size, Vector3 wayOut, params string[] after) => new()
    {
        id = id,
        name = id,
        pos = [-at.X, at.Y, at.Z],
        outDir = [-wayOut.X, wayOut.Y, wayOut.Z],
        dist = -1,
        box = new Box3Data { min = [-size.X / 2, -size.Y / 2, -size.Z / 2], max = [size.X / 2, size.Y / 2, size.Z / 2] },
        after = [.. after],
    };

    public static PartData Screw(string id, Vector3 at, params string[] after) =>
        Part(id, at, new Vector3(0.5f, 0.6f, 0.5f), Vector3.Up, after).With(part => part.screw = true);

    public static T With<T>(this T thing, Action<T> edit)
    {
        edit(thing);
        return thing;
    }

    public static PartData Part(this DeviceData record, string id) => record.parts.Single(part => part.id == id);

    /// <summary>Each part is a group with one child, its id and " mesh", that fills its box.</summary>
    public static LoadedDevice Load(DeviceData record)
    {
        var template = new Node(record.key, DeviceLoader.ModelHolder);
        foreach (var (i, part) in record.parts.Index())
        {
            var box = Level.ToBounds(part.box);
            var group = new Node(part.id, template) { LocalPosition = part.PosEngine };
            new Node(part.id + " mesh", group) { LocalPosition = box.Centre, LocalScale = box.Size }
                .Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.FromHsv((0.3f + 0.61f * i) % 1, 0.5f, 0.8f))));
        }
        return new LoadedDevice { key = record.key, data = record, template = template, releaseModel = template.DestroyNow };
    }
}
