namespace Velmora.Tools;

/// <summary>Jobs as the command line lists them, from 1: "3,5-7". They keep their order.</summary>
public static class JobList
{
    /// <summary>None when anything in it is neither a number nor a range.</summary>
    public static List<int>? Strict(string list)
    {
        var jobs = new List<int>();
        foreach (string range in list.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] ends = range.Split('-');
            if (ends.Length > 2 || !int.TryParse(ends[0], out int first) || !int.TryParse(ends[^1], out int last))
                return null;
            jobs.AddRange(Between(first, last));
        }
        return jobs;
    }

    /// <summary>Leaves out what is no number.</summary>
    public static List<int> Lenient(string list) =>
    [
        .. from range in list.Split(',')
           let ends = range.Split('-')
           let first = Number(ends[0])
           where first != null
           from job in Between(first.Value, Number(ends.ElementAtOrDefault(1)) ?? first.Value)
           select job,
    ];

    static IEnumerable<int> Between(int first, int last) => Enumerable.Range(first, Math.Max(0, last - first + 1));

    static int? Number(string? word) => int.TryParse(word, out int number) ? number : null;
}
