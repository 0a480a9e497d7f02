/*
 * Turns command-line switches into orders, and orders into probes that are added to the flow's
 * node. Early and Later read the switches and yield the orders; AddEarly and Add pass them to
 * Make, which looks up the maker by the probe's name. Asked joins both lists without making
 * anything. The orders are yielded lazily, so the switches are read anew on each pass.
 */
namespace Velmora.Tools;

/// <summary>The probes that the command line can ask for, each with the folder for its findings.</summary>
public static class Probes
{
    /// <summary>By the name that an order gives.</summary>
    static readonly Dictionary<string, Func<GameFlow, ProbeOrder, Probe>> Makers = new()
    {
        ["AutoBtnProbe"] = (flow, order) => new AutoBtnProbe(flow, order),
        ["BenchProbe"] = (flow, order) => new BenchProbe(flow, order),
        ["DirtBench"] = (flow, order) => new DirtBench(flow, order),
        ["DropProbe"] = (flow, order) => new DropProbe(flow, order),
        ["EndingProbe"] = (flow, order) => new EndingProbe(flow, order),
        ["FeelProbe"] = (flow, order) => new FeelProbe(flow, order),
        ["FinaleProbe"] = (flow, order) => new FinaleProbe(flow, order),
        ["FlashProbe"] = (flow, order) => new FlashProbe(flow, order),
        ["FrameWatch"] = (flow, order) => new FrameWatch(flow, order),
        ["HastyProbe"] = (flow, order) => new HastyProbe(flow, order),
        ["IconProbe"] = (flow, order) => new IconProbe(flow, order),
        ["LeakProbe"] = (flow, order) => new LeakProbe(flow, order),
        ["MatProbe"] = (flow, order) => new MatProbe(flow, order),
        ["MiniProbe"] = (flow, order) => new MiniProbe(flow, order),
        ["PerfProbe"] = (flow, order) => new PerfProbe(flow, order),
        ["PersonaRun"] = (flow, order) => new PersonaRun(flow, order),
        ["PhaseProbe"] = (flow, order) => new PhaseProbe(flow, order),
        ["ResumeProbe"] = (flow, order) => new ResumeProbe(flow, order),
        ["ReviewProbe"] = (flow, order) => new ReviewProbe(flow, order),
        ["ScrewProbe"] = (flow, order) => new ScrewProbe(flow, order),
        ["SightProbe"] = (flow, order) => new SightProbe(flow, order),
        ["StressProbe"] = (flow, order) => new StressProbe(flow, order),
        ["TexelProbe"] = (flow, order) => new TexelProbe(flow, order),
        ["TicketProbe"] = (flow, order) => new TicketProbe(flow, order),
        ["UiProbe"] = (flow, order) => new UiProbe(flow, order),
    };

    /// <summary>
    /// Each probe named here needs an entry of the same name in Makers, or Make throws when its
    /// switch is given. The order of the rows, not that of the command line, decides which probe is
    /// added first.
    /// </summary>
    static readonly (string option, string probe)[] Plain =
    [
        ("-matprobe", "MatProbe"), ("-dropcheck", "DropProbe"), ("-benchcheck", "BenchProbe"), ("-stress", "StressProbe"),
        ("-flashcheck", "FlashProbe"), ("-framewatch", "FrameWatch"), ("-screwcheck", "ScrewProbe"), ("-perfcheck", "PerfProbe"),
        ("-phaseperf", "PhaseProbe"), ("-ticketcheck", "TicketProbe"), ("-autobtncheck", "AutoBtnProbe"), ("-resumecheck", "ResumeProbe"),
        ("-finalecheck", "FinaleProbe"), ("-iconcheck", "IconProbe"), ("-miniplay", "MiniProbe"), ("-endingcheck", "EndingProbe"),
        ("-feelcheck", "FeelProbe"), ("-leakcheck", "LeakProbe"), ("-dirtbench", "DirtBench"), ("-persona", "PersonaRun"),
        ("-texelsweep", "TexelProbe"), ("-sightcheck", "SightProbe"), ("-hastycheck", "HastyProbe"),
    ];

    /// <summary>
    /// Each word is both part of a switch and the mode of the order: "hud" is asked for by
    /// -hudcheck and reaches UiProbe as mode "hud".
    /// </summary>
    static readonly string[] UiModes = ["sheet", "paint", "hud", "style", "planar", "lesson", "pry", "bloom", "scroll"];

    /// <summary>A switch without its values asks for nothing.</summary>
    public static IEnumerable<ProbeOrder> Asked() => Early().Concat(Later());

    /// <summary>Those that must be there before the flow boots.</summary>
    public static void AddEarly(GameFlow flow) => Make(flow, Early());

    /// <summary>
    /// Leaves out the early ones, so a caller that wants every probe needs AddEarly as well.
    /// </summary>
    public static void Add(GameFlow flow) => Make(flow, Later());

    static IEnumerable<ProbeOrder> Early()
    {
        // The switch carries two things, the mode and the folder. Without the folder there is no
        // order, whatever the mode.
        if (Switches.Value("-reviewcheck", 1) is { } dir)
            yield return new("ReviewProbe", dir) { mode = Switches.Value("-reviewcheck") };
    }

    static IEnumerable<ProbeOrder> Later()
    {
        foreach (var (option, probe) in Plain)
        {
            // Several switches may be given at once, and each yields an order of its own.
            if (Switches.Value(option) is { } value)
            {
                // For most switches the value is the folder. For -stress and -persona it is a list
                // of jobs, so "3,5-7" gives 3, 5, 6 and 7, and the folder comes from a separate
                // switch or from ProbeRun.Findings. The lenient reading drops words that are no
                // number, and a backward range such as "7-5" gives no jobs. -benchnoshots turns
                // shots off for all probes of the last case, not only for BenchProbe.
                yield return option switch
                {
                    "-stress" => Stress(probe, value),
                    "-persona" => new(probe, Switches.Value("-personaOut") ?? ProbeRun.Findings("persona"))
                    {
                        jobs = JobList.Lenient(value),
                    },
                    _ => new(probe, value) { shots = !Switches.Has("-benchnoshots") },
                };
            }
        }
        // One UiProbe for each mode asked for, so two such switches add two probes.
        foreach (string mode in UiModes)
        {
            if (Switches.Value($"-{mode}check") is { } dir)
                yield return new("UiProbe", dir) { mode = mode };
        }
    }

    /// <summary>
    /// The defaults of 4 minutes and seed 1 hold only while their switches are absent, which is why
    /// Value is compared with null first. Once a switch is there, its own number counts, even a 0.
    /// </summary>
    static ProbeOrder Stress(string probe, string ranges) => new(probe, Switches.Value("-stressdir") ?? ProbeRun.Findings("stress"))
    {
        jobs = JobList.Lenient(ranges),
        minutes = Switches.Value("-stressmin") == null ? 4 : Switches.Float("-stressmin", 0),
        seed = Switches.Value("-stressseed") == null ? 1 : Switches.Int("-stressseed", 0),
        fps = Switches.Int("-stressfps", 0),
        injectFaults = Switches.Has("-stresswd"),
        hitches = Switches.Has("-stresshitch"),
    };

    static void Make(GameFlow flow, IEnumerable<ProbeOrder> orders)
    {
        // Each probe is made and added before the next order is read. An unknown name throws here
        // and leaves the earlier probes in place.
        foreach (var order in orders)
            flow.Node.Add(Makers[order.Probe](flow, order));
    }
}
