/*
 * Runs the game as a separate process once for each probe listed and reads the verdict it leaves
 * behind. A row holds the switches, the report's name and a regular expression; FindsNothingWrong
 * puts a fresh folder in place of OUT, waits for RealProgram.Run to return, and demands both exit
 * code 0 and a match. The exit code carries the probe's own verdict, while the expression proves
 * that the probe got as far as the work it was asked for.
 */
namespace GameTests;

/// <summary>Each probe that gives a verdict, on one job, as the real program. The long forms are scripts/sweep's.</summary>
public class ProbeTests
{
    /// <summary>No customers, and small pictures, which a machine without a graphics card draws several times faster.</summary>
    const string Quick = "-nointro -fresh -tier low -size 300 533 ";

    /// <summary>The command line, with the findings' folder as OUT, then the report's name and what it must hold.</summary>
    public static TheoryData<string, string, string> Verdicts => new()
    {
        { "-nointro -job 1 -matprobe OUT", "matprobe_job1.txt", @"(?s)job 1 bellclock.+after face: face:-?0\.0" },
        { "-nointro -job 8 -miniplay OUT -minigames tape", "minicheck-low-en.txt", "result Fixed" },
        { "-job 1 -endingcheck OUT -endjobs 1 -endmeta", "endingcheck-high-en.txt", @"(?s)bill up True.+bench of job 2 ready.+AUDIT shop" },
        // Beside an automatic player, watchers touch nothing.
        { "-nointro -autoplay -jobs 1 -endingcheck OUT -feelcheck OUT", "feel-high.txt", @"(?s)01 clean brush held.+01 finale.+01 bill" },
        { "-fresh -persona 10 -personas panel -personaOut OUT", "log.txt", "lumo, level 10 gramophone: done" },
        { "-fresh -stress 4 -stressmin 2.5 -stresswd -stressdir OUT", "stress-log.txt", "[1-9] done, .* 0 soft-locks" },
        { "-fresh -resumecheck OUT -resumejobs 8", "resumecheck.txt", "(?s)painted: PASS back in.+RESUME: 23 passed, 0 failed" },
        { "-fresh -cheat -autobtncheck OUT -autobtnjobs 2", "autobtncheck.txt", "AUTOBTN: 3 passed, 0 failed, 0 moments" },
        { "-fresh -nointro -autoplay -jobs 1 -leakcheck OUT", "leak-log.txt", "job  1 t .* Mesh [1-9]" },
        { Quick + "-job 4 -ticketcheck OUT -ticketjobs 4", "ticketcheck_en.txt", "names: .* 0 cut" },
        { Quick + "-job 4 -iconcheck OUT -iconjobs 4", "iconcheck.txt", "summary: 0 failures" },
        { Quick + "-job 2 -texelsweep OUT", "shared_texels.txt", "yellowphone" },
        { Quick + "-job 1 -screwcheck OUT", "screwprobe-OpenGL.txt", "rebuild: darkest" },
        { Quick + "-job 4 -reviewcheck pick OUT", "pickcheck.txt", "before: .* slips 0 → 1" },
        { Quick + "-job 1 -reviewcheck flip OUT", "flipcheck_job01_bellclock_after.txt", "the hand True" },
        { Quick + "-job 2 -reviewcheck idle OUT", "idlecheck_job02_yellowphone.txt", "rebuild, left alone" },
        { Quick + "-job 4 -sheetcheck OUT", "sheetcheck_job4.txt", "PASS: the list scrolls with the finger and coasts on" },
        { "-tier low -size 300 533 -hudcheck OUT", "hudcheck-OpenGL.txt", "12_replay" },
        { Quick + "-job 2 -paintcheck OUT", "paintcheck_job2.txt", "PASS: a lit Done" },
    };

    [Theory]
    [MemberData(nameof(Verdicts))]
    public void AProbeFindsNothingWrong(string switches, string report, string holds) => FindsNothingWrong(switches, report, holds);

    /// <summary>
    /// The expression accepts any number of lost acts, so whether too many were lost rests on the
    /// exit code. It does prove that both jobs, 4 and 12, were played.
    /// </summary>
    [Fact]
    public void AQuickHandGetsWhatItAsksFor() => FindsNothingWrong(
        Quick + "-job 4 -hastycheck OUT -hastyjobs 4,12", "hasty.txt", @"(?s)job  4 .+job 12 .+\d+ acts, \d+ lost");

    /// <summary>
    /// Switches are parted by single spaces; a double one would hand the program an empty argument.
    /// This is why Quick ends in a space and the strings after it begin without one.
    /// </summary>
    static void FindsNothingWrong(string switches, string report, string holds)
    {
        string folder = Directory.CreateTempSubdirectory("velmora-probe-test-").FullName;
        try
        {
            // A row may hold OUT more than once, as with -endingcheck and -feelcheck, and both
            // probes then write to the same folder. The replacement comes after the split, so the
            // path may contain spaces.
            var (exitCode, said) = RealProgram.Run([.. switches.Split(' ').Select(word => word == "OUT" ? folder : word)]);
            string path = Path.Join(folder, report);
            // A missing report becomes a text of its own. Reading it regardless would throw here
            // and hide the exit code and the output, which say why it is missing.
            string found = File.Exists(path) ? File.ReadAllText(path) : "there is no report";
            // Checked before the expression because this message carries the report and all that
            // the program printed.
            Assert.True(exitCode == 0, $"exit code {exitCode}\n{found}\n{said}");
            Assert.Matches(holds, found);
        }
        finally
        {
            // Runs after a failed check too. The process has ended by then, and the report is
            // already in the message.
            Directory.Delete(folder, recursive: true);
        }
    }
}
