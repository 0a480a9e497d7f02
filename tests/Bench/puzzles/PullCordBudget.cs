using Velmora.MiniGames.PullCord;

namespace Bench;

/// <summary>A pull-cord level is built when it is first opened and then kept, so the puzzle's own opening row never sees this.</summary>
sealed class PullCordBudget : Bench.Budget
{
    public override IEnumerable<Bench.Row> Measure() =>
        [new("building the slowest pull-cord level", 100, Enumerable.Range(1, PullCordGame.BoardCount).Max(Build))];

    static double Build(int n)
    {
        double before = ProcessorMs();
        Velmora.MiniGames.PullCord.Level.BuildLevel(n, 0);
        return ProcessorMs() - before;
    }
}
