namespace Velmora.Bench;

/// <summary>
/// The telephone's coiled cord. Its free leg is stretched by the handset that is picked up, and hangs down while there is none.
/// </summary>
public sealed class CurlyCord
{
    /// <summary>
    /// The leg as it is modelled, from where it leaves the loop up to the handset; and its way when it lies on the telephone's side.
    /// </summary>
    static readonly Vector3 Foot = new(1.08f, -2.92f, 2.25f), Top = new(0.27f, 3.65f, -3.42f), Lying = new(0, -0.04f, -1);

    /// <summary>The share of the leg that bends, and the pieces into which its way is cut.</summary>
    const float Bends = 0.4f;
    const int Pieces = 24;

    /// <summary>The share of its length to which it draws together once nothing stretches it.</summary>
    const float Slack = 0.7f;

    readonly MeshRenderer curls;
    readonly Mesh mesh;
    readonly Vector3[] places, normals, bent;

    /// <summary>For each vertex, its share of the way up the leg; 0 in the loop and in the leg that is plugged in.</summary>
    readonly float[] along;

    /// <summary>How the leg is turned at the end of each piece, and where that end is.</summary>
    readonly (Quaternion Turn, Vector3 At)[] way = new (Quaternion, Vector3)[Pieces + 1];

    /// <summary>Radians by which the leg hangs about the cord's own X axis, and out from the telephone's side.</summary>
    Vector2 hangs;

    /// <summary>It is on its way to hang straight down.</summary>
    bool swings;

    /// <param name="curls">It gets its own copy of the mesh.</param>
    public CurlyCord(MeshRenderer curls, Mesh mesh)
    {
        (this.curls, this.mesh, curls.Mesh) = (curls, mesh, mesh);
        (places, normals) = (mesh.Positions.ToArray(), mesh.Normals.ToArray());
        bent = new Vector3[normals.Length];
        along = [.. places.Select(Along)];
        mesh.Dynamic = true;
    }

    static float Along(Vector3 place)
    {
        // Between the two legs, which lean towards each other.
        const float Between = 0.18f, Lean = 0.81f;
        float share = Vector3.Dot(place - Foot, Top - Foot) / (Top - Foot).LengthSquared();
        return share > 0 && place.X > Between - Lean * share ? MathF.Min(share, 1) : 0;
    }

    /// <summary>However the telephone is turned, the leg comes to hang straight down. True while it moves.</summary>
    public bool Swing(float dt)
    {
        const float Stirs = 0.15f, Still = 0.01f;
        var left = Down() - hangs;
        swings = left.Length() > (swings ? Still : Stirs);
        if (swings)
            hangs += (1 - MathF.Exp(-7 * dt)) * left;
        return swings;
    }

    /// <summary>
    /// What hangs lower than the mat lies on it, away from the telephone and towards the player. None of it hangs steeply: to whoever looks down
    /// on it, it would seem cut off.
    /// </summary>
    Vector2 Down()
    {
        const float Outwards = 0.12f, MostTurn = 3.4f, Steepest = 0.45f;
        var foot = curls.Node.PointToWorld(Foot);
        float length = Slack * Vector3.Distance(foot, curls.Node.PointToWorld(Top));
        float drop = Maths.Clamp((foot.Y - BenchWorld.DeskTop) / length - 0.1f, 0, Steepest);
        var away = (curls.Node.Right with { Y = 0 }).Normalised;
        var aside = (away + (1 - MathF.Abs(away.Z)) * Vector3.UnitZ).Normalised;
        var down = curls.Node.DirectionToLocal(MathF.Sqrt(1 - drop * drop) * aside - drop * Vector3.Up);
        down = Vector3.Lerp(down, Lying, Maths.Clamp01(-2 * down.X));
        float outward = MathF.Asin(Maths.Clamp(down.X, Outwards, 1));
        var leg = Top - Foot;
        float about = MathF.Atan2(down.Z, down.Y) - MathF.Atan2(leg.Z, leg.Y);
        // The shorter way from where it hangs, but never wound round.
        about = hangs.X + MathF.IEEERemainder(about - hangs.X, MathF.Tau);
        about -= MathF.Abs(about) > MostTurn ? MathF.Sign(about) * MathF.Tau : 0;
        // What leads straight out needs no turn.
        return new Vector2(about * MathF.Min(2 * MathF.Cos(outward), 1), outward);
    }

    /// <param name="limp">From 0, as modelled, to 1.</param>
    /// <param name="pull">By how much its free end has been pulled away.</param>
    public void Lay(float limp, Vector3 pull)
    {
        FindWay(limp);
        var moved = mesh.EditPositions(0, places.Length);
        for (int i = 0; i < places.Length; i++)
        {
            float share = along[i];
            if (share == 0)
            {
                (moved[i], bent[i]) = (places[i], normals[i]);
                continue;
            }
            int piece = Math.Min((int)(share * Pieces), Pieces - 1);
            float within = share * Pieces - piece;
            var turn = Quaternion.Lerp(way[piece].Turn, way[piece + 1].Turn, within);
            moved[i] = Vector3.Lerp(way[piece].At, way[piece + 1].At, within) + turn * (places[i] - Vector3.Lerp(Foot, Top, share))
                + Maths.Smooth(share) * pull;
            bent[i] = turn * normals[i];
        }
        mesh.SetNormals(bent);
    }

    void FindWay(float limp)
    {
        var leg = Top - Foot;
        var piece = float.Lerp(1, Slack, limp) * leg / Pieces;
        var outwards = Vector3.Cross(Vector3.Right, leg).Normalised;
        float leans = MathF.Asin(leg.Normalised.X);
        var at = Foot;
        for (int i = 0; i <= Pieces; i++)
        {
            float bend = limp * Maths.Smooth(Maths.Clamp01(i / (Bends * Pieces)));
            var turn = View.Radians(bend * hangs.X, Vector3.Right) * View.Radians(bend * (leans - hangs.Y), outwards);
            if (i > 0)
                at += Maths.Slerp(way[i - 1].Turn, turn, 0.5f) * piece;
            way[i] = (turn, at);
        }
    }
}
