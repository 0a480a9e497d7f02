/*
 * Goes through the controls of the cheat sheet, the rows and the pickers, and after each one puts
 * the game back into a playable state. TheGameGoesOn does this between presses: it closes whatever
 * was opened, starts a job if none is under way and checks that nothing holds the player up. The
 * last two tests pick every job and every planned puzzle board. The lists of controls are read
 * anew for each press, because the clean-up closes the screen they belong to.
 */
using Velmora.MiniGames;

namespace GameTests;

/// <summary>Presses everything that the developers' tools offer, once. A fault in any of it fails the test through the log.</summary>
public class EveryControlTests
{
    static GameFlow Flow => Shop.Flow;
    static Cheats Cheats => Cheats.Instance!;

    /// <summary>Whatever a control has begun, the player can go on afterwards.</summary>
    static void TheGameGoesOn(string after)
    {
        Rig.Seconds(1);
        // The automatic player stops first, or it might go on playing while the windows are being
        // closed.
        Cheats.auto.Stop("test");
        if (MiniGames.IsOpen)
            MiniGames.Close();
        Cheats.ClosePicker();
        Sheet.Fab.Hide();
        Flow.newIn.Close();
        Flow.shop.Close();
        if (Flow.comic.Up)
            Flow.comic.Skip();
        PackPlay.Stop(Flow);
        // A control may have finished the job or left no level at all, and the pattern catches
        // both. The next control needs a job in work.
        if (Flow.Level is not { phase: Phase.Work })
            Flow.StartLevel(3);
        // Shortcuts run over several frames, so the state is judged only once the level has come
        // to rest.
        Rig.Until(() => Flow is { StepReady: true, Level: { Busy: false, Shortcuts.SkippingStep: false, Shortcuts.SkippingTear: false } });
        // What would lock a player out: a changed speed, ignored input, a run still flagged or a
        // finger left down.
        bool free = (Speed.K, Flow.game.ignoreInput, WhoPlays.AutoRun, Flow.Level!.Hands.Fingers) == (1, false, false, 0);
        Assert.True(free && !Flow.Cinematic, $"stuck after {after}");
    }

    [Fact]
    public void EveryControlOfTheSheetWorks() => Rig.Run(() =>
    {
        (Ads.Inspector, Ads.MediationDebugger) = ((_, done) => done("no network"), () => false);
        Sheet.Start(3);
        Sheet.Fab.Show();
        int count = Sheet.Controls.Count;
        // The range guards the loop below, which would pass without testing anything if the sheet
        // came up empty or half built.
        Assert.InRange(count, 90, 120);
        for (int k = 0; k < count; k++)
        {
            Sheet.Fab.Show();
            var control = Sheet.Controls[k];
            string name = $"control {k} \"{Sheet.WordsOf(control)}\"";
            Sheet.Press(control);
            // A measurement is waited out, so that the clean-up and the next control don't run in
            // the middle of it.
            if (GfxTune.Measuring)
                Rig.Until(() => !GfxTune.Measuring);
            TheGameGoesOn(name);
        }
    }, "-cheat");

    [Fact]
    public void EveryControlOfTheRowsAndPickersWorks() => Rig.Run(() =>
    {
        Save.Data.cheatRow = true;
        Sheet.Start(3);
        (string, Action)[] screens =
        [
            ("row", () => Cheats.LookMode = false), ("look row", () => Cheats.LookMode = true), ("levels", Cheats.OpenPicker),
            ("boards", Cheats.OpenMiniPicker), ("page", () => Cheats.OpenMiniGamePage("solder")), ("packs", () => Cheats.OpenPackPicker(0)),
        ];
        foreach (var (screen, open) in screens)
        {
            int count = Targets(open).Length;
            Assert.True(count > 2, screen);
            // Jobs and boards have tests of their own.
            for (int k = 0; k < count; k++)
            {
                // The screen is opened again for each k, so k must mean the same target every
                // time: the order of the targets has to be stable.
                var target = Targets(open)[k];
                string name = target.rect.Node.Name;
                // One job cell stands for the rest.
                if (name.StartsWith("job ") && name != "job 2")
                    continue;
                // A target marked everywhere is clicked directly. The others take a tap at their
                // centre, which fails if something else covers them or they can't be reached.
                if (!target.everywhere)
                    Assert.True(UiInput.Tap(UiInput.Centre(target.layer, target.rect)), $"{screen}: {name}");
                else
                    target.click!();
                TheGameGoesOn($"{screen}: {name}");
            }
        }

        static UiInput.Target[] Targets(Action open)
        {
            open();
            Rig.Frames(2);
            // Only live targets on these three layers count, so buttons of the game itself are
            // left out.
            return [.. UiInput.targets.Where(target => target.layer.order is 23 or 55 or 30001 && UiInput.Live(target))];
        }
    }, "-cheat");

    [Fact]
    public void TheLevelPickerReachesEveryJob() => Rig.Run(() =>
    {
        // Beginning at the last job makes the first pick, job 0, a real change as well.
        Sheet.Start(GameFlow.JobCount - 1);
        for (int job = 0; job < GameFlow.JobCount; job++)
        {
            Cheats.OpenPicker();
            Assert.True(UiInput.Tap(Cheats.PickCentre(job)!.Value));
            Assert.Equal((job, GameLevels.KeyAt(job), false), (Flow.JobIndex, Flow.Level!.data.key, Cheats.PickerOpen));
        }
    }, "-cheat");

    [Fact]
    public void TheMiniGamePickerReachesEveryBoardOfThePlan() => Rig.Run(() =>
    {
        Sheet.Start();
        // The plan is flattened to one entry for each use of a puzzle, and tasks without a game
        // are dropped.
        var planned = LevelPlan.All().SelectMany(entry => entry.tasks, (entry, task) => (entry.lv, task))
            .Where(use => use.task.game is { Length: > 0 }).Select(use => (use.task.game!, use.lv, use.task.board)).ToList();
        foreach (var (key, _, uses) in Cheats.MiniInUse())
        {
            for (int at = 0; at < uses.Count; at++)
            {
                // Playing a board leaves the page, so it is opened again and its boards are looked
                // up afresh.
                Cheats.OpenMiniGamePage(key);
                UiInput.Target[] boards = [.. UiInput.targets.Where(target => target.rect.Node.Name.StartsWith("board L"))];
                Assert.True(UiInput.Tap(UiInput.Centre(boards[at].layer, boards[at].rect)));
                Assert.Equal(key, MiniGameView.Current!.Session.Game.Key);
                // Remove takes out one entry and is false if there is none. A board outside the
                // plan fails here, and one planned twice must be reached twice.
                Assert.True(planned.Remove((key, uses[at].lv, MiniGames.Board)));
                Rig.Frames(2);
                MiniGames.Close();
            }
        }
        // Anything left over is a planned board that the picker doesn't offer.
        Assert.Empty(planned);
    }, "-cheat");
}
