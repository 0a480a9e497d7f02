namespace GameTests;

/// <summary>Each probe that gives a verdict, on one job, as the real program. The long forms are scripts/sweep's.</summary>
public class ProbeTests
{
    /// <summary>The command line, with the findings' folder as OUT, then the report's name and what it must hold.</summary>
    public static TheoryData<string, string, string> Verdicts => new()
    {
        { "-nointro -job 1 -matprobe OUT", "matprobe_job1.txt", @"(?s)job 1 bellclock.+after face: face:-?0\.0" },
        { "-nointro -job 8 -miniplay OUT -minigames tape", "minicheck-low-en.txt", "result Fixed" },
        { "-job 1 -endingcheck OUT -endjobs 1 -endmeta", "endingcheck-high-en.txt", @"(?s)bill up True.+bench of job 2 ready.+AUDIT shop" },
        // Beside an automatic player, watchers touch nothing.
        { "-nointro -autoplay -jobs 1 -endingcheck OUT -feelcheck OUT", "feel-high.txt", @"(?s)01 clean brush held.+01 finale.+01 bill" },
    };

    [Theory]
    [MemberData(nameof(Verdicts))]
    public void AProbeFindsNothingWrong(string switches, string report, string holds)
    {
        string folder = Directory.CreateTempSubdirectory("velmora-probe-test-").FullName;
        try
        {
            var (exitCode, said) = RealProgram.Run([.. switches.Split(' ').Select(word => word == "OUT" ? folder : word)]);
            string path = Path.Join(folder, report);
            string found = File.Exists(path) ? File.ReadAllText(path) : "there is no report";
            Assert.True(exitCode == 0, $"exit code {exitCode}\n{found}\n{said}");
            Assert.Matches(holds, found);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}
