/*
 * Start chooses a plan, copies its sources, station count and tier into fields, then resets
 * handling, tuning and sound and begins the lessons. The plan has to be in place before
 * ResetTuning, which sizes its arrays by src and takes the pointer, the antenna and the first
 * level from the plan. From there Tick moves the round on, while Progress and BoardStatus only
 * read the catches. The volt flag, set in Start, picks the wording of the texts.
 */
namespace Velmora.MiniGames.Radio;

/// <summary>
/// The radio puzzle: turn the knob until the meter shows green, and hold it there until the station is caught. In any device
/// that is no radio, the same puzzle is a power supply whose trimmer sets voltages. This file sets it up and holds its texts.
/// </summary>
public sealed partial class RadioGame : MiniGame
{
    const float FullVolts = 12;

    public static readonly IReadOnlySet<string> RadioDevices =
        new HashSet<string>
        {
            "boombox", "cdboombox", "yellowboombox", "pinkcassette", "karaokeradio", "walkietalkie", "fieldcom", "tealtv",
        };

    internal Plan plan = new();
    internal List<Source> src = [];
    internal int n;
    internal int tier;
    internal bool volt;
    internal bool hasAnt;

    readonly KeptText<(bool Volt, int Caught, int Of)> status = new(now => now.Volt
        ? L.T("Mini.Radio/P0_P1_Circuits", "{[p0]}/{[p1]} circuits", now.Caught, now.Of)
        : L.T("Mini.Radio/P0_P1_Stations", "{[p0]}/{[p1]} stations", now.Caught, now.Of));

    public override string Key => "radio";

    public Plan CurrentPlan => plan;

    public override string Title => volt
        ? L.T("Mini.Radio/Balance_The_Voltage", "Balance the voltage")
        : L.T("Mini.Radio/Align_The_Tuner", "Align the tuner");

    public override string? BoardStatus => Won ? null : status.For((volt, Caught, n));

    /// <summary>
    /// With no stations 0 / 0 would be NaN, hence the zero; the cast keeps integer division from
    /// cutting 2 of 3 down to 0.
    /// </summary>
    public override float Progress() => n == 0 ? 0 : (float)Caught / n;

    public override void Start(int job, int variant)
    {
        volt = !RadioDevices.Contains(MiniGames.DeviceKey ?? "");
        // A pinned board settles the plan alone; job and variant count only without one.
        plan = IsPinned(MiniGames.Board) ? BoardPlan(MiniGames.Board) : MakePlan(Tiers.PuzzleJob(job, variant), antenna: !volt);
        (src, n, tier) = (plan.src, plan.n, plan.tier);
        hasAnt = src.Exists(source => source.antenna);
        Won = false;
        demoOn = false;
        acts = null;
        ResetHandling();
        ResetTuning();
        ResetSound();
        LessonsStart();
    }

    /// <summary>
    /// Maps the band evenly onto 0 to FullVolts: its lower edge gives 0 V and its middle 6 V.
    /// </summary>
    static float Volts(float f) => (f - BAND_LO) / Band * FullVolts;

    /// <summary>
    /// Catch marks the station before it asks for this text, so left excludes it. It is at least 1,
    /// as the last catch wins instead.
    /// </summary>
    string CaughtText(float f, int left) => volt
        ? L.Tr("Chỉnh xong mạch {[p0]} V! Còn {[p1]} mạch", "Circuit set at {[p0]} V! {[p1]} to go", F1(Volts(f)), left)
        : L.T("Mini.Radio/Got_P0_MHz_P1_To", "Got {[p0]} MHz! {[p1]} to go", F1(f), left);

    string WhistleText => volt
        ? L.T("Mini.Radio/Just_A_Ripple_Not_Steady", "Just a ripple, not steady")
        : L.T("Mini.Radio/Just_A_Whistle_Not_A", "Just a whistle, not a station");

    string TooWeakText => volt
        ? L.T("Mini.Radio/Too_Weak_Try_Turning_The", "Too weak: try turning the antenna")
        : L.T("Mini.Radio/Too_Weak_Radio", "Too weak: try turning the antenna");

    string AlreadyCaughtText => volt
        ? L.Tr("Mạch này chỉnh rồi, chỉnh mạch khác", "Already set: find another")
        : L.T("Mini.Radio/Already_Caught_Find_Another", "Already caught: find another");
}
