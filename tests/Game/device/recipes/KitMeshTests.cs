/*
 * Checks KitMesh from request to cached shape: parameters are read leniently through Ctx, a piece
 * is built to a known box, and equal requests get the same KitShape. The cache is static and
 * shared by the tests, so those that depend on its contents clear it first. Further tests cover
 * failed builds, label pictures, repeatable random numbers and limits on time and size. The
 * private Get asks without a slot and throws when nothing was built.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class KitMeshTests
{
    /// <summary>Kind, parameters, and the box that the piece fills: its middle and its size, right-handed.</summary>
    public static readonly TheoryData<string, string, Vector3, Vector3> Pieces = new()
    {
        { "box", "{}", default, new(2, 1, 2) },
        { "box", "{w:'5.5',h:null,d:-1}", default, new(5.5f, 1, 0.02f) },
        { "rbox", "{w:4,r:9}", default, new(4, 1, 2) },
        { "cyl", "{axis:'x',rTop:0,h:3}", default, new(3, 2, 2) },
        { "cyl", "{axis:'Y',h:3}", default, new(2, 3, 2) },
        { "sphere", "{half:true,squash:0.5}", new(0, 0.25f, 0), new(2, 0.5f, 2) },
        { "torus", "{}", default, new(2.4f, 0.4f, 2.4f) },
        { "torus", "{axis:'x',arc:'x'}", default, new(0.4f, 2.4f, 2.4f) },
        { "slab", "{h:0.2,w:3}", default, new(3, 0.2f, 4) },
        { "shell", "{}", new(0, 1, 0), new(10, 2, 6) },
        { "shell", "{top:false,screwHoles:[[4,2],[1],7]}", new(0, 0.9915f, 0), new(10, 2.017f, 6) },
        { "shell", "{w:1,l:1,wall:2}", new(0, 1, 0), new(1, 2, 1) },
        { "label", "{face:-1}", default, new(3, 0, 0.8f) },
        { "screw", "{size:2}", new(0, -0.255f, 0), new(1.2f, 0.93f, 1.2f) },
        { "screw", "{head:'nut'}", new(0, -0.04f, 0), new(0.68f, 0.64f, 0.68f) },
    };

    [Theory, MemberData(nameof(Pieces))]
    public void APieceFillsItsBox(string kind, string parameters, Vector3 middle, Vector3 size)
    {
        // The rows show how input is bent into shape: for a box '5.5' is read as a number, null
        // falls back to 1, and a depth of -1 is raised to 0.02. The middles have x = 0, so
        // mirroring x wouldn't show here.
        var box = Get(kind, parameters).mesh.Bounds;
        bool fits = (box.Centre - middle).Length() < 0.01f && (box.Size - size).Length() < 0.02f;
        Assert.True(fits, $"{kind} {parameters}: {box.Centre}, {box.Size}");
    }

    [Fact]
    public void ParametersAreReadOrFallBack()
    {
        static T[] Each<T>(Func<KitMesh.Ctx, T> read, params string[] values) =>
            Array.ConvertAll(values, value => read(new KitMesh.Ctx(JObject.Parse($"{{k:{value}}}"), null, false)));
        // F takes a default, a minimum and a maximum. Text that holds a number counts, even with a
        // space behind it, and 1e9 is cut to 10.
        Assert.Equal([3.5f, 7, -1, 10], Each(c => c.F("k", 2, -5, 10), "3.5", "7", "'-1e0 '", "1e9"));
        // What isn't a finite number gives the default instead of being clamped: 1e999 yields 2,
        // not 10.
        Assert.All(Each(c => c.F("k", 2, -5, 10), "1e999", "NaN", "'x'", "true", "null", "[1]"), value => Assert.Equal(2, value));
        // Halves go to the even neighbour, so 2.5 gives 2 and 3.5 gives 4. A whole number too
        // large for an integer is clamped to 10.
        Assert.Equal([2, -2, 4, 10, 3], Each(c => c.I("k", 3, -5, 10), "2.5", "-2.5", "'3.5'", "99999999999999999999", "{}"));
        // The whole number 0 is the one value here that gives false; 0.0 and the text 'false' come
        // out as true, which is also the default.
        Assert.Equal([true, true, false, true, true], Each(c => c.B("k", true), "true", "7", "0", "'false'", "0.0"));
        Assert.Equal(["a", "12", "true", "[1,2]", "d"], Each(c => c.S("k", "d"), "'a'", "12", "true", "[1, 2]", "null"));
        Assert.Equal([0xffa500, 0xffa500], Each(c => c.Col("k", 1), "'#FFA500'", "'#ffa500'"));
        // A colour needs # and exactly six digits; short forms, names and an added alpha give the
        // default.
        Assert.Equal([1, 1, 1], Each(c => c.Col("k", 1), "'#fa0'", "'orange'", "'#ffa500ff'"));
    }

    [Fact]
    public void EqualRequestsShareAShape()
    {
        KitShape? Ask(string kind, string? parameters, string? slot) =>
            KitMesh.Get(kind, parameters == null ? null : JObject.Parse(parameters), slot != null, slot);
        Assert.Same(Ask("box", null, null), Ask("box", "{}", null));
        // 1 and 1.0 are the same size but are told apart, so the two requests build two shapes.
        Assert.NotSame(Ask("box", "{w:1}", null), Ask("box", "{w:1.0}", null));
        Assert.Equal("slot", Ask("box", null, "#204a2f")!.mats[0].Key);
        // A box in a slot carries only the slot's marker, so the colour doesn't matter to it. A
        // pcb depends on the colour and needs a shape for each.
        Assert.Same(Ask("box", null, "#204a2f"), Ask("box", null, "#102030"));
        Assert.NotSame(Ask("pcb", null, "#204a2f"), Ask("pcb", null, "#102030"));
        Assert.Null(Ask("Box", null, null));

        var label = Ask("label", null, null)!;
        label.mats[0].tex!.Destroy();
        // A shape whose texture is gone isn't handed out again: the next request builds a new one,
        // and the old mesh is destroyed as well.
        Assert.True(Ask("label", null, null) is { Alive: true } again && again != label && !label.mesh.Alive);
    }

    [Fact]
    public void TheOldestShapesGoFirst()
    {
        KitMesh.Clear();
        // The parameter i only makes the requests differ. 1500 shapes just fit, as box 0 must
        // still be there when it is asked for again.
        KitShape[] boxes = [.. Enumerable.Range(0, 1500).Select(i => Get("box", $"{{i:{i}}}"))];
        Get("box", "{i:0}");
        Get("box", "{i:1500}");
        // Asking for box 0 made it the most recently used, so the 1501st shape pushes out box 1.
        Assert.Equal([1], boxes.Index().Where(box => !box.Item.Alive).Select(box => box.Index));
        KitMesh.Clear();
        Assert.DoesNotContain(boxes, box => box.Alive);
    }

    [Fact]
    public void WhatCantBeBuiltIsSaid() => Rig.Run(() =>
    {
        // An unknown kind is skipped with a warning, and 5 is read as the text '5'. The bare 7 is
        // passed over silently, and a hole without a kind is accepted.
        var shape = Get("shell", "{holes:[{kind:'star'},7,{kind:5},{r:1}]}");
        Assert.Equal("kit 'shell': hole kind 'star' skipped; hole kind '5' skipped", shape.warning);
        var broken = JObject.Parse("{screwHoles:[['a',1]]}");
        // A failed build returns null and isn't remembered: the second request tries again and
        // logs a second line.
        for (int i = 0; i < 2; i++)
            Assert.Null(KitMesh.Get("shell", broken, false, null));
        Assert.Equal(2, Rig.Lines.Count(line => line.Text.StartsWith("[Kit] shell {\"screwHoles\":[[\"a\",1]]}: ")));
    });

    [Fact]
    public void LabelsShareTheirPictures()
    {
        string text = new('M', 50);
        var label = KitMesh.LabelTex(text, 3, 0.8f, "#ffffff", null, 700);
        // The height follows the label's proportions: 256 * 0.8 / 3 is 68.
        Assert.Equal((256, 68), (label.Width, label.Height));
        // Both texts are 40 letters or longer and differ only after that, so they share one
        // picture.
        Assert.Same(label, KitMesh.LabelTex(text[..40], 3, 0.8f, "#ffffff", null, 700));
        // In proportion the height would be 256 * 0.1 / 4, about 6; it is raised to 16.
        Assert.Equal(16, KitMesh.LabelTex("", 4, 0.1f, null, "#000000", 700).Height);
        Assert.True(KitMesh.LabelTex("tall", 0.1f, 20, null, null, 700).Height <= 512);
    }

    [Fact]
    public void DiceAndColoursAreTheSameEverywhere()
    {
        var dice = KitMesh.Rng(1);
        // These numbers are pinned because a change to the generator would change what a given
        // seed produces.
        Assert.Equal([0.3171f, 0.75068f, 0.86662f], ((float[])[dice(), dice(), dice()]).Select(value => MathF.Round(value, 5)));
        Assert.Equal(KitMesh.Rng(7)(), KitMesh.Rng(7)());
        Assert.InRange(KitMesh.Rng(0)(), 1e-6f, 1);
        // Colours are mixed in linear light: half of white is 188 of 255 in sRGB, not 128. The
        // share is clamped, so 2 counts as 1.
        Assert.Equal("#BCBCBC", $"{KitMesh.Tone(Colour.Black, Colour.White, 0.5f)}");
        Assert.Equal("#FFFFFF", $"{KitMesh.Tone(Colour.Black, Colour.White, 2)}");
        // Halves go up here, -2.5 to -2, unlike in Ctx.I, which takes 2.5 to 2.
        Assert.Equal((3, -2), (KitMesh.Round(2.5f), KitMesh.Round(-2.5f)));
    }

    /// <summary>Whatever a recipe's author writes, a piece is built soon, and is of a size that a game can show.</summary>
    [Fact]
    public void NoParametersAreTooMuch()
    {
        string[] keys =
        [
            "w", "h", "d", "l", "r", "t", "n", "rTop", "seg", "wSeg", "hSeg", "arc", "tube", "bevel", "wall", "plate", "size", "len",
            "depth", "fins", "blades", "cols", "rows", "pitch", "turns", "spokes", "density", "seed", "border", "inset", "corner", "bezel",
            "r1", "r2", "screwSize",
        ];
        string many = string.Join(',', Enumerable.Repeat("[1,2,0.3,0.4]", 3000));
        const string overlapping = "{kind:'grille',w:80,l:80,pitch:1.5,r:0.9},{kind:'slots',n:60,w:80,l:80,slotW:5}";
        string holes = string.Join(',', Enumerable.Repeat(overlapping, 300)), text = new('W', 9999);
        string lists = $"points:[{many}],chips:[{many}],caps:[{many}],keepOut:[{many}],screwHoles:[{many}],holes:[{holes}],text:'{text}'";
        float[] values = [-1e30f, 1, 1e30f];
        var dice = new Random(5);
        foreach (string kind in KitMesh.Kinds)
        {
            // NaN isn't passed on: it stands for a round in which each key draws its own value
            // from the three. The fixed seed makes those draws repeatable.
            foreach (float value in values.Append(float.NaN))
            {
                float Value() => float.IsNaN(value) ? values[dice.Next(values.Length)] : value;
                string parameters = $"{{{string.Join(',', keys.Select(key => FormattableString.Invariant($"{key}:{Value()}")))},{lists}}}";
                var began = ThreadTime.Now;
                var shape = Get(kind, parameters);
                double took = (ThreadTime.Now - began).TotalSeconds;
                Assert.True(took < 3, $"{kind} of {value} took {took} s");
                Assert.True(shape.mesh.TriangleCount < 150_000, $"{kind} of {value} has {shape.mesh.TriangleCount:N0} triangles");
                Assert.True(float.IsFinite(shape.mesh.Bounds.Size.Length()), $"{kind} of {value}");
            }
        }
        // Drops the heavy shapes from the shared cache.
        KitMesh.Clear();
    }

    static KitShape Get(string kind, string parameters) =>
        KitMesh.Get(kind, JObject.Parse(parameters), false, null) ?? throw new InvalidOperationException($"{kind} {parameters} failed.");
}
