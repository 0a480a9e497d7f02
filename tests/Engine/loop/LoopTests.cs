/*
 * Checks the frame loop from outside: routines and their waits, awaited tasks, start-up and
 * quitting, window size and command-line switches. The test bodies run inside Rig.Run, which also
 * takes the switches, and time moves on as the rig is asked for frames. Clock settings are static,
 * so they are set before the routine that is measured starts.
 */
using System.Collections;

namespace EngineTests;

public class LoopTests
{
    [Fact]
    public void RoutinesWaitForFramesScaledTimeAndRealTime() => Rig.Run(() =>
    {
        // A frame lasts 0.25 real and 0.125 scaled seconds. The scaled second thus takes 8 frames,
        // from 1 to 9, and the real one 4, from 9 to 13. Entering Inner, returning from it and
        // waiting for the end of the frame cost no frame of their own.
        var frames = new List<int>();
        Clock.FixedStep = 0.25f;
        Clock.Scale = 0.5f;
        var routine = Routines.Start(Outer());
        Rig.Frames(20);

        Assert.Equal([0, 1, 9, 13, 13, 13], frames);
        Assert.True(routine.Done);

        IEnumerator Outer()
        {
            frames.Add(Clock.Frame);
            yield return null;
            yield return Inner();
            frames.Add(Clock.Frame);
            yield return Wait.EndOfFrame;
            frames.Add(Clock.Frame);
        }

        IEnumerator Inner()
        {
            frames.Add(Clock.Frame);
            yield return Wait.Seconds(1);
            frames.Add(Clock.Frame);
            yield return Wait.RealSeconds(1);
            frames.Add(Clock.Frame);
        }
    });

    [Theory]
    [InlineData("owner inactive")]
    [InlineData("stops itself")]
    [InlineData("throws")]
    public void ARoutineThatEndsEarlyStillCleansUp(string why) => Rig.Run(() =>
    {
        var owner = new Node().Add<MeshCollider>();
        var (steps, cleanedUp) = (0, false);
        var routine = owner.StartRoutine(Outer());
        Rig.Frames();
        if (why == "owner inactive")
            owner.Node.Active = false;
        if (why == "throws")
            Rig.ExpectLog("jammed");
        Rig.Frames(3);

        Assert.Equal((true, true, 2), (routine.Done, cleanedUp, steps));

        IEnumerator Outer()
        {
            try
            {
                // Inner is handed to the runner, not called from here, so an exception in it never
                // passes through this try. The finally block depends on the runner disposing of
                // this outer enumerator too.
                yield return Inner();
            }
            finally
            {
                cleanedUp = true;
            }
        }

        IEnumerator Inner()
        {
            while (true)
            {
                if (++steps == 2 && why == "throws")
                    throw new FormatException("jammed");
                if (steps == 2 && why == "stops itself")
                    owner.StopRoutines();
                yield return null;
            }
        }
    });

    [Fact]
    public void AnAwaitedTaskComesBackToTheMainThreadInALaterFrame() => Rig.Run(() =>
    {
        var frames = new List<int>();
        var work = Work();
        Rig.UntilWorkersDo(() => work.IsCompleted);

        Assert.Equal([1, 2], frames);
        Assert.True(work.Result);

        async Task<bool> Work()
        {
            for (int i = 0; i < 2; i++)
            {
                await Task.Yield();
                frames.Add(Clock.Frame);
            }
            // The delay ends after real milliseconds on another thread, so the test waits for
            // workers, not for a count of frames.
            await Task.Delay(5);
            return MainThread.IsCurrent;
        }
    });

    [Fact]
    public void StartUpGoesOnAfterAFailedStepAndTheRunEndsWhenAsked() => Rig.Run(() =>
    {
        App.Stop();
        bool quit = false;
        Rig.ExpectLog("[start] first failed");

        // quit turns true only if the second step ran despite the first one's exception and
        // quitting was then announced.
        App.Run(new NoWindow(), new("first", () => throw new FormatException()), new("second", () => App.Quitting += () => quit = true));

        Assert.True(quit);
        Assert.InRange(Clock.Frame, 30, 31);
    }, "-quitafter", "0.5");

    [Fact]
    public void AWindowWithoutAreaKeepsItsLastSize() => Rig.Run(() =>
    {
        Screen.Resize(0, 0);
        Screen.Resize(0, 0);
        Assert.Equal((475, 1), (Screen.Width, Rig.CountLogged("[window]")));
    });

    [Fact]
    public void SwitchesTellValuesFromNames() => Rig.Run(() =>
    {
        Assert.Equal(3, Switches.Int("-job", 0));
        // -0.5 counts as a value though it starts with a dash, while the -job that follows -fresh
        // does not.
        Assert.Equal(-0.5f, Switches.Float("-turn", 0));
        Assert.Null(Switches.Value("-fresh"));
        Assert.Equal(7, Switches.Int("-missing", 7));
        Assert.Equal([["1", "a.png"], ["2.5", "b.png"]], Switches.Each("-shotat"));
    }, "-shotat 1 a.png -fresh -job 3 -turn -0.5 -shotat 2.5 b.png".Split(' '));
}
