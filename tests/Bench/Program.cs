/*
 * Picks the budgets by reflection, prints each row as soon as it is measured, and exits with 0
 * only if every row holds. It is also the child process that Budget.MeasuredAlone starts: then it
 * prints the numbers of one budget, one to a line and without the heading, because the parent
 * parses every line.
 */
using System.Globalization;
using System.Reflection;
using Testing;

namespace Bench;

/// <summary>
/// Prints the table of budgets: all of them, or those whose class name holds one of the arguments. "-size W H" sets the window's size.
/// </summary>
static class Program
{
    public const string Alone = "-alone", Sized = "-size";

    static int Main(string[] wanted)
    {
        // The size has to come first: "-size 1280 800 Canvas" leaves only "Canvas" to choose by.
        if (wanted is [Sized, var width, var height, .. var others])
            (Rig.Size, wanted) = ((int.Parse(width, CultureInfo.InvariantCulture), int.Parse(height, CultureInfo.InvariantCulture)), others);
        if (wanted is [Alone, var name])
        {
            // Names match by a part of them, so Single throws if no class or more than one
            // contains this name.
            foreach (double number in BudgetsOf([name]).Single().MeasureHere())
                Console.WriteLine(FormattableString.Invariant($"{number}"));
            return 0;
        }

        Console.WriteLine(Row.Heading);
        bool allHold = true;
        foreach (var row in BudgetsOf(wanted).SelectMany(budget => budget.Measure()))
        {
            Console.WriteLine(row);
            allHold &= row.Holds;
        }
        return allHold ? 0 : 1;
    }

    static IEnumerable<Budget> BudgetsOf(string[] wanted) => Assembly.GetExecutingAssembly().GetTypes()
        .Where(type => type.IsSubclassOf(typeof(Budget)))
        .Where(type => wanted.Length == 0 || wanted.Any(word => type.Name.Contains(word, StringComparison.OrdinalIgnoreCase)))
        .OrderBy(type => type.Name)
        .Select(type => (Budget)Activator.CreateInstance(type)!);
}
