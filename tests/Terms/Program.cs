using Engine;
using Velmora.Base;

namespace TermCheck;

/// <summary>
/// Lists the terms and the devices' texts that are missing from the language tables or no longer used, and fails when there are any.
/// "-update" first makes a place for each in the tables; "-prune" does that and drops the unused ones.
/// </summary>
static class Program
{
    static int Main()
    {
        var code = CodeTerms.OfTheGame();
        var (update, prune) = (Switches.Has("-update"), Switches.Has("-prune"));
        var tables = new Tables(Tables.Shipped, code, Lang.Open);
        var devices = new DeviceTables(DeviceTables.Shipped, DeviceTexts.OfTheGame(), Lang.Open);
        if (update || prune)
        {
            tables.Update(prune);
            devices.Update(prune);
        }

        List<string> faults = [.. tables.Faults(), .. devices.Faults()];
        faults.ForEach(Console.WriteLine);
        Console.WriteLine($"{code.English.Count} terms in the code, {faults.Count} to see to");
        return faults.Count == 0 ? 0 : 1;
    }
}
