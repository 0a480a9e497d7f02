/*
 * Turns the job's paint and sticker state into JSON and back. Coat pixels go into picture files
 * beside the JSON, which holds just each file's name and the coat's settings. SavePaint and
 * LoadPaint share coatsKept, so a finished picture that is already on the disk isn't written
 * again. LoadJob has to run before LoadPaint, which clears paintAsk and wrongPaint when a picture
 * can't be recalled.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

using Ask = Economy.Ask;

// Coats and placed stickers in a job's memory.
public sealed partial class Styling
{
    /// <summary>The parts whose finished picture is on the disk already.</summary>
    readonly HashSet<Part> coatsKept = [];

    /// <summary>What the customer asked for depends on the paints owned at that time, so it is remembered by its name.</summary>
    public string? WantedName => PAINTS.ElementAtOrDefault(paintWantIx)?.name;

    /// <summary>
    /// The index is the part's place in level.parts, so a reordered list makes LoadPaint refuse the
    /// old pictures.
    /// </summary>
    public static string CoatFile(int index) => $"coat_{index}.png";

    public void LoadJob(JToken job)
    {
        wrongPaint = (string?)job["wrongPaint"] ?? "";
        // A missing or out-of-range pick becomes -1: with nine paints, 8 is kept and 9 is not.
        paintPick = (int?)job["paintPick"] is >= 0 and int pick && pick < PAINTS.Length ? pick : -1;
        paintAsk = (Ask)((int?)job["paintAsk"] ?? 0);
        stickerAsk = (Ask)((int?)job["stickerAsk"] ?? 0);
        // Looked up by name because indices shift as paints are bought; an unknown name leaves
        // paintWantIx as it was.
        if (Array.FindIndex(PAINTS, paint => paint.name == (string?)job["paintWant"]) is >= 0 and var wanted)
            paintWantIx = wanted;
    }

    public JArray SavePaint()
    {
        var all = new JArray();
        foreach (var (i, part) in level.parts.Index())
        {
            if (part.style.coat is not { } coat || !(part.style.painted || coat.anyPaint))
                continue;
            // An unfinished coat is written at every save and stays out of coatsKept. For a
            // finished one, Add returns true just the first time.
            if (!part.style.painted || coatsKept.Add(part))
                JobMemory.WritePicture(CoatFile(i), coat.PicturePng());
            var saved = new JObject
            {
                ["id"] = part.Id,
                ["file"] = CoatFile(i),
                ["face"] = part.style.paintFace,
                ["pen"] = coat.pen,
                ["fx"] = new JArray(coat.Fx.X, coat.Fx.Y, coat.Fx.Z, coat.Fx.W),
            };
            // The presence of "brushed" is what tells LoadPaint that the coat is unfinished.
            if (!part.style.painted)
                (saved["brushed"], saved["bare"]) = (new JArray(paintStrokes, paintTravel, paintCanDone ? 1 : 0), coat.BareSamples());
            all.Add(saved);
        }
        return all;
    }

    /// <summary>A part whose picture is lost is painted again.</summary>
    public void LoadPaint(JToken all)
    {
        foreach (var saved in (JArray)all)
        {
            var part = level.Memory.PartNamed(saved["id"]);
            var (file, pen, fx) = (CoatFile(level.parts.IndexOf(part)), (int)saved["pen"]!, Numbers(saved, "fx", 4));
            part.style.paintFace = (string?)saved["face"] ?? part.style.paintFace;
            // The coat must exist before Recall can fill it.
            MakeCoat(part);
            float[]? brushed = LevelMemory.Numbers(saved["brushed"]);
            // Comparing with true also catches a part that got no coat.
            if ((string?)saved["file"] != file
                || part.style.coat?.Recall(JobMemory.ReadPicture(file), pen, finished: brushed == null, (string?)saved["bare"]) != true)
            {
                (part.style.painted, paintAsk, wrongPaint) = (false, Ask.None, "");
                continue;
            }
            part.style.coat.SetFx(new Vector4(fx));
            // [12, 3.5, 1] gives 12 strokes, travel 3.5 and paintCanDone true; without the third
            // number it is false.
            if (brushed is [var strokes, var travel, .. var canDone])
                (paintStrokes, paintTravel, paintCanDone) = ((int)strokes, travel, canDone is [1]);
            else
                coatsKept.Add(part);
        }
    }

    /// <summary>
    /// Positions are relative to the part, and X alone stands for the size because loading scales
    /// evenly.
    /// </summary>
    public JArray SaveStickers() => new(Sticking.Kept.Where(sticker => sticker.decal.Alive).Select(sticker =>
    {
        var (at, turn) = (sticker.decal.LocalPosition, sticker.decal.LocalRotation);
        return new JObject
        {
            ["part"] = sticker.on.Id,
            ["id"] = sticker.id,
            ["at"] = new JArray(at.X, at.Y, at.Z),
            ["turn"] = new JArray(turn.X, turn.Y, turn.Z, turn.W),
            ["size"] = sticker.decal.LocalScale.X,
            // For earlier versions.
            ["r"] = sticker.r,
            ["want"] = sticker.onWant,
        };
    }));

    public void LoadStickers(JToken all)
    {
        foreach (var saved in (JArray)all)
        {
            var (on, id) = (level.Memory.PartNamed(saved["part"]), (string?)saved["id"]);
            float size = (float)saved["size"]!;
            // Written as a negated range so that NaN is refused too. The throw ends the loading,
            // but stickers already placed stay.
            if (StickerArt.DieCut(id) == null || !(size > 0 && size < 4 * level.radius))
                throw new InvalidDataException($"{saved.Path} is no sticker");
            var decal = new Node("sticker " + id, on.obj)
            {
                LocalPosition = new Vector3(Numbers(saved, "at", 3)),
                LocalRotation = LevelMemory.TurnOf(Numbers(saved, "turn", 4)),
                LocalScale = new Vector3(size),
            };
            Sticking.Stick(decal, on, id!, (bool)saved["want"]!);
        }
    }

    /// <summary>
    /// Throws unless exactly count numbers are there, so the vector constructors never get a short
    /// array.
    /// </summary>
    static float[] Numbers(JToken saved, string key, int count) => LevelMemory.Numbers(saved[key]) is { } numbers && numbers.Length == count
        ? numbers
        : throw new InvalidDataException($"{saved.Path} has no {key}");
}
