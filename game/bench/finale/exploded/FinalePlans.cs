using System.Globalization;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>The exploded views that the workshop has planned ahead, by device key and a hash of all that they rest on.</summary>
public static class FinalePlans
{
    public const string Resource = "FinalePlans";
    public const int Version = 7;

    /// <summary>The first so many jobs should have one.</summary>
    public const int Levels = 100;

    /// <summary>What a job's plan may change without changing its exploded view.</summary>
    static readonly string[] OfNoAccount =
    [
        "lv", "role", "intro", "noHoles", "screwBlink", "noHoleOn", "paintMore", "holeSize", "holeDark", "holeRim", "holeCore",
        "holeNudge", "holeAdd", "holeColor", "holeScale", "winTune",
    ];
    static readonly string[] OfNoAccountInTask = ["noLesson", "skipBare", "toolSkin"];
    static readonly string[] OfNoAccountInRepair = ["board", "tier", "puzzle", "fault", "faultVi", "teach", "noTeach"];

    /// <summary>Without the members that aren't set, so that a new one leaves the hashes of all other plans alone.</summary>
    static readonly JsonSerializer Sparse = new() { DefaultValueHandling = DefaultValueHandling.Ignore };

    static Dictionary<string, Plan>? loaded;

    static FinalePlans() => App.Stopped += Reload;

    public static IReadOnlyDictionary<string, Plan> All => loaded ??= Read();

    public static void Warm() => _ = All;

    public static void Reload() => loaded = null;

    public static Plan? For(string? key, string? hash) => key == null || hash == null ? null : All.GetValueOrDefault($"{key}|{hash}");

    /// <summary>64 bits of FNV-1a over the text's 16-bit units.</summary>
    public static string Hash(string s) => s.Aggregate(0xcbf29ce484222325, (hash, unit) => (hash ^ unit) * 0x100000001b3).ToString("x16");

    /// <summary>Of a job as it is once its plan has been applied, before look, dirt and tools have touched it.</summary>
    public static string FinaleHash(Level level)
    {
        var data = level.data;
        var text =
            new StringBuilder(FormattableString.Invariant($"{Version}|{data.key}|{data.glbHash}|{data.showFront}|{data.startTurnZ}"));
        if (data.startRot != null)
            text.Append("|s" + Numbers("0.####", data.startRot));
        if (data.finishRot != null)
            text.Append("|f" + Numbers("0.####", data.finishRot));
        foreach (var part in level.parts)
            text.Append($"|{part.Id}{(part.screw ? '*' : ' ')}{Numbers(part.outDir)}");
        foreach (var (node, mesh) in level.parts.SelectMany(part => Level.MeshesUnder(part.obj, withHidden: true)))
        {
            if (!node.Name.Contains("(dirt)") && !node.Name.Contains("twin"))
                text.Append($"|{mesh.VertexCount}:{Numbers(mesh.Bounds.Size)}");
        }
        return Hash($"{text}|{(level.plan == null ? "-" : WhatCounts(level.plan))}");
    }

    static string Numbers(Vector3 vector) => Numbers("0.###", [vector.X, vector.Y, vector.Z]);

    /// <summary>A zero has no sign here: which one a sum gives differs between processors.</summary>
    static string Numbers(string format, float[] numbers) =>
        string.Join(',', numbers.Select(number => number.ToString(format, CultureInfo.InvariantCulture)).Select(s => s == "-0" ? "0" : s));

    static string WhatCounts(LevelPlan.Entry plan)
    {
        var entry = JObject.FromObject(plan, Sparse);
        Drop(entry, OfNoAccount);
        foreach (var task in entry["tasks"]?.OfType<JObject>() ?? [])
            Drop(task, task.ContainsKey("game") ? [.. OfNoAccountInTask, .. OfNoAccountInRepair] : OfNoAccountInTask);
        return entry.ToString(Formatting.None);

        static void Drop(JObject from, string[] members) => Array.ForEach(members, member => from.Remove(member));
    }

    static Dictionary<string, Plan> Read()
    {
        try
        {
            return JsonConvert.DeserializeObject<Store>(Resources.Text(Resource) ?? "{}") is { version: Version, plans: { } plans }
                ? plans : [];
        }
        catch (JsonException fault)
        {
            Log.Warn("[explode] FinalePlans.json unreadable: " + fault.Message);
            return [];
        }
    }

    public sealed class Store
    {
        public int version;
        public Dictionary<string, Plan>? plans = [];
    }

    public sealed class Plan
    {
        public string? hash;

        /// <summary>The desk lift in device radii, and the seconds at which it is fully up and starts down.</summary>
        public float table, rise, fall;

        /// <summary>How many pairs of parts still clip.</summary>
        public int left;

        /// <summary>Delay and scale of travel, for the parts that differ from the usual.</summary>
        public Dictionary<string, float[]>? parts;
    }
}
