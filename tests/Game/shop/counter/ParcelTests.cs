/*
 * Checks the cardboard box that parcels are made of: its flaps and strips, how it is closed and
 * opened, and the picture on its label. ParcelBox.CardboardBox builds a box of a given size from
 * the model and a set of measures. Tie and Open then set it to a point between 0 and 1, and Kill
 * removes it with what was made for it. Tie depends on the values it got before, because going
 * back down from 1 cuts the tape instead of unrolling it.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class ParcelTests
{
    [Fact]
    public void TheMeasuresAreThoseOfTheModelAndEveryFlapOpensOutwards() => Rig.Run(() =>
    {
        // At size 8 the box is twice as large in the world as its measures say, so the highest
        // flap reaches 2 * lidTop. Local positions still agree with the measures as they are.
        var parcel = ParcelBox.CardboardBox(8, null);
        Assert.Equal(2 * parcel.lidTop, parcel.flaps.Max(flap => WorldFx.BoundsOf(flap.node!).Max.Y), 0.05f);
        Assert.All(parcel.flaps, flap => Assert.Equal(flap.hinge, flap.rest.Y, 3));
        // The measures have x the other way round: a strip at x 1 hangs at local x -1.
        Assert.All(parcel.strips, strip => Near.Equal(new Vector3(-strip.x, parcel.lidTop, strip.z), strip.node!.LocalPosition));

        parcel.Open(0.1f);
        // The flaps open one pair after the other. At 0.1 just those marked isL have turned by
        // more than a degree.
        Assert.All(parcel.flaps, flap => Assert.Equal(flap.isL, Maths.Angle(flap.node!.LocalRotation, Quaternion.Identity) > 1));
        parcel.Open(1);
        Assert.All(parcel.flaps, flap =>
        {
            // Outwards means that a flap's middle is above the rim and farther from the box's axis
            // than its hinge. A flap that fell inwards would fail the second part.
            var middle = WorldFx.BoundsOf(flap.node!).Centre;
            Assert.True(middle.Y > parcel.h && middle.XZ.Length() > flap.node!.Position.XZ.Length());
        });
        Assert.True(parcel.glow!.Enabled);
        Assert.DoesNotContain(parcel.renderers, side => side.Shadows == ShadowCasting.On);
        parcel.Open(0);
        Assert.False(parcel.glow.Enabled);
        Assert.Contains(parcel.renderers, side => side.Shadows == ShadowCasting.On);
    });

    [Theory]
    [InlineData(new[] { 0f }, "", "", false)]
    [InlineData(new[] { 0, 0.5f }, "1 0.5", "", false)]
    [InlineData(new[] { 1, 0.9f }, "1 1 1", "1 0.2", false)]
    [InlineData(new[] { 1, 0.75f }, "", "", true)]
    [InlineData(new[] { 0, 1, 0.5f }, "", "", true)]
    public void TapeIsLaidRunByRunAndCutAlongItsLength(float[] ties, string tape, string knife, bool split) => Rig.Run(() =>
    {
        var parcel = ParcelBox.CardboardBox(4, null);
        // The way is counted in three runs, left, lid and right. Laying to 0.5 covers 1.5 runs,
        // thus "1 0.5". Cutting from 1 is through at 0.75, so at 0.9 it has done 0.1 / 0.25 = 0.4
        // of three runs, 1.2, thus "1 0.2".
        Array.ForEach(ties, parcel.Tie);
        // Gives the length of each visible run in order and leaves hidden ones out, so an empty
        // string means that nothing is laid.
        string Laid(Node holder, string name) => string.Join(' ', ((string[])[" left", " lid", " right"])
            .Select(run => holder.Find(name + run)!).Where(run => run.ActiveInScene)
            .Select(run => FormattableString.Invariant($"{run.LocalScale.Z:0.##}")));

        var whole = parcel.root.FindDeep("seam tape")!;
        Assert.Equal((tape, knife), (Laid(whole, "tape"), Laid(whole.Parent!, "cut")));
        Assert.Equal((split, false), (parcel.root.FindDeep("tape half")!.ActiveInScene, parcel.twine!.Active));
    });

    [Fact]
    public void AnOlderBoxIsTiedWithTwineAndItsFlapsHaveNoAxes() => Rig.Run(() =>
    {
        // Measures of the older kind have another seam and no axis per flap. They must still give
        // a box that closes, with twine in place of tape.
        var measures = UiKit.Json("Counter/parcel")!;
        measures["seam"] = "z";
        foreach (var flap in measures["flaps"]!.Cast<JObject>())
            flap.Remove("axis");
        var parcel = ParcelBox.CardboardBox(4, null, measures: measures);

        parcel.Tie(0.6f);
        Assert.True(parcel.tape == null && parcel.twine!.Active);
        Assert.All(parcel.strips, strip => Assert.True(strip.node!.Position.Y > parcel.lidTop + 1));
        parcel.Tie(0);
        parcel.Open(1);
        Assert.False(parcel.twine.Active);
        // Without an axis in the measures the turn has to come from the flap's place: the first
        // goes about z by -2.55 rad, some -146 degrees, the fourth about x by 2.45 rad, some 140
        // degrees.
        Near.Equal(Maths.Euler(0, 0, -2.55f * Maths.RadToDeg), parcel.flaps[0].node!.LocalRotation);
        Near.Equal(Maths.Euler(2.45f * Maths.RadToDeg, 0, 0), parcel.flaps[3].node!.LocalRotation);
        Assert.Equal(4.35f - 0.08f, parcel.flaps[0].node!.LocalPosition.Y, 3);
    });

    [Fact]
    public void AParcelTakesWhatWasMadeForItAlongAndLeavesTheModelAlone() => Rig.Run(() =>
    {
        var first = ParcelBox.CardboardBox(4, null);
        var tape = first.root.FindDeep("tape lid")!.Get<MeshRenderer>()!;
        // These are picked up before Kill, which must destroy the tape's own mesh and material but
        // nothing that the next box shares with this one.
        var (mesh, material, tone) = (tape.Mesh!, tape.Material!, first.renderers[0].Material!.Colour);
        first.Kill();
        Assert.False(mesh.Alive || material.Alive);

        var second = ParcelBox.CardboardBox(4, null);
        Assert.All(second.renderers, renderer => Assert.True(renderer.Mesh.Exists() && renderer.Material.Exists()));
        Assert.Equal(tone, second.renderers[0].Material!.Colour);
    });

    [Theory, InlineData("bellclock", true), InlineData("starprojector", false)]
    public void TheLabelShowsTheDeviceThatIsInside(string key, bool orange) => Rig.Run(120, 213, () =>
    {
        var level = FinaleBench.Open(key);
        var counter = new Counter(BenchGame.Instance!);
        var picture = counter.ContentsPicture(mended: false)!;
        Assert.Equal(orange, Warmth(picture) > 0.25f);
        Assert.Same(picture, ParcelBox.CardboardBox(4, null, picture).root.FindDeep("contents")!.Get<MeshRenderer>()!.Material!.Texture);

        // The device is repainted to the opposite tone, unlit so that lamps don't tint it: red
        // minus blue is -0.7 for the blue and 0.8 for the orange.
        foreach (var renderer in level.device.AllUnder<MeshRenderer>())
            renderer.Materials = [new Material(Shader.UnlitName) { Colour = orange ? new Colour(0.2f, 0.3f, 0.9f) : new Colour(0.9f, 0.5f, 0.1f) }];
        // The picture of the unmended device is kept and handed out again despite the new paint.
        // Only the mended one is taken afresh.
        Assert.Same(picture, counter.ContentsPicture(mended: false));
        Assert.Equal(!orange, Warmth(counter.ContentsPicture(mended: true)!) > 0.25f);
    });

    /// <summary>How much more red than blue there is in what a picture shows.</summary>
    static float Warmth(Texture picture)
    {
        // Goes through the pixels row by row and leaves out those that are not nearly opaque, so
        // the background doesn't count. The range check below rejects a picture that is almost
        // empty or filled to the edges.
        var pixels = Enumerable.Range(0, picture.Width * picture.Height)
            .Select(i => picture.GetPixel(i % picture.Width, i / picture.Width)).Where(static pixel => pixel.A > 0.9f).ToList();
        Assert.InRange(pixels.Count, 0.25f * picture.Width * picture.Height, 0.95f * picture.Width * picture.Height);
        return pixels.Average(static pixel => pixel.R - pixel.B);
    }
}
