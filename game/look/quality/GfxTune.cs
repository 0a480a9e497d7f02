/*
 * Holds overrides that Quality reads with ??, so null leaves the tier's own choice. Quality takes
 * Tier in Choose and values such as Scale and Msaa in Apply, so a new value waits for the next
 * such call, while a mip bias is also set by Tick in each frame. Measure starts a countdown; Tick
 * runs it down, collects timings, and at the end writes a record and calls the waiting action.
 * While Active holds, Quality's judging of frames stands still.
 */
namespace Velmora.Look;

/// <summary>
/// The developer's graphics tuning: overrides of what the tiers choose, and measurements that go into "gfxtune.txt" together with
/// the settings and the machine, so that machines can be compared.
/// </summary>
public static class GfxTune
{
    public const float MeasureSeconds = 10;

    /// <summary>The first moment after the tap that starts a measurement doesn't count.</summary>
    public const float Settle = 0.5f;

    /// <summary>
    /// "auto" is an override as well: in Quality.Choose it beats the player's setting and "-tier",
    /// yet it doesn't make Active true.
    /// </summary>
    public static string? Tier;
    /// <summary>
    /// Scale is a share of the panel. Quality.Apply divides it by the surface's share and stops at
    /// 1: 0.6 on a surface of 0.75 gives 0.8, and 0.9 gives 1.
    /// </summary>
    public static float? Scale, Surface, Sharp, MipBias;
    public static int? Msaa, DustCap;
    public static bool? Lite, Fxaa, Bloom, Grain, HalfTextures, GradeUpscale;
    public static bool? DustBatch, DustFly, DustRelief, DustOneAxis, DustBigLayers, DustEdgeLight, DustSoftEdge;

    static readonly List<float> frames = [], gpu = [], cpu = [];
    static string where = "";
    static Action? done;
    static int lowestCap;

    static GfxTune() => App.Stopped += () =>
    {
        Clear();
        (Left, Last, done) = (0, "", null);
    };

    /// <summary>
    /// Asks whether a value is there, not what it is, so a switch set to false counts as tuned.
    /// </summary>
    public static bool Tuned =>
        (Scale ?? Surface ?? Sharp ?? MipBias ?? Msaa ?? DustCap) != null
        || (Lite ?? Fxaa ?? Bloom ?? Grain ?? HalfTextures ?? GradeUpscale) != null
        || (DustBatch ?? DustFly ?? DustRelief ?? DustOneAxis ?? DustBigLayers ?? DustEdgeLight ?? DustSoftEdge) != null;

    /// <summary>A developer is at work, so the tiers must not change by themselves.</summary>
    public static bool Active => Tier is not (null or "auto") || Tuned || Measuring;

    public static float Left { get; private set; }
    public static bool Measuring => Left > 0;

    /// <summary>The last result, for the cheat menu.</summary>
    public static string Last { get; private set; } = "";

    public static string FilePath => Files.InData("gfxtune.txt");

    /// <summary>Removes every override.</summary>
    public static void Clear()
    {
        // Tested before the fields are emptied: once MipBias is null, KeepMipBias does nothing and
        // the old bias would stay on the textures.
        if (MipBias != null)
            ApplyMipBias(0);
        Tier = null;
        Scale = Surface = Sharp = MipBias = null;
        Msaa = DustCap = null;
        Lite = Fxaa = Bloom = Grain = HalfTextures = GradeUpscale = null;
        DustBatch = DustFly = DustRelief = DustOneAxis = DustBigLayers = DustEdgeLight = DustSoftEdge = null;
    }

    /// <summary>Notes every override; the action that it gives brings them back.</summary>
    public static Action Remember()
    {
        // Tuples copy the values, so later changes to the fields don't reach them. Bringing them
        // back sets fields only; Quality has to apply them anew.
        var picture = (Tier, Scale, Surface, Sharp, MipBias, Msaa, Lite, Fxaa, Bloom, Grain, HalfTextures, GradeUpscale);
        var dust = (DustCap, DustBatch, DustFly, DustRelief, DustOneAxis, DustBigLayers, DustEdgeLight, DustSoftEdge);
        return () =>
        {
            (Tier, Scale, Surface, Sharp, MipBias, Msaa, Lite, Fxaa, Bloom, Grain, HalfTextures, GradeUpscale) = picture;
            (DustCap, DustBatch, DustFly, DustRelief, DustOneAxis, DustBigLayers, DustEdgeLight, DustSoftEdge) = dust;
        };
    }

    /// <summary>For all textures, those loaded later too.</summary>
    public static void ApplyMipBias(float bias) => Texture.SharedMipBias = bias;

    /// <summary>
    /// A call during a measurement starts it over, and the earlier action is dropped uncalled.
    /// </summary>
    public static void Measure(string at, Action? done)
    {
        (where, GfxTune.done, Left, lowestCap) = (at, done, MeasureSeconds + Settle, int.MaxValue);
        frames.Clear();
        gpu.Clear();
        cpu.Clear();
    }

    public static void Tick(float dt)
    {
        KeepMipBias();
        if (!Measuring)
            return;
        Left -= dt;
        // The frame that crosses into the measured time counts in full: with frames of 0.2 s, Left
        // goes 10.3, 10.1, 9.9, and the third is the first one recorded.
        if (Left > MeasureSeconds)
            return;

        Record(dt);
        if (Left > 0)
            return;
        // Set before the action runs, so that the action may call Measure for a next run and keep
        // its new countdown.
        Left = 0;
        Finish();
        done?.Invoke();
    }

    /// <summary>Notes how the present settings look to the eye.</summary>
    public static void Rate(string verdict, string at)
    {
        Last = Lang.Tr("Đã ghi đánh giá: ", "Rated: ") + verdict;
        WriteRecord(at, "rate " + verdict);
    }

    public static void Write(string line)
    {
        Log.Info("[gfxtune] " + line);
        if (Failure(() => File.AppendAllText(FilePath, line + "\n")) is { } why)
            Log.Warn("[gfxtune] not written: " + why);
    }

    public static string Report()
    {
        string records = "";
        if (File.Exists(FilePath) && Failure(() => records = File.ReadAllText(FilePath)) is { } why)
            records = $"(gfxtune.txt: {why})";
        return $"Device: {Device()}\n{records}";
    }

    public static void ClearReport()
    {
        if (Failure(() => File.Delete(FilePath)) is { } why)
            Log.Warn("[gfxtune] not cleared: " + why);
        Last = "";
    }

    public static string Device() =>
        $"{Quality.Hardware.Model} · {Quality.Hardware.GpuName} · {Gpu.Api} · RAM {Quality.Hardware.MemoryMb} MB · " +
        $"{Quality.Panel.w}x{Quality.Panel.h} · build {Resources.Text("build_id")?.Trim()}";

    /// <summary>
    /// Reads mostly what is in force rather than the overrides, so a record also shows what the
    /// tier chose by itself.
    /// </summary>
    public static string Describe()
    {
        float share = Quality.SceneShare;
        string[] settings =
        [
            Quality.Tier + (Quality.Choice == "auto" ? " (auto)" : ""),
            $"{Lang.Tr("cảnh", "scene")} {share:0.00} = {MathF.Round(share * Quality.Panel.w)}×{MathF.Round(share * Quality.Panel.h)}",
            $"UI {Quality.SurfaceShare:0.00}",
            $"MSAA {Quality.Msaa}x",
            $"Lite {Mark(LookPost.Lite)}",
            $"FXAA {Mark(LookPost.Fxaa)}",
            $"Bloom {Mark(LookPost.BloomAllowed)}",
            $"Grain {Mark(!LookPost.NoGrain)}",
            $"Tex ½ {Mark(Texture.SkippedMips > 0)}",
            $"Sharp {LookPost.SharpNow:0.00}",
            $"{Lang.Tr("Phóng ở grade", "Grade upscale")} {Mark(LookPost.UpscaleInGrade)}",
            $"Mip bias {Texture.SharedMipBias:0.0}",
            DustQuality.Describe(),
        ];
        return string.Join(" · ", settings) + (Tuned ? Lang.Tr(" · đã chỉnh", " · tuned") : "");
    }

    public static string Mark(bool on) => on ? "✓" : "✗";

    /// <summary>The upper middle of an even count; 0 of none.</summary>
    public static float Median(IReadOnlyCollection<float> values) => values.Order().ElementAtOrDefault(values.Count / 2);

    static void KeepMipBias()
    {
        if (MipBias is { } bias)
            ApplyMipBias(bias);
    }

    static void Record(float dt)
    {
        frames.Add(dt);
        // A target of 0 or less is passed over, as it would win the minimum.
        if (App.FrameRateTarget > 0)
            lowestCap = Math.Min(lowestCap, App.FrameRateTarget);
        if (FrameTiming.Capture() is not { } timing)
            return;
        cpu.Add(timing.CpuMs);
        // Zeros are left out, or they would pull the median down.
        if (timing.GpuMs > 0)
            gpu.Add(timing.GpuMs);
    }

    static void Finish()
    {
        // Frames over their total time, not the mean of single rates: 0.01 s and 0.03 s give 2 /
        // 0.04 = 50, where the mean would be 67.
        float fps = frames.Sum() is > 0 and var seconds ? frames.Count / seconds : 0;
        string cap = lowestCap == int.MaxValue ? "-" : lowestCap.ToString();
        string gpuTime = gpu.Count == 0 ? "-" : $"{Median(gpu):0.0} ms";
        // Max throws on an empty list, but Tick records a frame before it comes here.
        Last = $"fps {fps:0.0} (cap {cap}) · GPU {gpuTime} · CPU {Median(cpu):0.0} ms · " +
            $"{Lang.Tr("tệ nhất", "worst")} {frames.Max() * 1000:0} ms";
        WriteRecord(where, Last);
    }

    static void WriteRecord(string at, string result) =>
        Write($"{DateTime.Now:yyyy-MM-dd HH:mm:ss}\t{at}\t{Describe()}\t{result}\t{Device()}");

    /// <summary>
    /// Gives null on success, else the error's message. Exceptions of other kinds go through to the
    /// caller.
    /// </summary>
    static string? Failure(Action fileWork)
    {
        try
        {
            fileWork();
            return null;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return fault.Message;
        }
    }
}
