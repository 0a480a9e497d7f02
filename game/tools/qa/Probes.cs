namespace Velmora.Tools;

/// <summary>The probes that the command line can ask for, each with the folder for its findings.</summary>
public static class Probes
{
    /// <summary>How each probe is put on the flow's node, by its name. Each adds its own line.</summary>
    static readonly Dictionary<string, Action<GameFlow, ProbeOrder>> Makers = new()
    {
        ["BenchProbe"] = (flow, order) => flow.Node.Add(new BenchProbe(flow, order)),
        ["DropProbe"] = (flow, order) => flow.Node.Add(new DropProbe(flow, order)),
        ["EndingProbe"] = (flow, order) => flow.Node.Add(new EndingProbe(flow, order)),
        ["FeelProbe"] = (flow, order) => flow.Node.Add(new FeelProbe(flow, order)),
        ["FinaleProbe"] = (flow, order) => flow.Node.Add(new FinaleProbe(flow, order)),
        ["FlashProbe"] = (flow, order) => flow.Node.Add(new FlashProbe(flow, order)),
        ["FrameWatch"] = (flow, order) => flow.Node.Add(new FrameWatch(flow, order)),
        ["MatProbe"] = (flow, order) => flow.Node.Add(new MatProbe(flow, order)),
        ["MiniProbe"] = (flow, order) => flow.Node.Add(new MiniProbe(flow, order)),
        ["PersonaRun"] = (flow, order) => flow.Node.Add(new PersonaRun(flow, order)),
        ["AutoBtnProbe"] = (flow, order) => flow.Node.Add(new AutoBtnProbe(flow, order)),
        ["DirtBench"] = (flow, order) => flow.Node.Add(new DirtBench(flow, order)),
        ["LeakProbe"] = (flow, order) => flow.Node.Add(new LeakProbe(flow, order)),
        ["ResumeProbe"] = (flow, order) => flow.Node.Add(new ResumeProbe(flow, order)),
        ["StressProbe"] = (flow, order) => flow.Node.Add(new StressProbe(flow, order)),
        ["IconProbe"] = (flow, order) => flow.Node.Add(new IconProbe(flow, order)),
        ["PerfProbe"] = (flow, order) => flow.Node.Add(new PerfProbe(flow, order)),
        ["PhaseProbe"] = (flow, order) => flow.Node.Add(new PhaseProbe(flow, order)),
        ["TexelProbe"] = (flow, order) => flow.Node.Add(new TexelProbe(flow, order)),
        ["TicketProbe"] = (flow, order) => flow.Node.Add(new TicketProbe(flow, order)),
        ["ReviewProbe"] = (flow, order) => flow.Node.Add(new ReviewProbe(flow, order)),
        ["UiProbe"] = (flow, order) => flow.Node.Add(new UiProbe(flow, order)),
        ["ScrewProbe"] = (flow, order) => flow.Node.Add(new ScrewProbe(flow, order)),
    };

    static readonly (string option, string probe)[] Plain =
    [
        ("-matprobe", "MatProbe"), ("-dropcheck", "DropProbe"), ("-benchcheck", "BenchProbe"), ("-stress", "StressProbe"),
        ("-flashcheck", "FlashProbe"), ("-framewatch", "FrameWatch"), ("-screwcheck", "ScrewProbe"), ("-perfcheck", "PerfProbe"),
        ("-phaseperf", "PhaseProbe"), ("-ticketcheck", "TicketProbe"), ("-autobtncheck", "AutoBtnProbe"), ("-resumecheck", "ResumeProbe"),
        ("-finalecheck", "FinaleProbe"), ("-iconcheck", "IconProbe"), ("-miniplay", "MiniProbe"), ("-endingcheck", "EndingProbe"),
        ("-feelcheck", "FeelProbe"), ("-leakcheck", "LeakProbe"), ("-dirtbench", "DirtBench"), ("-persona", "PersonaRun"),
        ("-texelsweep", "TexelProbe"),
    ];

    static readonly string[] UiModes = ["sheet", "paint", "hud", "style", "planar", "lesson", "pry", "bloom", "scroll"];

    /// <summary>A switch without its values asks for nothing.</summary>
    public static IEnumerable<ProbeOrder> Asked() => Early().Concat(Later());

    /// <summary>Those that must be there before the flow boots.</summary>
    public static void AddEarly(GameFlow flow) => Make(flow, Early());

    public static void Add(GameFlow flow) => Make(flow, Later());

    static IEnumerable<ProbeOrder> Early()
    {
        if (Switches.Value("-reviewcheck", 1) is { } dir)
            yield return new("ReviewProbe", dir) { mode = Switches.Value("-reviewcheck") };
    }

    static IEnumerable<ProbeOrder> Later()
    {
        foreach (var (option, probe) in Plain)
        {
            if (Switches.Value(option) is { } value)
            {
                yield return option switch
                {
                    "-stress" => Stress(probe, value),
                    "-persona" => new(probe, Switches.Value("-personaOut") ?? ProbeRun.Findings("persona"))
                    {
                        jobs = [.. value.Split(',').SelectMany(JobsOf)],
                    },
                    _ => new(probe, value) { shots = !Switches.Has("-benchnoshots") },
                };
            }
        }
        foreach (string mode in UiModes)
        {
            if (Switches.Value($"-{mode}check") is { } dir)
                yield return new("UiProbe", dir) { mode = mode };
        }
    }

    static ProbeOrder Stress(string probe, string ranges) => new(probe, Switches.Value("-stressdir") ?? ProbeRun.Findings("stress"))
    {
        jobs = [.. ranges.Split(',').SelectMany(JobsOf)],
        minutes = Switches.Float("-stressmin", float.NaN) is var minutes && !float.IsNaN(minutes) ? minutes : null,
        seed = Whole(Switches.Value("-stressseed")),
        fps = Whole(Switches.Value("-stressfps")),
        injectFaults = Switches.Has("-stresswd"),
        hitches = Switches.Has("-stresshitch"),
    };

    /// <summary>"3" or "3-5".</summary>
    static IEnumerable<int> JobsOf(string range)
    {
        string[] ends = range.Split('-');
        if (Whole(ends[0]) is not { } first)
            return [];
        return Enumerable.Range(first, Math.Max(0, (Whole(ends.ElementAtOrDefault(1)) ?? first) - first + 1));
    }

    static int? Whole(string? word) => int.TryParse(word, out int number) ? number : null;

    static void Make(GameFlow flow, IEnumerable<ProbeOrder> orders)
    {
        foreach (ProbeOrder order in orders)
        {
            if (Makers.TryGetValue(order.Probe, out var make))
                make(flow, order);
            else
                Log.Warn($"[probe] this build has no {order.Probe}");
        }
    }
}
