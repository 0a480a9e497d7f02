using System.Globalization;

namespace Velmora.MiniGames;

public static partial class MiniGames
{
    /// <summary>The boards met so far, such as "tape:4,12,-7;solder:1,6". A negative number ended the round before.</summary>
    public const string USED_KEY = "mendry.minigames.used";

    /// <summary>A random board of the tier that the player hasn't met in this round, and never the same twice running.</summary>
    public static int NextPuzzle(string key, int job, int tier)
    {
        var memory = UsedPuzzles();
        List<int> used = [.. memory.GetValueOrDefault(key, []).Distinct()];
        int[] boards = Tiers.Boards(key, tier < 0 ? Tiers.TierOf(Tiers.PuzzleJob(job, 0)) : tier);
        int last = used.Count > 0 ? Unsigned(used[^1]) : -1;

        int[] candidates = [.. boards.Where(board => board != last && !used.Contains(board))];
        if (candidates.Length == 0)
        {
            used.RemoveAll(number => boards.Contains(Unsigned(number)));
            if (boards.Contains(last))
                used.Add(-last);
            candidates = [.. boards.Where(board => board != last)];
        }

        int result = candidates.Length > 0 ? candidates[Chance.Below(candidates.Length)] : boards[0];
        used.RemoveAll(number => Unsigned(number) == result);
        used.Add(result);
        memory[key] = used;
        SaveUsed(memory);
        return result;
    }

    public static Dictionary<string, List<int>> UsedPuzzles()
    {
        var memory = new Dictionary<string, List<int>>();
        foreach (string entry in Preferences.GetText(USED_KEY, "").Split(';'))
        {
            int colon = entry.IndexOf(':');
            if (colon < 1)
                continue;
            var numbers = memory[entry[..colon]] = [];
            foreach (string part in entry[(colon + 1)..].Split(','))
            {
                if (int.TryParse(part, CultureInfo.InvariantCulture, out int number))
                    numbers.Add(number);
            }
        }
        return memory;
    }

    public static void SaveUsed(Dictionary<string, List<int>> memory)
    {
        static string Numbers(List<int> boards) => string.Join(',', boards.Select(board => board.ToString(CultureInfo.InvariantCulture)));
        Preferences.Set(USED_KEY, string.Join(';', memory.Select(entry => $"{entry.Key}:{Numbers(entry.Value)}")));
        Preferences.Flush();
    }

    /// <summary>Forgets the boards met and the lessons given.</summary>
    public static void ResetProgress()
    {
        Preferences.Delete(USED_KEY);
        foreach (var kind in Kinds.Values)
            kind.Forget?.Invoke();
        Preferences.Flush();
    }

    // Math.Abs would throw on the lowest int, which a damaged store can hold.
    static int Unsigned(int number) => number < 0 ? unchecked(-number) : number;
}
