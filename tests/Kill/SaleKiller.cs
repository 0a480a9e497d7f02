namespace Kill;

/// <summary>
/// Lets the real game sell a mat and kills it after the first write; then, on a new folder, after the second, and so on. Each next start
/// must find the mat paid for and on the desk, or neither.
/// </summary>
public static class SaleKiller
{
    /// <summary>Gives the number of kills that left something else.</summary>
    public static int Run(Action<string> say)
    {
        string whole = Try(int.MaxValue).played;
        if (whole.Trim().Split(' ') is not [PaydayVictim.Survived, var count])
        {
            say("the mat wasn't sold: " + whole);
            return 1;
        }

        int writes = int.Parse(count), price = Cosmetics.MatOf(SaleVictim.Mat)!.coins;
        string[] sound = [$"{SaleVictim.Cash} False {Cosmetics.DefaultMat}", $"{SaleVictim.Cash - price} True {SaleVictim.Mat}"];
        string[] found =
            [.. Enumerable.Range(1, writes).AsParallel().AsOrdered().WithDegreeOfParallelism(3).Select(n => Try(n).found.Trim())];
        foreach (var (i, state) in found.Index())
            say($"killed after write {i + 1} of {writes} of a sale: {state}");
        return found.Count(state => !sound.Contains(state)) + sound.Count(state => !found.Contains(state));
    }

    static (string played, string found) Try(int killAfter)
    {
        string folder = Directory.CreateTempSubdirectory("velmora-kill-").FullName;
        var said = (PaydayKiller.Start(SaleVictim.Switch, folder, $"{killAfter}"), PaydayKiller.Start(SaleVictim.Switch, folder, "0"));
        Directory.Delete(folder, recursive: true);
        return said;
    }
}
