using Engine;

namespace TermCheck;

/// <summary>
/// Lists the terms that are missing from the language tables or no longer used, and fails when there are any.
/// "-update" first adds the code's terms to the tables; "-prune" does that and drops the unused ones.
/// </summary>
static class Program
{
    static int Main()
    {
        var code = CodeTerms.OfTheGame();
        var tables = new Tables(Tables.Shipped, code);
        if (Switches.Has("-update") || Switches.Has("-prune"))
            tables.Update(prune: Switches.Has("-prune"));

        var faults = tables.Faults();
        faults.ForEach(Console.WriteLine);
        Console.WriteLine($"{code.English.Count} terms in the code, {faults.Count} to see to");
        return faults.Count == 0 ? 0 : 1;
    }
}
