using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

// What the memory of a job holds. A loader throws at anything that it can't use, and the job then starts over.
public sealed partial class LevelMemory
{
    /// <summary>One member of a memory. Its loader may take several steps, each of which yields.</summary>
    public sealed record Memory(string key, Func<JToken> save, Func<JToken, IEnumerable<int>> load)
    {
        public Memory(string key, Func<JToken> save, Action<JToken> load) : this(key, save, value => AtOnce(load, value)) { }

        static IEnumerable<int> AtOnce(Action<JToken> load, JToken value)
        {
            load(value);
            yield break;
        }
    }

    /// <summary>A kind of work on a part: whether it is done, and how to make it so again.</summary>
    public sealed record PartWork(string key, Func<Part, bool> done, Action<Part> recall);

    /// <summary>Beyond this many seconds a frame no longer moves the job's clock, which is a float.</summary>
    const float LongestJob = 200_000;

    /// <summary>No count, length or angle of a real job comes near it.</summary>
    const float Largest = 10_000;

    List<Memory>? memories;
    List<PartWork>? works;

    /// <summary>The memory was made on a stage of another size, where its mat spots meant something else.</summary>
    bool otherStage;

    /// <summary>The part that was on the repair bench, and goes back there once the job goes on.</summary>
    Part? workedOn;

    /// <summary>In the order in which they come back.</summary>
    public List<Memory> Memories => memories ??=
    [
        new("found", SaveFound, LoadFound),
        new("job", SaveJob, LoadJob),
        new("parts", SaveParts, LoadParts),
        new("device", SaveDevice, LoadDevice),
        new("mat", SaveMat, LoadMat),
        new("paint", level.Styling.SavePaint, level.Styling.LoadPaint),
        new("stickers", level.Styling.SaveStickers, level.Styling.LoadStickers),
        new("bench", SaveBench, LoadBench),
        new("vacuum", () => level.Cleaning.Cup.vacFill, value => level.Cleaning.Cup.RecallVacuum(Amount(value, 1))),
    ];

    public List<PartWork> Works => works ??=
    [
        new("clean", part => part.dirt != null && part.dirtClean, level.Cleaning.RecallClean),
        new("repair", part => part.wasBroken && !part.broken, level.RepairBench.Mended),
        new("refinish", part => part is { refinish: true, refinished: true }, level.Refinishing.RecallRefinish),
        new("fit", part => part.fitted, RecallFit),
        new("paint", part => part.style.painted, part => part.style.painted = true),
        new("sticker", part => part.style.stuck, part => part.style.stuck = true),
    ];

    JArray SaveFound() => new(level.FoundItems.foundItems.Select(item => item.id));

    /// <summary>What has been found has left the job, and is looked for by nothing that comes after.</summary>
    void LoadFound(JToken all)
    {
        foreach (var id in (JArray)all)
            level.FoundItems.RecallFound(PartNamed(id));
    }

    JObject SaveJob() => new()
    {
        ["time"] = MathF.Min(level.time, LongestJob),
        ["awayFor"] = MathF.Min(level.awayFor, LongestJob),
        ["mistakes"] = level.stats.mistakes,
        ["replaced"] = level.stats.replaced,
        ["tearDone"] = level.Order.tearDone,
        ["refits"] = level.Moves.Refits,
        ["oldFirstBack"] = level.Marks.oldFirstBack,
        ["rebuildSwept"] = level.Cleaning.Shine.RebuildSwept,
        ["wrongPaint"] = level.Styling.wrongPaint,
        ["paintPick"] = level.Styling.paintPick,
        ["paintWant"] = level.Styling.WantedName,
        ["stage"] = new JArray(world.w, world.h),
        ["repairTiers"] = new JArray(level.RepairBench.repairTiers),
        ["paintAsk"] = (int)level.Styling.paintAsk,
        ["stickerAsk"] = (int)level.Styling.stickerAsk,
        ["swaps"] = new JArray(level.Order.SeatSwaps.Select(swap => new JArray(swap.a.Id, swap.b.Id))),
    };

    void LoadJob(JToken job)
    {
        level.time = Amount(job["time"], LongestJob);
        level.awayFor = MathF.Min(Amount(job["awayFor"], LongestJob), level.time);
        level.stats.mistakes = Count(job["mistakes"]);
        level.stats.replaced = Count(job["replaced"]);
        level.Order.tearDone = (bool?)job["tearDone"] ?? false;
        level.Moves.Refits = Count(job["refits"]);
        level.Marks.LoadJob(job);
        level.Cleaning.Shine.RebuildSwept = (bool?)job["rebuildSwept"] ?? false;
        level.Styling.LoadJob(job);
        level.RepairBench.repairTiers.Clear();
        level.RepairBench.repairTiers.AddRange((job["repairTiers"] as JArray ?? []).Select(Count));
        otherStage = Numbers(job["stage"]) is not [var w, var h] || MathF.Abs(w - world.w) > 0.5f || MathF.Abs(h - world.h) > 0.5f;
        LoadSwaps(job["swaps"] as JArray ?? []);
    }

    void LoadSwaps(JArray swaps)
    {
        // Twins swap while the device goes back together, so after the plan's links have come back.
        level.Order.TickPlanRelink();
        foreach (var swap in swaps)
        {
            var (a, b) = (PartNamed(swap[0]), PartNamed(swap[1]));
            level.Order.SwapSeats(a, b);
            level.Seat(a);
            level.Seat(b);
        }
    }

    JArray SaveParts() => new(level.parts.Select(SavePart));

    JObject SavePart(Part part)
    {
        var saved = new JObject { ["id"] = part.Id, ["wear"] = DeviceLook.WearLeft(part.obj) };
        if (Works.FindAll(work => work.done(part)) is { Count: > 0 } done)
            saved["done"] = new JArray(done.Select(work => work.key));
        if (part.told)
            saved["told"] = true;
        if (part.style.stickerCount > 0)
            saved["stickers"] = part.style.stickerCount;
        if (part.broken && level.RepairBench.RepairStage(part) > 0)
            saved["stage"] = level.RepairBench.RepairStage(part);
        return saved;
    }

    IEnumerable<int> LoadParts(JToken all)
    {
        foreach (var saved in (JArray)all)
        {
            var part = PartNamed(saved["id"]);
            part.told = (bool?)saved["told"] ?? false;
            part.style.stickerCount = Count(saved["stickers"]);
            level.RepairBench.repairStep[part.Id] = Count(saved["stage"]);
            foreach (var work in Works.Where(work => HasDone(saved, work.key)))
            {
                work.recall(part);
                yield return 0;
            }
            // The light that makes all new may have been on its way when the job was left.
            if ((level.Marks.AgesNoMore(part) ? 0 : Amount(saved["wear"] ?? 1, 1)) is < 1 and var wear)
                DeviceLook.SetWear(part.obj, wear);
        }
    }

    public static bool HasDone(JToken saved, string work) =>
        saved["done"] is JArray done && done.Any(key => work.Equals((key as JValue)?.Value));

    internal Part PartNamed(JToken? id) =>
        level.byId.GetValueOrDefault((string?)id ?? "") ?? throw new InvalidDataException($"no part \"{id}\"");

    static void RecallFit(Part part)
    {
        part.fitted = true;
        foreach (var film in Moves.GrimeFilms(part))
            film.Active = false;
    }

    JArray SaveDevice()
    {
        var (turn, offset) = (level.Script.Rest ?? level.device.LocalRotation, level.inner.LocalPosition);
        return new JArray(turn.X, turn.Y, turn.Z, turn.W, offset.X, offset.Y, offset.Z);
    }

    void LoadDevice(JToken saved)
    {
        if (Numbers(saved) is not { Length: >= 7 } pose)
            throw new InvalidDataException("the device has no pose");
        level.device.LocalRotation = TurnOf(pose);
        var offset = new Vector3(pose.AsSpan(4));
        if (Vector3.Distance(offset, level.inner.LocalPosition) > 2 * level.radius)
            throw new InvalidDataException("the device is off its stand");
        level.inner.LocalPosition = offset;
    }

    JArray SaveMat() =>
        new(level.Mat.deskOrder.Union(level.parts.Where(ToDish)).Where(part => !part.inDevice && !part.kept).Select(SaveOnMat));

    JObject SaveOnMat(Part part)
    {
        var saved = new JObject { ["id"] = part.Id };
        if (level.Mat.rolledOnMat.Contains(part))
            saved["rolled"] = true;
        if (!part.screw && part.rest.lay is var (turn, _))
            saved["lay"] = new JArray(turn.X, turn.Y, turn.Z, turn.W);
        if (part.spot is { } spot)
            saved["spot"] = new JArray(spot.x, spot.z, spot.yaw, spot.r, spot.hx, spot.hz, spot.h, spot.y, spot.baseY);
        if (part.rest.modesty < 1)
            saved["modesty"] = part.rest.modesty;
        return saved;
    }

    void LoadMat(JToken all)
    {
        foreach (var saved in (JArray)all)
        {
            var part = PartNamed(saved["id"]);
            part.inDevice = false;
            part.obj.SetParent(level.loose, keepWorldPose: true);
            level.Mat.Add(part);
            if ((bool?)saved["rolled"] == true)
                level.Mat.Roll(part);
            if (Numbers(saved["lay"]) is { Length: 4 } lay)
            {
                part.rest.lay = (TurnOf(lay), level.Mat.RestPoses.LayBox(part, TurnOf(lay)));
                part.rest.verts = null;
            }
            // Whatever a memory says, no part vanishes.
            if (saved["modesty"] is { } modesty)
                part.rest.modesty = MathF.Max(0.2f, Amount(modesty, most: 1));
            if (!otherStage && Numbers(saved["spot"]) is [var x, var z, var yaw, var r, var hx, var hz, var h, var y, var baseY])
                level.Mat.RecallSpot(part,
                    OnStage(new Spot { x = x, z = z, yaw = yaw, r = r, hx = hx, hz = hz, h = h, y = y, baseY = baseY }));
        }
        foreach (var part in level.Mat.deskOrder.ToList())
            Level.Snap(part, level.Mat.DeskXf(part));
    }

    /// <summary>Cleaning and refinishing go on where they were left; a puzzle is begun anew, by the player.</summary>
    JObject SaveBench()
    {
        if (level.RepairBench.benchPart is not { busy: false } part || Level.NextNeed(part) is not ("dirt" or "refinish"))
            return [];
        var picture = !part.HasDirt ? level.Refinishing.CoatOf(part)?.LevelsPng()
            : level.Cleaning.DirtOf(part) is { Rubbed: true } layer ? layer.RubbedPng() : null;
        if (picture != null)
            JobMemory.WritePicture(BenchFile(part), picture);
        return new JObject { ["id"] = part.Id, ["begun"] = picture != null };
    }

    void LoadBench(JToken saved)
    {
        if (saved["id"] is not { } id)
            return;
        workedOn = PartNamed(id);
        if ((bool?)saved["begun"] != true)
            return;
        byte[]? picture = JobMemory.ReadPicture(BenchFile(workedOn));
        if (workedOn.HasDirt)
            level.Cleaning.DirtOf(workedOn)?.RecallRubbed(picture);
        else
            level.Refinishing.CoatOf(workedOn)?.RecallLevels(picture);
    }

    string BenchFile(Part part) => $"bench_{level.parts.IndexOf(part)}.png";

    /// <summary>A part that is out of sight or under the desk could never be picked up again.</summary>
    Spot OnStage(Spot spot)
    {
        var at = world.Project(new Vector3(spot.x, spot.y, spot.z));
        bool seen = at.X >= 0 && at.X <= world.w && at.Y >= 0 && at.Y <= world.h;
        float reach = 2 * world.radius;
        bool sound = new[] { spot.r, spot.hx, spot.hz, spot.h, spot.y, spot.baseY }.All(length => length >= 0 && length <= reach);
        return seen && sound ? spot : throw new InvalidDataException("a part lies off the mat");
    }

    /// <summary>Each facet may be sound and the whole still a job that no player could have left so, or could finish.</summary>
    void CheckSteps()
    {
        var (torn, seated) = (level.Order.tearSet ?? level.Order.ChooseTearSet(), level.parts.Count(part => part.inDevice));
        // The last one left is worked on from its stand, and a job with nothing but a style wish takes nothing out.
        var (onlyOne, all) = (seated == 1, seated == level.parts.Count);
        bool fits = level.Order.tearDone
            ? torn.All(part => !part.inDevice || onlyOne || ((part.fitted || all) && !Level.HasIssue(part)))
            : !level.parts.Exists(part => part.wasBroken && !part.broken) && level.parts.Exists(Level.HasIssue);
        if (!fits)
            throw new InvalidDataException("its parts contradict its step");
    }

    static float Amount(JToken? saved, float most) =>
        ((float?)saved ?? 0) is >= 0 and var amount && amount <= most ? amount : throw new InvalidDataException($"{saved!.Path} is wild");

    static int Count(JToken? saved) => (int)Amount(saved, Largest);

    /// <summary>Null for anything but an array.</summary>
    internal static float[]? Numbers(JToken? saved)
    {
        float[]? numbers = (saved as JArray)?.Select(number => (float)number).ToArray();
        return numbers == null || numbers.All(number => MathF.Abs(number) <= Largest)
            ? numbers
            : throw new InvalidDataException("a number is wild");
    }

    internal static Quaternion TurnOf(float[] numbers)
    {
        var turn = new Quaternion(numbers[0], numbers[1], numbers[2], numbers[3]);
        return MathF.Abs(turn.Length() - 1) < 0.1f ? turn : throw new InvalidDataException($"{turn} is no rotation");
    }
}
