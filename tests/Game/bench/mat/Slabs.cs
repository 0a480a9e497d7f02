namespace GameTests;

/// <summary>A job of plain slabs "a", "b", ... on a small base, each under the next, and two screws.</summary>
static class Slabs
{
    public static readonly Vector3 Usual = new(1.6f, 0.3f, 1);

    public static Level Open(int count = 3, Vector3? size = null, string? plan = null, int job = 0) => TestBench.Open(job, plan: plan, edit: record =>
    {
        string[] ids = Enumerable.Range(0, count).Select(i => $"{(char)('a' + i)}").ToArray();
        record.parts =
        [
            BoxDevice.Part("base", Vector3.Zero, new Vector3(3, 0.4f, 3), Vector3.Down, ids).With(part => part.strict = part.housing = true),
            .. ids.Select((id, i) => BoxDevice.Part(id, new Vector3(0, 0.4f + 0.05f * i, 0), size ?? Usual, Vector3.Up, ids[(i + 1)..])
                .With(part => part.strict = true)),
            BoxDevice.Screw("s1", new Vector3(1.2f, 0.3f, 1.2f)),
            BoxDevice.Screw("s2", new Vector3(-1.2f, 0.3f, 1.2f)),
        ];
        record.game!.parts = [new LivePart { id = "base", broken = true, dist = -1 }];
        record.game.repairs = [];
    });

    /// <summary>Takes the part out at once and leaves it in the air, without a spot.</summary>
    public static Part Lift(this Level level, string id)
    {
        var part = level.byId[id];
        part.inDevice = false;
        part.obj.SetParent(level.loose, keepWorldPose: true);
        level.Mat.deskOrder.Add(part);
        return part;
    }

    /// <summary>Takes the part out and lays it down at once.</summary>
    public static Part Put(this Level level, string id, Func<Part, Spot?> where)
    {
        var part = level.Lift(id);
        part.spot = where(part);
        Assert.NotNull(part.spot);
        Level.Snap(part, level.Mat.DeskXf(part));
        return part;
    }

    public static Part Put(this Level level, string id, float x, float z, float y = 0) =>
        level.Put(id, part => level.Mat.FootprintOf(part).SpotAt(x, z, 0, y));

    public static void ExpectTidy() => Assert.Empty(new MatAudit(BenchGame.Instance!).Faults());
}
