using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>
/// Whether a recipe can be built and played at all. It may come from anywhere, so nothing in it may keep the game busy without end,
/// and no name in it may lead out of a folder.
/// </summary>
public static class RecipeCheck
{
    public const int MostParts = 250, MostPieces = 2500, MostEntries = 1000;

    // Far beyond any device, and within what a float can square.
    const float Farthest = 1e5f;

    /// <summary>Null when it is sound. Lists that were given as null, or that hold nulls, are put right.</summary>
    public static string? FaultIn(Recipe r)
    {
        Mend(r);
        if (r.parts.Count > MostParts)
            return $"it has more than {MostParts} parts";
        if (r.parts.Sum(part => part.pieces.Count) > MostPieces)
            return $"it has more than {MostPieces} pieces";
        if (r.parts.Exists(part => part.mats.Count + part.after.Count + part.glow.Count + part.spin.Count > MostEntries))
            return "a part has too many entries";
        if (r.parts.Find(part => !PlainName.StaysInFolder(part.id)) is { } nameless)
            return $"\"{nameless.id}\" is no id for a part";
        if (r.parts.CountBy(part => part.id!).FirstOrDefault(same => same.Value > 1).Key is { } twice)
            return $"two parts have the id {twice}";
        if (r.parts.Find(part => !HasMeasure(part)) is { } vast)
            return $"{vast.id} has numbers without measure";
        return CircleIn(r.parts) is { } waiting ? $"{waiting} waits for itself" : null;
    }

    static void Mend(Recipe r)
    {
        r.device ??= new RecipeDevice();
        Mend(ref r.parts);
        foreach (var part in r.parts)
        {
            Mend(ref part.pieces);
            Mend(ref part.mats);
            Mend(ref part.after);
            Mend(ref part.dirtNodes);
            Mend(ref part.merged);
            Mend(ref part.glow);
            Mend(ref part.spin);
        }
        if (r.job is not { } job)
            return;
        job.spice ??= new RecipeSpice();
        Mend(ref job.brokenIds);
        Mend(ref job.repairs);
        Mend(ref job.dirtyIds);
        Mend(ref job.grimeIds);
        Mend(ref job.paint);
        Mend(ref job.sticker);
        job.repairs.RemoveAll(repair => repair.id == null);
    }

    static void Mend<T>(ref List<T> list) where T : class
    {
        list ??= [];
        list.RemoveAll(entry => entry == null);
    }

    static bool HasMeasure(RecipePart part) =>
        HasMeasure(part.pos, part.rot, part.outDir, [part.dist, part.screw?.scale ?? 1]) && HasMeasure(part.scale)
        && part.pieces.TrueForAll(piece => HasMeasure(piece.at, piece.rot) && HasMeasure(piece.scale));

    static bool HasMeasure(params float[]?[] vectors) =>
        vectors.All(vector => vector == null || vector.All(number => Math.Abs(number) <= Farthest));

    static bool HasMeasure(JToken? scale) => HasMeasure(Vector3.Abs(RecipePart.ScaleOf(scale)).Largest);

    static bool HasMeasure(float number) => number <= Farthest;

    /// <summary>A part that could never come off, since it waits for itself by way of others.</summary>
    static string? CircleIn(List<RecipePart> parts)
    {
        var after = parts.ToDictionary(part => part.id!, part => part.after.ToHashSet());
        while (after.Count > 0)
        {
            // Whatever waits only for parts that are out already comes out next.
            string[] free = [.. after.Where(part => !part.Value.Overlaps(after.Keys)).Select(part => part.Key)];
            if (free.Length == 0)
                return after.Keys.First();
            foreach (string id in free)
                after.Remove(id);
        }
        return null;
    }
}
