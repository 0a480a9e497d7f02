namespace Velmora.MiniGames.PlugMatch;

/// <summary>One board. Cells are numbered row by row from the top left; plugs through the groups, in their order.</summary>
public sealed class Deck
{
    /// <summary>What a cell may be besides a colour's number.</summary>
    public const int NoSocket = -2, Plain = -1;

    public readonly int Tier, Cols, Rows, Seed;
    public readonly int[] Cells, Colors, Start;

    /// <summary>Plugs corded one to the next; in a ring also the last to the first.</summary>
    public readonly (int[] Members, bool Ring)[] Groups;

    public readonly (int A, int B)[] Links;

    /// <summary>For each plug, those that it is corded to.</summary>
    public readonly int[][] Partners;

    /// <summary>One of the shortest.</summary>
    public (int From, int To)[] Solution = [];

    /// <summary>Cells as bits: all sockets, and for each cell those that it touches.</summary>
    internal readonly int SocketBits;
    internal readonly int[] NearBits;

    public Deck(int tier, int seed, int cols, int[] cells, int[] colors, int[] start, (int Size, bool Ring)[] groups)
    {
        (Tier, Seed, Cols, Rows, Cells, Colors, Start) = (tier, seed, cols, cells.Length / cols, cells, colors, start);
        Groups = [.. groups.Select((group, g) => (Enumerable.Range(groups[..g].Sum(each => each.Size), group.Size).ToArray(), group.Ring))];
        Links = [.. Groups.SelectMany(g => g.Members.Zip(g.Ring ? [.. g.Members[1..], g.Members[0]] : g.Members[1..]))];
        Partners =
            [.. colors.Select((_, i) => Links.Where(link => link.A == i || link.B == i).Select(link => link.A + link.B - i).ToArray())];
        SocketBits = Bits(s => cells[s] != NoSocket);
        NearBits = [.. cells.Select((_, s) => Bits(t => Rules.Adj(cols, s, t)))];

        int Bits(Func<int, bool> wanted) => Enumerable.Range(0, cells.Length).Where(wanted).Sum(s => 1 << s);
    }

    public int Plugs => Colors.Length;

    /// <summary>The fewest moves that solve it.</summary>
    public int Min => Solution.Length;
}
