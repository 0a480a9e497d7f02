namespace Velmora.Look;

/// <summary>Cubes round a part, each owned by a seed near it: a cheap answer to which seed is nearest to a place.</summary>
sealed class VoxelFlood
{
    const int Border = 2;

    readonly Vector3 origin;
    readonly int nx, ny, nz;
    readonly int[] owners;
    readonly List<Vector3> seeds;

    /// <summary>The cubes grow by the factor until there are no more than the most.</summary>
    public VoxelFlood(Bounds box, List<Vector3> seeds, float edge, int most, float growth)
    {
        for (Edge = edge; Counts().X * Counts().Y * Counts().Z > most;)
            Edge *= growth;
        (this.seeds, origin) = (seeds, box.Min - new Vector3(Border * Edge));
        (nx, ny, nz) = ((int)Counts().X, (int)Counts().Y, (int)Counts().Z);
        owners = new int[Count];
        Array.Fill(owners, -1);

        Vector3 Counts() => Vector3.Round(box.Size / Edge, MidpointRounding.ToPositiveInfinity) + new Vector3(2 * Border);
    }

    public float Edge { get; }
    public int Count => nx * ny * nz;

    /// <summary>Each seed takes its cube, and then a ring more in each round, as far as its reach.</summary>
    public void Flood(int rounds = int.MaxValue, float reach = float.PositiveInfinity)
    {
        List<int> ring = [], next = [];
        Span<int> around = stackalloc int[27];
        for (int seed = 0; seed < seeds.Count; seed++)
            Claim(VoxelOf(seeds[seed]), seed, ring);
        for (; rounds > 0 && ring.Count > 0; rounds--)
        {
            foreach (int voxel in ring)
            {
                foreach (int other in Around(voxel, around))
                {
                    if (owners[other] < 0 && Vector3.Distance(CentreOf(other), seeds[owners[voxel]]) <= reach)
                        Claim(other, owners[voxel], next);
                }
            }
            (ring, next) = (next, ring);
            next.Clear();
        }
    }

    /// <summary>The seed that owns the place's cube.</summary>
    public Vector3? OwnerAt(Vector3 place) => owners[VoxelOf(place)] is >= 0 and var seed ? seeds[seed] : null;

    /// <summary>To the nearest owner of the place's cube and those round it; the largest float when none is owned.</summary>
    public float NearestSq(Vector3 place)
    {
        float least = float.MaxValue;
        foreach (int voxel in Around(VoxelOf(place), stackalloc int[27]))
        {
            if (owners[voxel] >= 0)
                least = MathF.Min(least, Vector3.DistanceSquared(place, seeds[owners[voxel]]));
        }
        return least;
    }

    void Claim(int voxel, int seed, List<int> claimed)
    {
        if (owners[voxel] >= 0)
            return;
        owners[voxel] = seed;
        claimed.Add(voxel);
    }

    int VoxelOf(Vector3 place)
    {
        var cube = (place - origin) / Edge;
        return Math.Clamp((int)cube.X, 0, nx - 1) + nx * (Math.Clamp((int)cube.Y, 0, ny - 1) + ny * Math.Clamp((int)cube.Z, 0, nz - 1));
    }

    Vector3 CentreOf(int voxel) => origin + Edge * (new Vector3(voxel % nx, voxel / nx % ny, voxel / nx / ny) + new Vector3(0.5f));

    Span<int> Around(int voxel, Span<int> into)
    {
        int x = voxel % nx, y = voxel / nx % ny, z = voxel / nx / ny, count = 0;
        for (int i = 0; i < 27; i++)
        {
            var (otherX, otherY, otherZ) = (x + i % 3 - 1, y + i / 3 % 3 - 1, z + i / 9 - 1);
            if ((uint)otherX < nx && (uint)otherY < ny && (uint)otherZ < nz)
                into[count++] = otherX + nx * (otherY + ny * otherZ);
        }
        return into[..count];
    }
}
