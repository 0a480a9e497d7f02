/*
 * Prints a table and asserts nothing: each mesh kind after the first nine is built from six sets
 * of parameters, and time, triangles, materials and default bounds go into one row. It fails only
 * if a build throws, and its target folder has to exist beforehand.
 */
using System.Diagnostics;
using Newtonsoft.Json.Linq;
namespace GameTests;
public class TmpTests
{
    [Fact]
    public void Table()
    {
        string[] keys =
        [
            "w", "h", "d", "l", "r", "t", "rTop", "seg", "wSeg", "hSeg", "arc", "tube", "bevel", "wall", "plate", "size", "len", "depth", "fins", "blades",
            "n", "cols", "rows", "pitch", "turns", "spokes", "density", "seed", "border", "inset", "corner", "bezel", "r1", "r2", "screwSize",
        ];
        string many = string.Join(',', Enumerable.Repeat("[1,2,0.3,0.4]", 3000));
        // Long lists and a very long text, to see what a kind costs at its worst.
        string lists = $"points:[{many}],chips:[{many}],caps:[{many}],keepOut:[{many}],text:'{new string('W', 9999)}'";
        var lines = new List<string>();
        foreach (string kind in KitMesh.Kinds.Skip(9))
        {
            string line = kind.PadRight(15);
            // After the defaults, all keys get the same number at once, from 0 up to 1e30.
            foreach (string p in (string[])["{}", .. ((float[])[0, 0.01f,1,30,1e30f]).Select(v => $"{{{string.Join(',', keys.Select(key => FormattableString.Invariant($"{key}:{v}")))},{lists}}}")])
            {
                // Emptied each time so that a kept mesh doesn't spoil the timing.
                KitMesh.Clear();
                var clock = Stopwatch.StartNew();
                KitShape? s = KitMesh.Get(kind, JObject.Parse(p), false, null);
                line += $" {clock.ElapsedMilliseconds,5} ms {s?.mesh.TriangleCount,7}t {s?.mats.Count,2}m |";
                if (p == "{}") { var b = s!.mesh.Bounds; line += $" c{-b.Centre.X:0.00},{b.Centre.Y:0.00},{b.Centre.Z:0.00} s{b.Size.X:0.00},{b.Size.Y:0.00},{b.Size.Z:0.00} |"; }
            }
            lines.Add(line);
        }
        File.WriteAllLines("/tmp/n/kitparts/t/table.txt", lines);
    }
}
