/*
 * Yields a sentence for each place where a device's record, plan and model disagree. `DeviceCheck`
 * runs `BuildFaults` first and goes on to shapes and surfaces only if that finds nothing, since
 * they build on sound ids, nodes and waits. `JobFaults` runs either way, so it has to cope with a
 * device that failed the first pass. Both are iterators, so nothing is checked until the result is
 * enumerated.
 */
using Velmora.MiniGames;

namespace Workshop.Checking;
/// <summary>Whether a device's record, plan and model agree with each other.</summary>
static class RecordCheck
{
    const int MostTriangles = 60_000;

    // Below these shares of the device's radius, the bench leaves a part on its neighbour.
    const float LeastLength = 0.12f, LeastBreadth = 0.11f;

    static readonly string[] Games = [.. MiniGames.Keys, .. MiniGames.ExtraKeys, .. MiniGames.NewKeys];

    /// <summary>Ids, nodes, and what holds what.</summary>
    public static IEnumerable<string> BuildFaults(Specimen device)
    {
        var data = device.Data;
        if (data.radius <= 0)
            yield return "The record has no radius.";
        // The rest needs this node: `Specimen` takes its pieces from under it, so without it there
        // are none, and each part would be reported as well.
        if (DevicePose.FindDevice(device.Model, data) is not { } holder)
        {
            yield return $"The model has no node \"{data.key}\" with the first part as its child.";
            yield break;
        }

        // `Specimen` makes a piece only for the first part with an id, so a second one would drop
        // out of all checks that go by pieces.
        foreach (var twice in data.parts.GroupBy(part => part.id).Where(same => same.Count() > 1))
            yield return $"Two parts have the id \"{twice.Key}\".";
        foreach (var stray in holder.Children.Where(node => !data.parts.Exists(part => part.id == node.Name)))
            yield return $"The model has a node \"{stray.Name}\" that is no part: it would stay behind in the air.";
        foreach (string fault in data.parts.SelectMany(part => PartFaults(device, part)))
            yield return fault;

        // `OutBefore` starts from what a piece waits for, not from the piece, so it holds the
        // piece only if the waits lead back to it. With A and B waiting for each other and C for
        // A, this lists A and B but not C.
        string[] circle = [.. device.Pieces.Where(piece => Specimen.OutBefore(piece).Contains(piece)).Select(piece => piece.Id)];
        if (circle.Length > 0)
            yield return $"These wait for each other in a circle: {string.Join(", ", circle)}.";
    }

    /// <summary>Tasks, texts and budgets.</summary>
    public static IEnumerable<string> JobFaults(Specimen device)
    {
        (var data, var plan) = (device.Data, device.Plan);
        if (plan.lv != data.job)
            yield return $"The plan is for level {plan.lv}, the record for job {data.job}.";
        if (plan.tasks.Count == 0)
            yield return "The plan has no task: with nothing to clean or repair, nothing can be taken out.";
        if (data.partCount != data.parts.Count(part => !part.screw) || data.screwCount != data.parts.Count(part => part.screw))
            yield return "partCount and screwCount are not the numbers of parts and screws.";

        string?[] named = [.. plan.tasks.Select(task => task.part), .. plan.keep, .. plan.loose, .. plan.slots ?? []];
        // A base of null or "-" is passed over; with null, `Specimen.Base` picks one itself.
        foreach (string? id in named.Concat(plan.basePart is null or "-" ? [] : [plan.basePart]).Where(id => device.Find(id) == null))
            yield return $"The plan names \"{id}\", which is no part.";
        // A kept part that found its host is no longer a piece, and `Find` returns the host, whose
        // id differs. Getting the part itself back means that no host took it.
        foreach (string id in plan.keep.Where(id => device.Find(id)?.Id == id))
            yield return $"{id} is to stay on another part, but no part has it in its `after`.";

        // A task without a game is dropped by `OfType`, as null stands for cleaning, while a
        // repair without one becomes "" and is looked up like the others.
        var games = plan.tasks.Select(task => task.game)
            .Concat(data.game?.repairs.Select(repair => repair.game ?? "") ?? []);
        foreach (string game in games.OfType<string>().Except(Games))
            yield return $"A repair names the game \"{game}\". There are: {string.Join(", ", Games)}.";

        foreach (var piece in device.Pieces.Where(piece => !named.Contains(piece.Id) && IsTooSmall(piece, data.radius)))
            yield return $"{piece.Id} is so small that the bench would leave it on its neighbour: name it in the plan's `loose` or `keep`.";

        // Inactive nodes count too, and exactly `MostTriangles` still passes.
        int triangles = device.Model.AllUnder<MeshRenderer>(inactiveToo: true).Sum(renderer => renderer.Mesh?.TriangleCount ?? 0);
        if (triangles > MostTriangles)
            yield return $"It has {triangles} triangles; {MostTriangles} are allowed.";

        foreach (string fault in Texts(device).SelectMany(text => StoryCheck.InBothLanguages(text.what, text.en, text.vi)))
            yield return fault;
    }

    static IEnumerable<string> PartFaults(Specimen device, PartData part)
    {
        if (!PlainName.IsKey(part.id))
            yield return $"The id \"{part.id}\" may hold only letters, digits, '_' and '-'.";
        // For a part that stays on another, `Find` gives the host, and `FindDeep` then goes down
        // to the part's own node.
        if (device.Find(part.id)?.Node.FindDeep(part.id) is not { } node || node.GetUnder<MeshRenderer>() == null)
        {
            yield return $"{part.id} has no node with a mesh in the model.";
            yield break;
        }

        if (Math.Abs(part.OutEngine.Length() - 1) > 0.01f)
            yield return $"{part.id}'s way out is not of length 1.";
        // `Specimen` has already worked out a negative `dist` for a part with a box, so a negative
        // one left here usually lacks the box.
        if (part.dist <= 0)
            yield return $"{part.id} has no `dist`.";
        foreach (string other in part.after.Where(other => device.Find(other) == null))
            yield return $"{part.id} waits for \"{other}\", which is no part.";
        // Not true covers both a held part that doesn't exist and one that doesn't wait for the
        // screw. `ShapeCheck.Seat` relies on the held part being found.
        if (part.screw && device.Data.parts.Find(held => held.id == part.holds)?.after.Contains(part.id) != true)
            yield return $"Screw {part.id} holds \"{part.holds}\", which is no part that waits for it.";

        IEnumerable<string?> nodes = [.. part.dirtNodes, .. part.glow.Select(glow => glow.node), .. part.spin.Select(spin => spin.node)];
        foreach (string? name in nodes.Where(name => device.Model.FindDeep(name ?? "") == null))
            yield return $"{part.id} names the node \"{name}\", which the model lacks.";
    }

    /// <summary>
    /// Takes the two longest sides of the world box; the thinnest doesn't count. With radius 1,
    /// sides of 0.2 and 0.05 pass the length but fail the breadth, as the root of 0.01 is 0.1,
    /// below 0.11.
    /// </summary>
    static bool IsTooSmall(Specimen.Piece piece, float radius)
    {
        var size = DeviceViewer.WorldBounds(piece.Node).Size;
        float[] sides = [.. new[] { size.X, size.Y, size.Z }.OrderDescending()];
        return !piece.Data.screw && (sides[0] < LeastLength * radius || MathF.Sqrt(sides[0] * sides[1]) < LeastBreadth * radius);
    }

    static IEnumerable<(string what, string? en, string? vi)> Texts(Specimen device)
    {
        var data = device.Data;
        yield return ("The device's name", data.name, data.nameVi);
        yield return ("The tip", data.tip, data.tipVi);
        foreach (var part in data.parts)
        {
            yield return ($"The name of {part.id}", part.name, part.nameVi);
            // An optional text is listed once either language has it, so that the missing one is
            // reported; with neither, it is left out.
            if ((part.breaks ?? part.breaksVi) != null)
                yield return ($"What breaks in {part.id}", part.breaks, part.breaksVi);
            if (part.found is not { } found)
                continue;
            yield return ($"The thing found with {part.id}", found.en, found.vi);
            if ((found.noteEn ?? found.noteVi) != null)
                yield return ($"The note on {part.id}", found.noteEn, found.noteVi);
        }
        foreach (var task in device.Plan.tasks.Where(task => (task.fault ?? task.faultVi) != null))
            yield return ($"The fault of {task.part}", task.fault, task.faultVi);
        foreach (var paint in data.game?.paint ?? [])
            yield return ($"The name of the colour {paint.color}", paint.nameEn, paint.nameVi);
    }
}
