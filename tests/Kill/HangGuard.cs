using System.Diagnostics;

namespace Kill;

/// <summary>
/// Ends a program that hangs: one that has used far more of the processor than it may need, or none at all for minutes.
/// The clock alone can't tell, as on a busy machine everything takes ten times as long.
/// </summary>
public sealed class HangGuard : IDisposable
{
    static readonly TimeSpan MostWork = TimeSpan.FromMinutes(25), LongestRest = TimeSpan.FromMinutes(5), Pause = TimeSpan.FromSeconds(5);

    readonly Process program;
    readonly Timer timer;
    readonly Stopwatch resting = Stopwatch.StartNew();
    TimeSpan worked;

    public HangGuard(Process program)
    {
        this.program = program;
        timer = new Timer(_ => Look(), null, Pause, Pause);
    }

    void Look()
    {
        try
        {
            program.Refresh();
            var work = program.TotalProcessorTime;
            if (work - worked > TimeSpan.FromSeconds(0.1))
            {
                worked = work;
                resting.Restart();
            }
            if (work > MostWork || resting.Elapsed > LongestRest)
                program.Kill(entireProcessTree: true);
        }
        catch (InvalidOperationException)
        {
            // It has ended by itself.
        }
    }

    public void Dispose() => timer.Dispose();
}
