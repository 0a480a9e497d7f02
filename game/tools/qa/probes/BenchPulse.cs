using System.Text;

namespace Velmora.Tools;

using Velmora.MiniGames;

/// <summary>When a job last moved on: a part went out or in, something got cleaner or whole, another step began.</summary>
public sealed class BenchPulse(Level level)
{
    string seen = "";
    double changedAt = Clock.UnscaledTime;

    /// <summary>Seconds without any change, and the longest that they have been.</summary>
    public double Still => Clock.UnscaledTime - changedAt;
    public double LongestStill { get; private set; }

    /// <summary>Every frame.</summary>
    /// <param name="alive">Somebody is busy elsewhere, so that the bench may rest.</param>
    /// <returns>Whether something has changed.</returns>
    public bool Beat(bool alive = false)
    {
        string now = Signature();
        if (!alive && !MiniGames.IsOpen && now == seen)
        {
            LongestStill = Math.Max(LongestStill, Still);
            return false;
        }
        (seen, changedAt) = (now, Clock.UnscaledTime);
        return true;
    }

    string Signature()
    {
        var text = new StringBuilder();
        int dirtLeft = level.Cleaning.On ? (int)MathF.Round(100 * level.Cleaning.CleanLeft) : -1;
        text.Append($"{level.phase}{level.Order.tearDone}{level.RepairBench.benchPart?.Id}{level.RepairBench.taskOpen}{level.Styling.stylePart?.Id}{dirtLeft}");
        text.Append(level.Refinishing.refStage);
        foreach (var part in level.parts)
            text.Append(part.inDevice ? 'i' : 'o').Append(part.busy ? 'b' : '-').Append(level.Queries.PartHasIssue(part) ? '!' : '.');
        return text.ToString();
    }
}
