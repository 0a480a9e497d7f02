/*
 * Plays either side of the kill tests. A victim's switch with its exact number of arguments turns
 * the process into that victim, whose result becomes the exit code. Anything else runs the
 * killers, and the exit code is 0 only when their results add up to 0.
 */
namespace Kill;

/// <summary>Shows that nothing that was saved is lost in a kill: <c>dotnet run --project tests/Kill -- 300</c>.</summary>
static class Program
{
    static int Main(string[] arguments)
    {
        if (arguments is [Victim.Switch, var folder])
            return Victim.Run(folder);
        if (arguments is [PaydayVictim.Switch, var data, var writes])
            return PaydayVictim.Run(data, int.Parse(writes));
        if (arguments is [SaleVictim.Switch, var till, var after])
            return SaleVictim.Run(till, int.Parse(after));
        if (arguments is [RecordVictim.Switch, var player, var settings, var seconds])
            return RecordVictim.Run(player, settings, int.Parse(seconds));
        if (arguments is [PackVictim.Switch, var packs])
            return PackVictim.Run(packs);
        if (arguments is [EndingVictim.Switch, var home, var server, var end])
            return EndingVictim.Run(home, server, end);

        int kills = arguments is [var count] ? int.Parse(count) : 300;
        // The killers run one after another, in this order. Records stop at 40 kills and packs at
        // 100, so 300 gives 300, 40 and 100.
        int lost = Killer.Run(kills, Console.WriteLine) + PaydayKiller.Run(Console.WriteLine) + SaleKiller.Run(Console.WriteLine)
            + RecordKiller.Run(Math.Min(kills, 40), Console.WriteLine) + EndingKiller.Run(Console.WriteLine)
            + PackKiller.Run(Math.Min(kills, 100), Console.WriteLine);
        Console.WriteLine($"{kills} kills, {lost} lost");
        return lost == 0 ? 0 : 1;
    }
}
