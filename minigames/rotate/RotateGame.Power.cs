namespace Velmora.MiniGames.Rotate;

// Where the power goes. Cell i has the nodes 2i and 2i + 1; only a jumper uses the second, for its east-west wire.
public sealed partial class RotateGame
{
    const int Dark = -1;

    /// <summary>Of each node: how brightly it is drawn, 0 to 1.</summary>
    internal float[] pw = [];

    /// <summary>Of each node: the colour that lit it last, in which it also fades out.</summary>
    internal int[] col = [];

    /// <summary>Of each node: the colour that powers it now, or <see cref="Dark"/>.</summary>
    internal int[] lit = [];

    internal int ledN;
    internal int allNodes;
    internal int litNodes;

    /// <summary>The board has a USB port, so two colours are in play.</summary>
    internal bool two;

    /// <summary>Where the two colours first meet.</summary>
    internal Pt? spark;

    /// <summary>The lamps that are lit by their own colour.</summary>
    public int ledOk { get; private set; }

    public bool shorted => spark != null;

    /// <summary>Some lamp is fed by the other colour.</summary>
    public bool wrongColour { get; private set; }

    public bool WiresLeft => ledOk == ledN && litNodes < allNodes;

    public bool SolvedNow => !shorted && litNodes == allNodes && ledOk == ledN;

    /// <summary>Which of its cell's two nodes an opening belongs to.</summary>
    int PartOf(int i, int bit) => cells[i]?.kind == Kind.Cross && bit is E or W ? 1 : 0;

    List<int> Sources() => [.. Enumerable.Range(0, cells.Length).Where(i => cells[i]?.kind == Kind.Src)];

    IEnumerable<int> LinksOf(int node)
    {
        int i = node / 2;
        foreach ((int bit, int dx, int dy, int back) in DIRS)
        {
            int n = Nbr(i, dx, dy);
            if ((tiles[i] & bit) != 0 && PartOf(i, bit) == node % 2 && n >= 0 && (tiles[n] & back) != 0)
                yield return 2 * n + PartOf(n, back);
        }
    }

    /// <summary>To be run after every change of the tiles.</summary>
    internal void Flow()
    {
        var sources = Sources();
        Spread(sources);
        if (shorted)
            DarkenJoined(sources);
        CountLit();
        for (int node = 0; node < lit.Length; node++)
        {
            if (lit[node] != Dark)
                col[node] = lit[node];
        }
    }

    /// <summary>Each node takes the colour of its nearest source, so a short shows half-way between the two.</summary>
    void Spread(List<int> sources)
    {
        spark = null;
        lit = new int[2 * cells.Length];
        Array.Fill(lit, Dark);
        Queue<int> queue = [];
        foreach (int source in sources)
        {
            lit[2 * source] = cells[source]!.owner;
            queue.Enqueue(2 * source);
        }
        while (queue.TryDequeue(out int node))
        {
            foreach (int next in LinksOf(node))
            {
                if (lit[next] == Dark)
                {
                    lit[next] = lit[node];
                    queue.Enqueue(next);
                }
                else if (lit[next] != lit[node])
                {
                    spark ??= Vector2.Lerp(Center(node / 2), Center(next / 2), 0.5f);
                }
            }
        }
    }

    void DarkenJoined(List<int> sources)
    {
        foreach (int source in sources)
        {
            List<int> network = [2 * source];
            for (int k = 0; k < network.Count; k++)
                network.AddRange([.. LinksOf(network[k]).Where(next => !network.Contains(next))]);
            if (sources.Count(other => network.Contains(2 * other)) >= 2)
                network.ForEach(node => lit[node] = Dark);
        }
    }

    void CountLit()
    {
        (allNodes, ledN, ledOk, wrongColour) = (0, 0, 0, false);
        litNodes = lit.Count(colour => colour != Dark);
        for (int i = 0; i < cells.Length; i++)
        {
            if (cells[i] is not { } part)
                continue;
            allNodes += part.kind == Kind.Cross ? 2 : 1;
            if (part.kind != Kind.Led)
                continue;
            ledN++;
            if (lit[2 * i] == part.owner)
                ledOk++;
            else if (lit[2 * i] != Dark)
                wrongColour = true;
        }
    }
}
