using System.Diagnostics;

namespace Velmora.Look;

// What all layers share: the command line's switches and the counters. The "Old" switches choose an earlier way of doing a step.
public sealed partial class Dirt
{
    public static bool NoRepack, NoReach, CheckFar, NoRays, VerifyRegions, FixedSize, HardCut, NoSpill, Wipe3DOff, BladeFaceFilter;
    public static bool OldStamp, OldWipeUpload, OldDustArg, OldGloss, OldTexelArrays, OldWearUpload, OldWear, OldCompose, OldUpload;
    public static bool OldPad, OldScraper, OldBack, BackByTouch;

    /// <summary>Where a dirty part carries no dirt, it stays worn and hazy until it is clean.</summary>
    public static bool OldBare;

    public static float Wipe3DScale, BladeDepthK, SharedSepSteps;

    /// <summary>Whether plain dust is laid on the surface instead of being painted flat; unset, it is.</summary>
    public static bool? Paint3DOverride;

    // They only grow: a reader takes differences.
    [Lasts(As.Count)] public static double UpdateMs, ComposeMs, UploadMs, WrapMs, Wipe3DMs;
    [Lasts(As.Count)] public static long UploadBytes, NearTexels, FarTexels;
    [Lasts(As.Count)] public static int TiledRedos, Stamps, Wipe3DCount, verifyRuns, verifyBad;
    public static RectInt LastRegion;

    /// <summary>Milliseconds of the builds' stages on the main thread.</summary>
    public static readonly OrderedDictionary<string, double> Prof = [];

    static Dirt()
    {
        ReadSwitches();
        App.Starting += ReadSwitches;
        App.Stopped += () =>
        {
            Prof.Clear();
            LastRegion = default;
        };
    }

    public static string ProfText => string.Join(", ", Prof.Select(stage => $"{stage.Key} {stage.Value:0}"));

    internal static double MsSince(long timestamp) => Stopwatch.GetElapsedTime(timestamp).TotalMilliseconds;

    static void ReadSwitches()
    {
        NoRepack = Switches.Has("-norepack");
        NoReach = Switches.Has("-noreach");
        CheckFar = Switches.Has("-reachcheck");
        NoRays = Switches.Has("-norays");
        VerifyRegions = Switches.Has("-dirtverify");
        FixedSize = Switches.Has("-dirt256");
        HardCut = Switches.Has("-hardcut");
        NoSpill = Switches.Has("-nospill");
        Wipe3DOff = Switches.Has("-oldwipe");
        BladeFaceFilter = Switches.Has("-bladeface");
        OldStamp = OldWipeUpload = Switches.Has("-oldstamp");
        OldDustArg = Switches.Has("-olddust");
        OldGloss = Switches.Has("-oldgloss");
        OldTexelArrays = Switches.Has("-oldtpu");
        OldWear = OldWearUpload = Switches.Has("-oldwear");
        OldCompose = Switches.Has("-oldcompose");
        OldUpload = Switches.Has("-oldupload");
        OldPad = Switches.Has("-oldpad");
        OldScraper = Switches.Has("-oldscraper");
        OldBack = Switches.Has("-oldback");
        OldBare = Switches.Has("-oldbare");
        DirtStampBurst.Enabled = !Switches.Has("-noburst");
        Wipe3DScale = ReadArg("-wipe3dscale", 0.85f);
        BladeDepthK = ReadArg("-bladedepth", 2);
        (BackByTouch, SharedSepSteps, Paint3DOverride) = (true, 3, null);
    }

    static float ReadArg(string name, float otherwise) => Switches.Float(name, otherwise) is > 0 and var value ? value : otherwise;
}
