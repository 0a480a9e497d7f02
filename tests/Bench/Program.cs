using System.Reflection;

namespace Bench;

/// <summary>Prints the table of budgets: all of them, or those whose class name holds one of the arguments.</summary>
static class Program
{
    static int Main(string[] wanted)
    {
        if (wanted is [MemoryBudget.Here])
        {
            MemoryBudget.PlayHere();
            return 0;
        }
        var budgets = Assembly.GetExecutingAssembly().GetTypes()
            .Where(type => type.IsSubclassOf(typeof(Budget)))
            .Where(type => wanted.Length == 0 || wanted.Any(word => type.Name.Contains(word, StringComparison.OrdinalIgnoreCase)))
            .OrderBy(type => type.Name)
            .Select(type => (Budget)Activator.CreateInstance(type)!);

        Console.WriteLine(Row.Heading);
        bool allHold = true;
        foreach (var row in budgets.SelectMany(budget => budget.Measure()))
        {
            Console.WriteLine(row);
            allHold &= row.Holds;
        }
        return allHold ? 0 : 1;
    }
}
