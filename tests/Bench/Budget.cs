using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using Testing;

namespace Bench;

/// <summary>A subject of the table. A new one is a new file with a subclass; nothing lists them.</summary>
abstract class Budget
{
    public abstract IEnumerable<Row> Measure();

    /// <summary>Numbers that only a process of its own can tell, for <see cref="MeasuredAlone"/>.</summary>
    public virtual List<double> MeasureHere() => [];

    /// <summary>What <see cref="MeasureHere"/> gives in a new process: what other budgets leave behind is no part of the game.</summary>
    protected double[] MeasuredAlone()
    {
        string[] arguments = [GetType().Assembly.Location, Program.Sized, $"{Rig.Size.Width}", $"{Rig.Size.Height}", Program.Alone, GetType().Name];
        using var process = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        string said = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        if (process.ExitCode != 0)
            throw new InvalidOperationException($"{GetType().Name} failed in a process of its own:\n{said}");
        return [.. said.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => double.Parse(line, CultureInfo.InvariantCulture))];
    }

    /// <summary>
    /// Time and allocation of one call. It is warmed up until the compiler has had its say; then the least of several rounds
    /// counts, since whatever else the machine does only ever adds.
    /// </summary>
    protected static Cost Time(Action work, int callsInARound = 100, int rounds = 9)
    {
        for (var warming = Stopwatch.StartNew(); warming.ElapsedMilliseconds < 700;)
            work();

        double least = double.MaxValue;
        long bytes = long.MaxValue;
        for (int round = 0; round < rounds; round++)
        {
            long allocated = GC.GetAllocatedBytesForCurrentThread();
            long start = Stopwatch.GetTimestamp();
            for (int call = 0; call < callsInARound; call++)
                work();
            least = Math.Min(least, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            bytes = Math.Min(bytes, GC.GetAllocatedBytesForCurrentThread() - allocated);
        }
        return new Cost(least / callsInARound, (bytes + callsInARound - 1) / callsInARound);
    }

    /// <summary>This thread's own time where the system tells it: a single frame can't be measured again when the machine was busy.</summary>
    protected static double ProcessorMs()
    {
        const int ThreadClock = 3;
        long[] time = new long[2];
        return OperatingSystem.IsLinux() && clock_gettime(ThreadClock, time) == 0
            ? time[0] * 1e3 + time[1] / 1e6
            : Stopwatch.GetElapsedTime(0).TotalMilliseconds;
    }

    /// <summary>As the game does before it loads any device: the save and the desk's props have been read.</summary>
    protected static void OpenEmptyBench()
    {
        Save.Write();
        BenchScene.Build().externalStart = true;
        Rig.Frames();
    }

    [DllImport("libc")]
    static extern int clock_gettime(int clock, [Out] long[] secondsAndNanoseconds);

    protected readonly record struct Cost(double Milliseconds, long Bytes);
}
