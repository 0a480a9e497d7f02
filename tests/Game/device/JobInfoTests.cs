/*
 * Checks how JobInfo puts a job's story together from its level and the shared table, and when its
 * cache on disk may stand in for the levels. The tests lay files on the Shelf, ask JobInfo, and
 * use Relaunch to ask again as a newly started game would, with the same files still there.
 */
namespace GameTests;

public class JobInfoTests
{
    /// <summary>
    /// The key is a device's, not a level's: level b finds this story through its base, radio.glb.
    /// </summary>
    const string Table = "{'jobs':[{'key':'radio','who':'milo','rainy':true,'device':{'en':'Radio'},'after':[{'en':'Thanks'}]}]}";

    static void PutThreeLevels()
    {
        // The null line is dropped, and the other line's unknown device x gives way to clock, the
        // level's base.
        Shelf.Put("Levels/1.txt",
            Shelf.Level("a", "'base':{'glb':'clock.glb'},'story':{'who':'zoe','short':true,'open':[{'en':'Hi','dev':'x'},null]}"));
        Shelf.Put("Levels/2.txt", Shelf.Level("b", "'base':{'glb':'radio.glb'},'name':'Red radio'"));
        Shelf.Put("Levels/3.txt", Shelf.Level("c", "'story':{'rainy':'yes'}"));
        Shelf.Put("Counter/jobs.json", Table);
    }

    static void Relaunch()
    {
        Rig.Restart();
        Shelf.Use();
    }

    [Fact]
    public void StoriesComeFromTheLevelOrItsBaseDevice() => Rig.Run(() =>
    {
        PutThreeLevels();
        Shelf.Put("Counter/shortnames.json", "{'names':{'a':{'en':'Clock','vi':'Đồng hồ'}}}");
        // Indexes wrap around the three levels, so -2 means index 1. Asking for cards reads single
        // stories and not the whole list, as the log shows.
        Assert.Equal([(1, false), (1, true), (2, false)], new[] { 0, -2, 2 }.Select(JobInfo.CardFacts));
        Assert.Equal((1, 0), (Rig.CountLogged("[flow] the card's job story: "), Rig.CountLogged("the jobs' stories")));

        Assert.Equal(
            ["1 a zoe 1 False Clock", "2 b milo 1 True Red radio", "3 c  2 False "],
            JobInfo.All.Select(info => $"{info.job} {info.key} {info.who} {info.day} {info.afternoon} {info.TicketName}"));
        Assert.Equal(("c", "clock"), (JobInfo.At(-1)!.key, Assert.Single(JobInfo.At(3)!.open).dev));
        Rig.ExpectLog("[levels] c's story: ");
    });

    [Fact]
    public void TheCacheSparesUnchangedLevels() => Rig.Run(() =>
    {
        PutThreeLevels();
        _ = JobInfo.All;
        Relaunch();
        Assert.Equal((true, "radio"), (JobInfo.All[0].@short, JobInfo.All[1].after[0].dev));
        Assert.Equal(1, Rig.CountLogged("3 from the cache, 0 read"));
        Assert.DoesNotContain(GameLevels.All, level => level.decoded);

        // Only this level's text changes. Its old story must also leave the cache file, not just
        // be passed over.
        Shelf.Put("Levels/1.txt", Shelf.Level("a", "'story':{'who':'kiki'}"));
        Relaunch();
        Assert.Equal("kiki", JobInfo.All[0].who);
        Relaunch();
        Assert.DoesNotContain("zoe", File.ReadAllText(JobInfo.CachePath));

        // Another build may have another table, also when the cache has been rewritten since the story was read.
        File.WriteAllText(JobInfo.CachePath, File.ReadAllText(JobInfo.CachePath).Replace("\"app\":\"", "\"app\":\"older"));
        Shelf.Put("Counter/jobs.json", Table.Replace("milo", "hanh"));
        Assert.Equal("hanh", JobInfo.All[1].who);

        Relaunch();
        // A cache cut off in the middle costs one line in the log, but no story.
        File.WriteAllText(JobInfo.CachePath, "{\"ver\":2,");
        Assert.Equal("kiki", JobInfo.All[0].who);
        Relaunch();
        Assert.Equal("kiki", JobInfo.All[0].who);
        Assert.Contains("can't be read", Assert.Single(Rig.Lines, line => line.Text.Contains("job_stories")).Text);
    });

    [Fact]
    public void WithoutLevelsTheTableIsTheList() => Rig.Run(() =>
    {
        Shelf.Use();
        Assert.Null(JobInfo.At(0));
        // The day needs no list, as two jobs make a day: index 3 gives 3 / 2 + 1 = 2.
        Assert.Equal((2, false), JobInfo.CardFacts(3));

        Shelf.Put("Counter/jobs.json", Table);
        JobInfo.Reload();
        Assert.Equal("radio", Assert.Single(JobInfo.All).wordsDev);
    });
}
