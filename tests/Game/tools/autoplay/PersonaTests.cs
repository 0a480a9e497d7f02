/*
 * Lets simulated players work on a job and checks what their reports say. A Persona sets skill,
 * aim, pace and patience; Play runs it on a bench and fills a PersonaReport with counts and notes,
 * while the bot keeps its own misses and log. The benches come from Bots.AtJob, for a shipped job
 * with its lessons, or from AtBox, for a small test device that a test may alter first.
 */
namespace GameTests;

/// <summary>What a simulated player does and notes. <see cref="ProbeTests"/> has them play whole jobs, scripts/sweep all of them.</summary>
public class PersonaTests
{
    static PersonaReport Play(Autoplay bot, Persona persona)
    {
        var level = bot.game.Level!;
        var report = new PersonaReport { persona = persona.key, level = level.index + 1, key = level.data.key };
        // A persona with a frame rate plays in fixed steps, for example 1/20 = 0.05 s at 20 fps.
        // With 0 the clock stays as it is.
        if (persona.fps > 0)
            Clock.FixedStep = 1f / persona.fps;
        bot.BeginLive();
        bot.Run(bot.PlayPersona(level, persona, report));
        return report;
    }

    /// <summary>
    /// "panel" makes a choice that depends on the job. A list of keys is answered in the panel's
    /// own order, not the caller's, and an unknown key is dropped without an error.
    /// </summary>
    [Theory]
    [InlineData(10, "panel", "lumo speed kid careless monkey")]
    [InlineData(7, "panel", "lumo speed kid explorer")]
    [InlineData(1, "senior,commuter,nobody", "commuter senior")]
    public void APanelIsChosenForEachJob(int job, string which, string keys) =>
        Assert.Equal(keys.Split(' '), PersonaRun.Panel(job, which).Select(persona => persona.key));

    /// <summary>This play leaves nothing but a trace of dust on the dark ears of the bells' frame.</summary>
    [Fact]
    public void APartThatLooksSpotlessCountsAsClean() => Rig.Run(() =>
    {
        var bot = Bots.AtJob(2);
        var report = Play(bot, Autoplay.Personas.Single(persona => persona.key == "careless"));
        Assert.True(report.finished && bot.misses + report.engineMiss == 0, $"{report.Json()}\n{bot.log}");
    });

    [Fact]
    public void WhoIsShownTheScrewdriversMoveWatchesItToTheEnd() => Rig.Run(() =>
    {
        var bot = Bots.AtJob(1);
        var level = bot.game.Level!;
        // The play starts only while the demonstration is running, since acting too early is what
        // is being tested.
        Rig.Until(() => level.Queries.lessonDemoOn);
        // Equal limits for thinking leave no chance in the pace, and the cap ends the play after a
        // few seconds with the job unfinished.
        var report = Play(bot, new Persona("eager", "", "", skill: 1, thinkMin: 0.1f, thinkMax: 0.1f) { maxSeconds = 6 });

        Assert.True(bot.misses + report.wrongTear == 0 && level.parts.Exists(part => !part.inDevice), $"{report.Json()}\n{bot.log}");
    });

    /// <summary>
    /// The edit gets the device's record before the bench opens it, so a test can change parts that
    /// are then built like the others.
    /// </summary>
    static Autoplay AtBox(Action<DeviceData>? edit = null)
    {
        TestBench.Open(4, edit);
        Rig.Seconds(1);
        return Bots.At(BenchGame.Instance!);
    }

    [Fact]
    public void WhoKeepsMissingRagesOnceAndTakesHints() => Rig.Run(() =>
    {
        // The aim is so poor that the lid is never opened, and the patience of 6 brings the hints
        // within the 25 seconds.
        var shaky = new Persona("shaky", "", "", skill: 1, accPx: 5000, thinkMin: 0.1f, thinkMax: 0.1f, patience: 6) { maxSeconds = 25 };
        var report = Play(AtBox(), shaky);

        // Exactly one such note may exist, although the misses go on after it.
        Assert.Single(report.notes, "rage: lid tried 3 times, no");
        Assert.Contains("finger aimed at lid landed on nothing", report.notes);
        Assert.Equal(report.hints, report.notes.Count(note => note.StartsWith("hint after ") && note.EndsWith("s stuck (teardown)")));
        Assert.InRange(report.hints, 2, 4);
        // All the wrong moves must be put down to the finger and none to the engine; otherwise
        // sweeps would report faults the game doesn't have.
        Assert.Equal((report.fingerMiss, 0), (report.wrongTear, report.engineMiss));
    });

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void AFlawlessPlayerLeavesOnlyItsTimes(bool playsPuzzles, int puzzles) => Rig.Run(() =>
    {
        Autoplay.MiniFull = playsPuzzles;
        var report = Play(AtBox(), new Persona("flawless", "", "", skill: 1, thinkMin: 0.5f, thinkMax: 0.5f));

        Assert.True(report is { finished: true, wrongTear: 0, wrongBuild: 0, hints: 0 }, report.Json());
        Assert.Equal(puzzles, report.miniGames);
        Assert.Matches(@"^cleantime: lid \(lid\) \d+s dụng cụ brush$", Assert.Single(report.notes));
        // The limit is 2.8 seconds. A played puzzle must take longer, and a skipped one must not.
        Assert.Equal(playsPuzzles, report.miniSeconds > 0.7f * 4);
    });

    [Fact]
    public void TargetsThatAreTooSmallOrTooCloseAreCounted() => Rig.Run(() =>
    {
        // The last part is replaced by a screw placed to crowd another target.
        var bot = AtBox(record => record.parts[^1] = BoxDevice.Screw("s2", new Vector3(3.2f, 1.3f, 0.5f)));
        var report = new PersonaReport();
        // The targets are measured directly, with no play, and a comfort size of 900 pixels makes
        // ordinary ones count as small.
        bot.ProbeTargets(bot.game.Level!, new Persona("giant", "", "") { comfortPx = 900 }, report);

        Assert.Equal(0, report.underHud);
        Assert.InRange(report.minGapPx, 0, 18);
        Assert.True(report is { crowdedTargets: >= 2, smallTargets: >= 2 }, report.Json());
    });
}
