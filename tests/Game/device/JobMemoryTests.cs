/*
 * Checks that a job's memory and its pictures come back only to the job that wrote them, survive
 * an interrupted write, and are written off the game's thread. The tests write through JobMemory,
 * or put altered files in its place, and then look at what Find and ReadPicture return and what
 * was logged.
 */
using System.Collections.Concurrent;
using Newtonsoft.Json.Linq;

namespace GameTests;

public class JobMemoryTests
{
    /// <summary>
    /// The exact text that Write makes. It is plain ASCII, so its length is also the number of
    /// bytes.
    /// </summary>
    const string Written = """{"format":1,"job":4,"key":"radio","shape":"s","kept":{"a":1}}""";

    [Fact]
    public void AMemoryOutlivesAWriteThatWasCutShort() => Rig.Run(() =>
    {
        int writes = JobMemory.Writes;
        JobMemory.Write(4, "radio", "s", new JObject { ["a"] = 1 });
        Assert.Equal((Written, writes + 1, Written.Length), (File.ReadAllText(JobMemory.MainFile), JobMemory.Writes, JobMemory.LastBytes));

        // Nine characters in the temporary file are what a write stopped halfway leaves; Find must
        // still answer from the main file.
        File.WriteAllText(JobMemory.MainFile + ".tmp", Written[..9]);
        JobMemory.WritePicture("coat_1.png", [1, 2]);
        Assert.Equal(1, (int)JobMemory.Find(4, "radio", "s")!["a"]!);
        Assert.Equal([1, 2], JobMemory.ReadPicture("coat_1.png"));

        JobMemory.Clear();
        Assert.Null(JobMemory.Find(4, "radio", "s"));
        Assert.Null(JobMemory.ReadPicture("coat_1.png"));
        Assert.Equal(0, Rig.CountLogged("[memory]"));
    });

    /// <summary>On a slow disk that would hold up the picture after each screw.</summary>
    [Fact]
    public void TheGamesOwnThreadWritesNoMemory() => Rig.Run(() =>
    {
        // The handler may run on several workers at once, which a plain list would not bear.
        var writers = new ConcurrentBag<int>();
        Files.Written += Note;
        JobMemory.WritePicture("coat_1.png", [1, 2]);
        JobMemory.Write(4, "radio", "s", []);
        // The handler has to stay until both writes are done, or a late one would go uncounted.
        Rig.UntilWorkersDo(() => !JobMemory.OnItsWay);
        Files.Written -= Note;
        Assert.Equal(2, writers.Count);
        Assert.DoesNotContain(Environment.CurrentManagedThreadId, writers);

        void Note(string path) => writers.Add(Environment.CurrentManagedThreadId);
    });

    /// <summary>
    /// Each row spoils one member of the written text. Jobs count from 0 in the file and from 1 in
    /// the log, so a stored 3 is reported as job 4. The last row, with a list where the kept object
    /// belongs, is refused without a word.
    /// </summary>
    [Theory]
    [InlineData("\"job\":4", "\"job\":3", "[memory] job 5: what lies there is not this job's (1, job 4, radio): it starts over")]
    [InlineData("\"format\":1", "\"format\":2", "(2, job 5, radio)")]
    [InlineData("radio", "Radio", "not this job's")]
    [InlineData("\"s\"", "null", "not this job's")]
    [InlineData("\"job\":4", "\"job\":\"four\"", "[memory] unreadable, the job starts over: ")]
    [InlineData("{\"a\":1}", "[]", null)]
    public void AnotherJobsMemoryIsNotHandedBack(string from, string to, string? line) => Rig.Run(() =>
    {
        Files.Write(JobMemory.MainFile, Written.Replace(from, to));
        Assert.Null(JobMemory.Find(4, "radio", "s"));
        Assert.Equal(line == null ? 0 : 1, Rig.CountLogged(line ?? "[memory]"));
    });

    [Fact]
    public void APicturesNameCannotLeadOutOfTheFolder() => Rig.Run(() =>
    {
        string secret = Files.InData("secret.png");
        File.WriteAllBytes(secret, [7]);
        JobMemory.WritePicture("coat_0.png", [1]);
        JobMemory.WritePicture("../secret.png", [1]);
        Assert.Equal([7], File.ReadAllBytes(secret));
        // The second read runs only if the first gives null, so this covers both a climbing path
        // and an absolute one.
        Assert.Null(JobMemory.ReadPicture("../secret.png") ?? JobMemory.ReadPicture(secret));
    });
}
