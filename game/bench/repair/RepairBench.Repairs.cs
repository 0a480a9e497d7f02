using System.Globalization;

namespace Velmora.Bench;

using Velmora.MiniGames;

// Mending a broken part: which puzzle, how hard, which of its rules are new, and what follows when it is solved.
public sealed partial class RepairBench
{
    static readonly Colour MendSparkle = new(1, 241 / 255f, 184 / 255f, 1);

    /// <summary>The puzzles of repairs for which nothing else is given.</summary>
    static readonly string[] MiniKeys = MiniGames.Keys;

    /// <summary>The parts that a device's wires can lead to, by id.</summary>
    static readonly string[] Driven = ["bells", "motor", "magazine", "bulb"];

    /// <summary>What heats a device, by its part's id.</summary>
    public const string Heater = "heater";

    /// <summary>A repair puzzle is open for the bench part.</summary>
    public bool taskOpen { get; private set; }

    /// <summary>The tier of each repair stage finished so far; the pay goes by it.</summary>
    public readonly List<int> repairTiers = [];

    /// <summary>The stage that each part's repair has reached, by part id.</summary>
    public readonly Dictionary<string, int> repairStep = [];
    public readonly List<RepairState> repairsNow = [];
    Dictionary<string, RepairState>? repairPlan;

    /// <summary>A puzzle that ended while its part was still flying to the bench.</summary>
    (Part part, bool bought)? landRepair;

    /// <summary>One whose puzzle was left meanwhile goes back as soon as it has arrived.</summary>
    Part? leftEarly;

    public string DeviceKey => level.data.AssetKey;

    /// <summary>The first repair record of each part, by id.</summary>
    public IReadOnlyDictionary<string, RepairState> RepairPlan =>
        repairPlan ??= (level.data.game?.repairs ?? []).Where(repair => repair?.id != null).DistinctBy(repair => repair.id)
            .ToDictionary(repair => repair.id!);

    /// <summary>The stages of a part's repair, in order.</summary>
    public List<RepairState> RepairsOf(string id) => RepairsInto(id, []);

    public List<RepairState> RepairsInto(string id, List<RepairState> into)
    {
        into.Clear();
        if (level.data.game?.repairs is not { } repairs)
            return into;
        foreach (var repair in repairs)
        {
            if (repair?.id == id)
                into.Add(repair);
        }
        return into;
    }

    public int RepairStage(Part part) => repairStep.GetValueOrDefault(part.Id);

    public RepairState? CurrentRepair(Part part)
    {
        var stages = RepairsInto(part.Id, repairsNow);
        return stages.Count == 0 ? null : stages[Math.Clamp(RepairStage(part), 0, stages.Count - 1)];
    }

    public int RepairsAfter(Part part) => Math.Max(0, RepairsInto(part.Id, repairsNow).Count - 1 - RepairStage(part));

    public void CloseTask() => taskOpen = false;

    /// <summary>The name of what this device's wires drive, in capitals; none where nothing on the list is in it.</summary>
    public static string? WiresTo(DeviceData device)
    {
        var driven = Driven.Select(id => device.parts.Find(part => part.id == id)).FirstOrDefault(part => part != null);
        return driven == null ? null : Lang.PartShown(device.AssetKey, driven.nameVi, driven.name).ToUpper(CultureInfo.GetCultureInfo(Lang.Id));
    }

    public void OpenRepair()
    {
        if (benchPart is { broken: true } && !taskOpen)
            RunWires(benchPart);
    }

    /// <summary>Opens the puzzle of the part's current repair stage.</summary>
    void RunWires(Part part)
    {
        taskOpen = true;
        level.Errands.Drop();
        Dock.ui?.SetMeter(null, 0);
        MiniGames.DeviceKey = level.data.key;
        var request = RepairRequest(part);
        FtueLog.Step("mini_" + request.Game);
        // What it still says would come back when the puzzle goes.
        Dock.toast?.Hide();
        hud.MoveOn();
        MiniGames.Open(request);
    }

    public MiniGameRequest RepairRequest(Part part)
    {
        var repair = CurrentRepair(part);
        int slot = repair?.slot ?? Math.Max(0, level.parts.FindAll(other => other.wasBroken).IndexOf(part));
        string game = string.IsNullOrEmpty(repair?.game) ? RepairGameFor(level.index + 1, slot, part) : repair.game;
        bool teaches = repair != null && teachRepair.Contains($"{part.Id}|{repair.game}");
        return new MiniGameRequest
        {
            Game = game,
            Fallback = repair?.fallback,
            Tier = repair?.tier ?? -1,
            Job = MiniJob(level.index + 1, teaches),
            Puzzle = teaches ? 0 : repair?.puzzle ?? 0,
            Board = repair?.board ?? 0,
            MaxSolderLines = Script20.SolderCap(level.index),
            Meeting = MiniMeeting(game),
            RuleLesson = NewRules(game, part.Id),
            Title = RepairTitle(part),
            Print = part.def.name?.ToUpperInvariant(),
            WiresTo = WiresTo(level.data),
            Heats = part.Id == Heater,
            Alive = () => level.alive && benchPart == part,
            Done = result => OnRepairResult(part, result),
            Left = () => PutBackForLater(part),
        };
    }

    string RepairTitle(Part part)
    {
        string name = Lang.Part(level.data.AssetKey, part.def.nameVi, part.def.name, NameCase.FirstLower, NameCase.Lower);
        int stages = RepairsInto(part.Id, repairsNow).Count;
        return stages < 2 ? name : $"{name} · {Math.Min(RepairStage(part), stages - 1) + 1}/{stages}";
    }

    /// <summary>The puzzle of a repair for which none is planned.</summary>
    static string RepairGameFor(int job, int slot, Part part)
    {
        IReadOnlyList<string> games = part.def.faultGames is { Count: > 0 } suited ? suited : MiniKeys;
        return games[(job + slot) % games.Count];
    }

    /// <summary>The puzzles take job 3 to mean the teaching board, so the real third job plays as the fourth.</summary>
    public static int MiniJob(int lv, bool teach) => teach ? 3 : lv == 3 ? 4 : lv;

    void OnRepairResult(Part part, MiniGameResult result)
    {
        taskOpen = false;
        if (!level.alive || result == MiniGameResult.Cancelled || benchPart != part)
            return;

        bool bought = result == MiniGameResult.Bought;
        if (RepairsAfter(part) > 0)
            _ = NextRepairStage(part);
        else if (part.busy && benchBusy)
            landRepair = (part, bought);
        else
            _ = Replace(bought);
    }

    void PutBackForLater(Part part)
    {
        if (!level.alive || benchPart != part)
            return;
        leftEarly = benchBusy ? part : null;
        _ = PutBack();
    }

    async TweenTask NextRepairStage(Part part)
    {
        NoteRepairTier(part);
        repairStep[part.Id] = RepairStage(part) + 1;
        level.Memory.NoteChange();
        await tw.Wait(0.35f);
        if (level.alive && benchPart == part)
            OpenRepair();
    }

    void NoteRepairTier(Part part) => repairTiers.Add(CurrentRepair(part) is { tier: >= 0 } repair ? Math.Min(repair.tier, 4) : 1);

    /// <summary>
    /// The broken part on the bench shrinks away, and a new one grows in its place. One that the player has mended is whole as soon as it is
    /// seen again.
    /// </summary>
    public async TweenTask Replace(bool paid)
    {
        if (benchPart is not { broken: true, busy: false } part)
            return;
        using var lease = part.Take();
        if (Cleaning.OldCleanFeel)
            GameAudio.Play("replace");

        float fullSize = part.obj.LocalScale.X, smallest = paid ? 0 : 0.85f;
        if (paid)
            await tw.Run(0.3f, k => Resize(1 - k), Ease.InCubic);
        if (!level.alive)
            return;
        if (!paid)
            level.stats.replaced++;
        NoteRepairTier(part);
        Mended(part);
        WorldFx.Sparkle(Bench().Position, MendSparkle, 14, 0.8f * world.radius, ring: false);

        await tw.Run(0.45f, k => Resize(float.Lerp(smallest, 1, k)), Ease.OutBack);
        if (!level.alive)
            return;
        level.Cleaning.Shine.Restore(part, RestoreWhy.Repair, sweep: true, fx: true, 0.75f, null);
        lease.Return();
        hud.Headline(Lang.T("Bench/Repaired", "Repaired!"), 1.6f);
        level.UpdateProgress();
        NextBenchTask(part);

        void Resize(float share) => part.obj.LocalScale = new Vector3(MathF.Max(0.001f, share * fullSize));
    }

    public void CountAsWhole(Part part) => part.broken = false;

    public void Mended(Part part)
    {
        CountAsWhole(part);
        DeviceLook.Renew(part.obj);
        Damage.Remove(part.obj);
        level.Script.Mended(part);
    }

    /// <summary>How many levels up to this one use the puzzle: 1 at the first meeting.</summary>
    public int MiniMeeting(string key) => MiniMeetingAt(key, level.index + 1);

    public static int MiniMeetingAt(string key, int lv) =>
        LevelPlan.All().TakeWhile(entry => entry.lv <= lv).Count(entry => TasksOf(entry, key).Any());

    static IEnumerable<LevelPlan.Task> TasksOf(LevelPlan.Entry? entry, string game) =>
        (entry?.tasks ?? []).Where(task => task?.game == game);

    /// <summary>The rules of this repair that no earlier level has taught, joined by commas; null for none.</summary>
    public string? NewRules(string? game, string part) => NewRules(level.plan, level.index + 1, game, part);

    public static string? NewRules(LevelPlan.Entry? plan, int lv, string? game, string part)
    {
        var task = game == null ? null : TasksOf(plan, game).FirstOrDefault(task => task.part == part);
        if (task == null || task.noLesson)
            return null;

        var earlier = PastTeachingBoard(LevelPlan.All().Where(entry => entry.lv < lv && entry.key != plan!.key)
            .SelectMany(entry => TasksOf(entry, game!)));
        var rules = RulesOf(task);
        rules.ExceptWith(game == "traces" ? TracesRulesTaught(earlier) : earlier.SelectMany(RulesOf));
        return rules.Count > 0 ? string.Join(",", rules) : null;
    }

    /// <summary>A first meeting is played on the teaching board, which shows none of its task's rules.</summary>
    static IEnumerable<LevelPlan.Task> PastTeachingBoard(IEnumerable<LevelPlan.Task> tasks) =>
        tasks.Where((task, meeting) => meeting > 0 || task.noTeach || task.board > 0);

    /// <summary>Each traces puzzle teaches one rule at most.</summary>
    static HashSet<string> TracesRulesTaught(IEnumerable<LevelPlan.Task> tasks)
    {
        string[] lessons = ["obst", "jump", "pad"];
        var taught = new HashSet<string>();
        foreach (var task in tasks)
            taught.UnionWith([.. lessons.Except(taught).Intersect(RulesOf(task)).Take(1)]);
        return taught;
    }

    /// <summary>The words for the special rules that a task's board has.</summary>
    public static HashSet<string> RulesOf(LevelPlan.Task? task)
    {
        if (task == null || (task.board <= 0 && task.puzzle >= 1))
            return [];
        return [.. MiniGames.Kinds.GetValueOrDefault(task.game ?? "")?.PlanRules?.Invoke(task.tier, task.board) ?? []];
    }
}
