namespace Velmora.Bench;

/// <summary>
/// The telephone's coiled cord. Its free leg is stretched by the handset that is picked up, and lies limp while there is none.
/// </summary>
public sealed class CurlyCord
{
    /// <summary>The leg as it is modelled, from where it leaves the loop up to the handset; and its way when it lies beside the telephone.</summary>
    static readonly Vector3 Foot = new(1.08f, -2.92f, 2.25f), Top = new(0.27f, 3.65f, -3.42f), Lying = new(0.1f, -0.04f, -1);

    /// <summary>How far it winds to either side when it lies.</summary>
    const float Winding = 0.9f;

    readonly Mesh mesh;
    readonly Vector3[] places, normals;

    /// <summary>For each vertex, its share of the way up the leg; 0 in the loop and in the leg that is plugged in.</summary>
    readonly float[] along;

    /// <param name="mesh">This cord's own copy.</param>
    public CurlyCord(Mesh mesh)
    {
        (this.mesh, places, normals) = (mesh, mesh.Positions.ToArray(), mesh.Normals.ToArray());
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

    /// <param name="limp">From 0, as modelled, to 1.</param>
    /// <param name="pull">By how much its free end has been pulled away.</param>
    public void Lay(float limp, Vector3 pull)
    {
        var down = Maths.FromTo(Top - Foot, Lying);
        var bent = new Vector3[normals.Length];
        var moved = mesh.EditPositions(0, places.Length);
        for (int i = 0; i < places.Length; i++)
        {
            float share = along[i];
            var turn = Maths.Slerp(Quaternion.Identity, down, limp * Maths.Smooth(Maths.Clamp01(share / 0.4f)));
            moved[i] = share == 0 ? places[i] : Foot + turn * (places[i] - Foot) + Maths.Smooth(share) * pull
                + new Vector3(limp * Winding * share * MathF.Sin(MathF.Tau * share), 0, 0);
            bent[i] = turn * normals[i];
        }
        mesh.SetNormals(bent);
    }
}
