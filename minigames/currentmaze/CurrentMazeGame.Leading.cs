namespace Velmora.MiniGames.CurrentMaze;

// A drag that begins at the spark leads it: the spark runs on from junction to junction, along the tracks that the pointer has passed.
public sealed partial class CurrentMazeGame
{
    /// <summary>In cells: how near to the spark such a drag begins.</summary>
    const float LeadReach = 1.2f;

    Lead? lead;

    void BeginLead(Pt p) => lead = p.DistanceTo(((Pt)SparkAt).Moved(0, DY)) < LeadReach * lay.U ? new Lead(p) : null;

    void MoveLead(Pt p)
    {
        if (lead == null)
            return;
        // A quick hand passes several cells between two frames.
        int steps = 1 + (int)(4 * lead.At.DistanceTo(p) / lay.U);
        for (int step = 1; step <= steps; step++)
        {
            if (CellAt(Vector2.Lerp(lead.At, p, (float)step / steps)) is { } cell)
                lead.Enter(cell);
        }
        lead.At = p;
    }

    int? CellAt(Pt p)
    {
        (int x, int y) = ((int)Math.Floor((p.x - lay.OX) / lay.U), (int)Math.Floor((p.y - DY - lay.OY) / lay.U));
        return x < 0 || y < 0 || x >= lv.C || y >= lv.R ? null : x + y * lv.C;
    }

    /// <summary>The spark has come to rest, or the pointer has moved: on to the next track that it has passed.</summary>
    void FollowLead()
    {
        while (lead is { Ahead: [var cell, ..] ahead } && mv == null && !Reached)
        {
            if (FirstDirection(d => Maze.Slide(lv, Pos, d, Charged)?.Path.IndexOf(cell) > 0) is { } way)
                Go(way);
            else
                ahead.RemoveAt(0);
        }
    }

    /// <summary>
    /// No track sets out that way, but one may lead there: whoever drags at the junction where it ends needn't follow its bends.
    /// </summary>
    bool GoTowards(Pt? drag, int refused)
    {
        if (drag is { } way && !Reached && mv == null && TrackTowards(way) is { } d)
            return Go(d);
        RefuseWay(refused);
        return false;
    }

    /// <summary>The only track that ends about there, as seen from the spark.</summary>
    int? TrackTowards(Vector2 way)
    {
        const float About = 0.7f, Elsewhere = 0.5f;
        if (way.Length() < SWIPE)
            return null;
        var near = Enumerable.Range(0, 4).Select(d => (d, match: Match(d))).Where(static track => track.match > Elsewhere).ToList();
        return near is [{ match: > About } only] ? only.d : null;

        float Match(int d)
        {
            if (Maze.Slide(lv, Pos, d, Charged)?.End is not { } end || end == Pos)
                return 0;
            var there = new Vector2(end % lv.C - Pos % lv.C, end / lv.C - Pos / lv.C);
            return Vector2.Dot(Vector2.Normalize(way), Vector2.Normalize(there));
        }
    }

    sealed class Lead(Pt at)
    {
        public readonly Pt From = at;
        public Pt At = at;

        /// <summary>The way in which it set out, if no track goes there.</summary>
        public int? Refused;

        /// <summary>The cells that the pointer has entered and the spark hasn't run to yet.</summary>
        public readonly List<int> Ahead = [];

        /// <summary>The spark's last run, and how far along it the pointer has come.</summary>
        List<int> run = [];
        int come;

        /// <summary>The spark has followed it.</summary>
        public bool Led => run.Count > 0;

        /// <summary>A pointer that only catches up with the spark leads it nowhere; one that turns back on the same track does.</summary>
        public void Enter(int cell)
        {
            if (!Passes(cell) && (Ahead.Count == 0 || Ahead[^1] != cell))
                Ahead.Add(cell);
        }

        public void Begin(List<int> path)
        {
            (run, come) = (path, 0);
            while (Ahead.Count > 0 && Passes(Ahead[0]))
                Ahead.RemoveAt(0);
        }

        bool Passes(int cell)
        {
            int at = run.IndexOf(cell);
            if (at < come)
                return false;
            come = at;
            return true;
        }
    }
}
