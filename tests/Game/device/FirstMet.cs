/*
 * Builds a Markdown table that tells, for each kind of thing the content can show, the
 * lowest-numbered job that shows it. Table pairs every topic's full list of names with a function
 * that lists what one job shows, and Places searches the sorted Jobs with that function. A name
 * that no job yields goes to a closing list, with its reason from Unmet. The names are the only
 * link between the two sides, so both must spell them alike.
 */
using Newtonsoft.Json.Linq;
using Velmora.MiniGames;
using Velmora.MiniGames.Manifold;
using Velmora.MiniGames.Untangle;
using static Velmora.MiniGames.Manifold.ManifoldGame;

namespace GameTests;

/// <summary>In which job a player first meets each thing that the game can show, told by the content itself, as docs/jobs.md has it.</summary>
static class FirstMet
{
    /// <summary>What no job shows, and why.</summary>
    static readonly Dictionary<string, string> Unmet = new()
    {
        ["jammed dial"] = "the street's one telephone with a dial comes in job 2, ten jobs before the locks",
        ["test call"] = "as the jammed dial",
        ["call log"] = "as the jammed dial",
        ["door lock"] = "no device has a door",
        ["safe"] = "its numbers stand on a card, and in job 31, with the one dial that fits, they are forgotten",
        ["traces obst"] = "three jobs have traces, and each teaches one thing at most",
        ["rotate jumper"] = "only boards that are harder than any job's have it",
        ["rewire twin"] = "as the jumper",
        ["platformer"] = "the arcade plays the game that its sign promises",
        ["attract"] = "as the platformer",
        ["status"] = "no device has such a panel",
        ["face"] = "the one robot with a screen has a finer face of its own",
        ["spin"] = "our models say themselves what turns",
        ["easycube"] = "from job 21 on, a recipe tells in beats what a show would",
        ["airfryer"] = "as the cube",
        ["miniarcade"] = "as the cube",
        ["boombox"] = "as the cube",
        ["quadrix"] = "an older name of the cube",
    };

    /// <summary>
    /// LocksIn turns a board's device and kind into a name through these pairs. A pair that is not
    /// listed gives a null name there, which matches nothing.
    /// </summary>
    static readonly (Dev Dev, Kind Kind, string Name)[] Locks =
    [
        (Dev.Pad, Kind.Look, "keypad"), (Dev.Phone, Kind.Jam, "jammed dial"), (Dev.Phone, Kind.Log, "call log"),
        (Dev.Phone, Kind.Call, "test call"), (Dev.Lock, Kind.Set, "door lock"), (Dev.Vali, Kind.Feel, "suitcase"),
        (Dev.Safe, Kind.Card, "safe"), (Dev.Safe, Kind.Feel, "old safe"),
    ];

    /// <summary>
    /// Places takes the first job that matches, so this order is what makes its answer the earliest
    /// job. The list is filled once for the whole process.
    /// </summary>
    static readonly List<LevelPlan.Entry> Jobs = [.. LevelPlan.All().OrderBy(job => job.lv)];

    /// <summary>
    /// The test looks for this exact text in the page, so a changed label, order or separator here
    /// calls for the same change there.
    /// </summary>
    public static string Table()
    {
        (string Topic, IEnumerable<string> Things, Func<LevelPlan.Entry, IEnumerable<string>> In)[] rows =
        [
            ("locks", Locks.Select(each => each.Name), LocksIn),
            ("boards that bring a rule", RuleWords(), RulesIn),
            ("damage", DamageTex.Kinds, DamageIn),
            ("screens", SampleBeats.ScreenKinds, ScreensIn),
            ("shows", DeviceShow.ShowTime.Keys, job => job.lv <= DeviceShow.Jobs ? [job.key!] : []),
            ("beats", SampleBeats.All.Select(json => new Beat(JObject.Parse(json)).Kind!),
                job => BeatsIn(job).Select(beat => beat.Kind!).Append("bloom")), // it lies over every finale
        ];
        var lines = rows.Select(row => $"| {row.Topic} | {Places(row.Things, row.In)} |");
        return $"| | first met in job |\n|---|---|\n{string.Join('\n', lines)}\n";
    }

    /// <summary>
    /// Gives one cell of the table, such as "keypad 12, suitcase 15. **Never:** door lock (no
    /// device has a door)".
    /// </summary>
    static string Places(IEnumerable<string> things, Func<LevelPlan.Entry, IEnumerable<string>> shownIn)
    {
        // Find gives null when no job shows the thing, and the null number then sorts it into the
        // missing ones.
        var met = things.Select(thing => (thing, job: Jobs.Find(job => shownIn(job).Contains(thing))?.lv)).ToList();
        // OrderBy is stable, so things first met in the same job keep the order of their topic's
        // list.
        string shown = string.Join(", ", met.Where(each => each.job != null).OrderBy(each => each.job).Select(each => $"{each.thing} {each.job}"));
        // A thing without a reason gets WHY?, on which the test fails.
        string missing = string.Join("; ", met.Where(each => each.job == null)
            .Select(each => $"{each.thing} ({Unmet.GetValueOrDefault(each.thing, "WHY?")})"));
        return missing == "" ? shown : $"{shown}. **Never:** {missing}";
    }

    static IEnumerable<string> LocksIn(LevelPlan.Entry job) => job.tasks.Where(task => task is { game: "manifold", board: > 0 })
        .Select(task => BOARDS.Numbered(task.board))
        .Select(board => Array.Find(Locks, each => (each.Dev, each.Kind) == (board.dev, board.kind)).Name);

    /// <summary>No table has more boards than that; a number beyond a table's end brings no rule or those of its last board.</summary>
    static IEnumerable<string> RuleWords() => MiniGames.Kinds.Where(game => game.Key != "manifold")
        .SelectMany(game => Enumerable.Range(1, 400).SelectMany(board => game.Value.PlanRules?.Invoke(0, board) ?? []).Distinct()
            .Select(rule => $"{game.Key} {rule}")).Append("untangle screws");

    /// <summary>
    /// Yields names in the form that RuleWords builds: the game's key, a space and the rule.
    /// </summary>
    static IEnumerable<string> RulesIn(LevelPlan.Entry job)
    {
        foreach (var task in job.tasks.Where(task => task.game != null))
        {
            // An unnumbered task at the game's first meeting only teaches the game, so its rules
            // don't count as met. With noTeach or a numbered board they count even then.
            bool teaches = task is { noTeach: false, board: <= 0 } && RepairBench.MiniMeetingAt(task.game!, job.lv) == 1;
            foreach (string rule in teaches ? [] : RepairBench.RulesOf(task))
                yield return $"{task.game} {rule}";
            // Screws are told by the board's own data and not by a plan rule, so they are added by
            // hand here and in RuleWords.
            if (task.game == "untangle" && task.board > 0 && UntangleGame.BoardData(task.board).BringsScrews)
                yield return "untangle screws";
        }
    }

    static IEnumerable<string> DamageIn(LevelPlan.Entry job)
    {
        // Offers each pick the kind modelled under the same key or, failing that, the kind that
        // belongs to its game.
        var modelled = Damage.KindsOf(job.key!);
        return (Damage.PicksOf(job) ?? []).Select(each =>
            each.Value.KindOr(modelled.GetValueOrDefault(each.Key) ?? DamageTex.KindForGame(each.Value.game)));
    }

    static IEnumerable<string> ScreensIn(LevelPlan.Entry job)
    {
        foreach (var beat in BeatsIn(job).Where(beat => beat.Kind is "screen" or "face"))
            yield return beat.Text("anim") ?? (beat.Kind == "face" ? "face" : "picture");
        // Without a recipe, or with one marked auto, a screen that no beat covers shows a picture:
        // two screen items and one screen beat give "picture", one of each gives nothing to find.
        if (FinaleBook.FinaleRecipe(job.key) is not { } recipe || new Beat(recipe).Flag("auto"))
            yield return FinaleBook.ScreenItems(job.key!).Count > BeatsIn(job).Count(beat => beat.Kind == "screen") ? "picture" : "";
    }

    /// <summary>
    /// Joins the beats of the finale with those of the revival, since a thing counts as met in
    /// either.
    /// </summary>
    static IEnumerable<Beat> BeatsIn(LevelPlan.Entry job) =>
        [.. Beat.In(FinaleBook.FinaleRecipe(job.key)?["beats"]), .. Beat.In(FinaleBook.ReviveEntry(job.key)?["beats"])];
}
