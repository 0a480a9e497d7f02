/*
 * Brings a job to a half-done state, disturbs it, and judges the outcome by how many parts are off
 * in the level that comes up next. Detours expects the same count after language switches, a
 * replay and a changed stage size; Refused expects none off after a spoiled memory or a retry.
 * Both start from HalfDone, which ends by having the memory written. The steps of Detours build on
 * one another, each going on from the level the last one left.
 */
using System.Collections;

namespace Velmora.Tools;

// What must not lose a job that is half done, and the memories that must not be taken up.
public sealed partial class ResumeProbe
{
    const float BackSeconds = 40;

    /// <summary>
    /// Gives -1 without a level, which can't equal a wanted count, so a missing level fails the
    /// check.
    /// </summary>
    static int Off(Level? level) => level?.parts.Count(part => !part.inDevice) ?? -1;

    IEnumerator HalfDone(int j)
    {
        yield return StartJob(j);
        var level = Level;
        Auto.Begin();
        // Ends at the teardown moment, when AUTO stops by itself, or after 120 s. AUTO is then
        // stopped and the level comes to rest before Remember, so that no part is written down in
        // mid-motion.
        yield return Until(() => !Auto.Running || JobMoments.Reached(level, "teardown", -1, atRest: true), 120);
        Auto.Stop("probe");
        yield return Rest(level);
        level.Memory.Remember();
    }

    /// <summary>
    /// A reopened job is a new Level object, so comparing references tells it from the old one.
    /// </summary>
    bool BackFrom(Level was) => flow.StepReady && flow.Level != null && flow.Level != was;

    IEnumerator Back(string what, Level was, int wantOff)
    {
        yield return Until(() => BackFrom(was), BackSeconds);
        // Asks BackFrom again, because the wait above also ends when its time is up.
        Check(what, BackFrom(was) && Off(flow.Level) == wantOff, $"{Off(flow.Level)} parts off, {wantOff} wanted");
    }

    IEnumerator Detours(int j)
    {
        yield return HalfDone(j);
        var level = Level;
        // Counted after HalfDone, whose own Remember would otherwise pass for a write caused by
        // the pause.
        int off = Off(level), writes = JobMemory.Writes;
        App.SetPaused(true);
        App.SetPaused(false);
        Check("the background", JobMemory.Writes > writes, $"{JobMemory.Writes - writes} write(s)");

        string language = Lang.Id, other = Lang.Vi ? "en" : "vi";
        Lang.Set(other);
        yield return Back("a language switch", level, off);
        // Read anew after the switch: measured against the first level, the next wait would be
        // over at once.
        level = Level;
        Lang.Set(language);
        yield return Back("the language switched back", level, off);

        if (j > 1)
            yield return Replay(j, language, other, off);
        yield return AnotherScreen(off);
    }

    IEnumerator Replay(int j, string language, string other, int off)
    {
        var level = Level;
        // Job j has index j - 2 + 1, so this replays the one before it: for job 4 it is index 2,
        // job 3. Job 1 has none before it, hence the test in Detours.
        flow.ReplayJob(j - 2);
        yield return Until(() => flow.Replaying && BackFrom(level), BackSeconds);
        Check("a replay starts", flow.Replaying && flow.JobIndex + 2 == j);

        // A replay must leave the job in the save where it is, also across a language switch.
        int home = Save.Data.job;
        var replayed = Level;
        Lang.Set(other);
        yield return Until(() => BackFrom(replayed), BackSeconds);
        Check("a language switch in a replay", flow.Replaying && flow.JobIndex + 2 == j && Save.Data.job == home,
            $"replaying {flow.Replaying}, save's job {Save.Data.job + 1}, {home + 1} wanted");

        replayed = Level;
        Lang.Set(language);
        yield return Until(() => BackFrom(replayed), BackSeconds);
        replayed = Level;
        flow.BackHome();
        yield return Back("back from the replay", replayed, off);
    }

    /// <summary>A place on a stage of another size means nothing on this one.</summary>
    IEnumerator AnotherScreen(int off)
    {
        var level = Level;
        yield return Rest(level);
        level.Memory.Remember();
        // Puts a 1 before the first number of the stage, so that 720 would become 1720.
        ChangeMemory("\"stage\":[", "\"stage\":[1");
        flow.Reopen();
        yield return Back("another screen", level, off);
        yield return Frames(30);
        Check("another screen's parts have a place", Level.parts.TrueForAll(part => part.inDevice || part.spot != null));
        Shot("another_screen");
    }

    /// <summary>False when there is no memory, or nothing in it to change.</summary>
    static bool ChangeMemory(string old, string now)
    {
        if (!File.Exists(JobMemory.MainFile))
            return false;
        string text = File.ReadAllText(JobMemory.MainFile);
        File.WriteAllText(JobMemory.MainFile, text.Replace(old, now));
        return text.Contains(old);
    }

    IEnumerator Opens(string what, Level was)
    {
        flow.Reopen();
        yield return TapOnUntil(() => BackFrom(was));
        bool ok = BackFrom(was) && Off(flow.Level) == 0;
        Count(ok, $"refused: {(ok ? "PASS" : "FAIL")} {what}: the job starts over ({Off(flow.Level)} parts out)");
    }

    IEnumerator Refused(int j)
    {
        (string what, Func<bool> spoil)[] memories =
        [
            ("a file cut off", CutOff),
            ("another shape", () => ChangeMemory("\"shape\":\"", "\"shape\":\"x")),
            ("another format", () => ChangeMemory("\"format\":", "\"format\":9")),
        ];
        foreach (var (what, spoil) in memories)
        {
            // Made anew for each case, since the case before has left the job started over.
            yield return HalfDone(j);
            if (spoil())
                yield return Opens(what, Level);
            else
                Count(false, "refused: FAIL no memory to try it with");
        }

        yield return HalfDone(j);
        var left = Level;
        // Retry brings up one new level, and Opens then reopens the job a second time, so a memory
        // from before the retry would show itself there.
        flow.Breaks.Retry();
        yield return Until(() => BackFrom(left), 30);
        yield return Opens("a job started again (Retry)", Level);
    }

    static bool CutOff()
    {
        if (!File.Exists(JobMemory.MainFile))
            return false;
        string text = File.ReadAllText(JobMemory.MainFile);
        File.WriteAllText(JobMemory.MainFile, text[..(text.Length / 2)]);
        return true;
    }
}
