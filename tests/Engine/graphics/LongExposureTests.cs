/*
 * Renders small scenes and compares their bytes, to check that a camera with ExposesLong gathers
 * successive frames into a smooth picture and that changes leave no trace in it. SetUp builds the
 * scene, Pixels draws a number of frames and hands back the last, and Apart tells how far two
 * pictures differ. The gathered picture carries over from one call of Pixels to the next, so the
 * order of the calls is part of each test. Most limits are shares of a difference measured in the
 * same test.
 */
namespace EngineTests;

public class LongExposureTests
{
    /// <summary>
    /// So many frames count as settled: pictures taken after them serve as the references.
    /// </summary>
    const int Enough = 40;

    [Theory]
    [InlineData(1.4f), InlineData(1), InlineData(0.6f)]
    public void WhatStandsStillGrowsSmoothAndIsThenDrawnNoMore(float scale) => Rig.Run(96, 96, () =>
    {
        SetUp(scale);
        // Initialisers run left to right, so single is taken before anything has gathered, and
        // still Enough frames later.
        byte[] single = Pixels(), still = Pixels(Enough);
        long before = Gpu.TriangleCount;
        Assert.Equal(still, Pixels());
        // Something is still drawn, but not the scene: one cube alone has at least twelve
        // triangles.
        Assert.InRange(Gpu.TriangleCount - before, 1, 10);

        // The reference is smoothed within one frame, by scale and samples in place of gathering.
        // The still picture must come at least 15% nearer to it than the single one did.
        Camera.Main!.ExposesLong = false;
        (RenderQuality.Scale, RenderQuality.Samples) = (2, 4);
        byte[] fine = Pixels();
        Assert.InRange(Apart(still, fine), 0, 0.85 * Apart(single, fine));
    });

    [Fact]
    public void WhateverMovesOrChangesShowsSoonAndLeavesNoGhost() => Rig.Run(96, 96, () =>
    {
        var (cube, light) = SetUp(scale: 1);
        // Each change comes with the number of frames it may take to show. None is undone, so
        // hiding the cube has to come last, or the changes after it could not be seen.
        foreach (var (change, frames) in ((Action, int)[])
        [
            (() => cube.Node.Position += new Vector3(4, 0, 0), 1),
            (() => light.Sun.Intensity *= 0.5f, 1),
            (() => Camera.Main!.Node.Position += new Vector3(6, 0, 0), 1),
            (() => cube.Material!.Colour = Colour.Hex(0x2E7F78), 3),
            (() => cube.Material!.Texture = Texture.Black, 3),
            (() => cube.ForcedOff = true, 1),
        ])
        {
            byte[] old = Pixels(Enough), soon = Pixels(change, frames), settled = Pixels(Enough);
            // Without a visible change the next limit would hold for nothing.
            Assert.InRange(Apart(old, settled), 0.5, 255);
            // If a change makes an average difference of 10, the early picture may be off by 0.15
            // * 10 + 0.5 = 2.
            Assert.InRange(Apart(soon, settled), 0, 0.15 * Apart(old, settled) + 0.5);
        }
    });

    /// <summary>As the ring round a sticker does that is let go.</summary>
    [Fact]
    public void WhatIsBlendedAndVanishesOnTheMoveLeavesNoFalseColours() => Rig.Run(96, 96, () =>
    {
        SetUp(scale: 1);
        var glass = Material.Lit(Colour.Hex(0xF02020).WithAlpha(0.8f));
        glass.MakeTransparent();
        byte[] without = Pixels(Enough);
        // The pane hangs clear of the cube, whose corners reach no higher than 3 + 2.5 * √3, about
        // 7.3.
        var pane = new Node { Position = new Vector3(0, 9, 0), LocalScale = new Vector3(3, 0.1f, 3) }.Add(new MeshRenderer(Primitives.Cube, glass));
        byte[] with = Pixels(Enough);
        // The pane is still on the move, two frames to a step, right up to the moment it is
        // hidden.
        for (int step = 0; step < 5; step++)
            Pixels(() => pane.Node.Position += new Vector3(0.5f, 0, 0), 2);
        Assert.InRange(Apart(without, with), 0.5, 255);
        // The frames add up, as hiding it again changes nothing: the pictures are the 2nd, 12th
        // and 52nd without the pane.
        foreach (int frames in (int[])[2, 10, Enough])
            Assert.InRange(Apart(without, Pixels(() => pane.ForcedOff = true, frames)), 0, 0.1 * Apart(without, with));
    });

    /// <summary>As a sticker does that is peeled.</summary>
    [Fact]
    public void WhatLiesOnSomethingAndGoesLeavesNoOutline() => Rig.Run(96, 96, () =>
    {
        SetUp(scale: 1).Cube.ForcedOff = true;
        var vinyl = Material.Lit(Colour.Hex(0xF0E020));
        vinyl.MakeTransparent();
        // The sticker's top is at 0.1 and the floor's at 0.05, so their depths are nearly the
        // same.
        var place = new Node { Rotation = Maths.Euler(0, 20, 0), LocalScale = new Vector3(8, 0.2f, 8) };
        var sticker = place.Add(new MeshRenderer(Primitives.Cube, vinyl));
        Pixels(Enough);
        byte[] soon = Pixels(() => sticker.ForcedOff = true, 2), settled = Pixels(Enough);
        // The largest difference counts here, since a thin outline would be lost in an average
        // over the whole picture.
        Assert.InRange(soon.Zip(settled, (a, b) => Math.Abs(a - b)).Max(), 0, 8);
    });

    /// <summary>As a screw does that is driven in, or a knob that is turned.</summary>
    [Fact]
    public void WhatFlashesAsItTurnsLeavesNoFalseColours() => Rig.Run(96, 96, () =>
    {
        var (cube, _) = SetUp(scale: 1);
        cube.Node.LocalScale = new Vector3(2);
        var usual = cube.Material!.Colour;
        Pixels(Enough);
        for (int step = 0; step < 5; step++)
        {
            cube.Node.Rotation *= Maths.Euler(0, 20, 0);
            Pixels(() => cube.Material.Colour = Colour.White, 1);
        }
        // Taken while the cube is still white, this shows how large a false colour could be.
        byte[] flashing = Pixels();
        // The steps run from white at 0 / 4 to the usual colour at 4 / 4, so the last frame of the
        // fade already has the final look.
        for (int step = 0; step < 5; step++)
            Pixels(() => cube.Material.Colour = Colour.Lerp(Colour.White, usual, step / 4f), 1);
        // These are the 1st, 2nd, 10th and 50th pictures after the fade, and the last is what the
        // others are held against.
        byte[][] after = [Pixels(), Pixels(), Pixels(8), Pixels(Enough)];
        foreach (byte[] picture in after)
            Assert.InRange(Apart(after[^1], picture), 0, 0.1 * Apart(after[^1], flashing));
    });

    /// <summary>As a device does that takes on colour.</summary>
    [Fact]
    public void WhatOnlyChangesItsLookKeepsItsSmoothEdgesHoweverLargeItIs() => Rig.Run(96, 96, () =>
    {
        var (cube, _) = SetUp(scale: 1);
        cube.Node.LocalScale = new Vector3(9);
        var usual = cube.Material!.Colour;
        byte[] jagged = Pixels(), smooth = Pixels(Enough);
        // The share of white falls from 0.25 to 0, so the cube ends in the colour that the smooth
        // picture shows.
        for (int step = 5; step >= 0; step--)
            Pixels(() => cube.Material.Colour = Colour.Lerp(usual, Colour.White, 0.05f * step), 1);
        // Had the gathering begun anew with the colour, this picture would be about as far off as
        // the jagged one.
        Assert.InRange(Apart(Pixels(), smooth), 0, 0.5 * Apart(jagged, smooth));
    });

    /// <summary>As a light does that has passed over a part, which is clean from then on.</summary>
    [Fact]
    public void WhatGoesFromAThingThatChangesLeavesAllElseSmooth() => Rig.Run(96, 96, () =>
    {
        var (cube, _) = SetUp(scale: 1);
        cube.Node.LocalScale = new Vector3(4);
        foreach (int side in (int[])[-1, 1])
        {
            var beside = new Node { Position = new Vector3(7.5f * side, 1, 0), Rotation = Maths.Euler(0, 20, 0), LocalScale = new Vector3(2) };
            beside.Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.White)));
        }
        byte[] jagged = Sides(Pixels());
        var glass = Material.Lit(Colour.White.WithAlpha(0.4f));
        glass.MakeTransparent();
        // It sits on the cube's own node, so the two have the same place, turn and size.
        var light = cube.Node.Add(new MeshRenderer(Primitives.Cube, glass));
        byte[] smooth = Sides(Pixels(Enough));
        light.ForcedOff = true;
        cube.Material!.Colour = Colour.Hex(0xF08020);
        Assert.InRange(Apart(Sides(Pixels()), smooth), 0, 0.5 * Apart(jagged, smooth));

        // Keeps columns 0 to 21 and 74 to 95, away from the cube that changes. Byte 400, for one,
        // belongs to pixel 100, which is column 4 of row 1.
        static byte[] Sides(byte[] picture) => [.. picture.Where((_, i) => i / 4 % 96 is < 22 or > 73)];
    });

    [Fact]
    public void TheDayGoesOnInAPictureThatStaysSmooth() => Rig.Run(96, 96, () =>
    {
        var (_, light) = SetUp(scale: 1);
        byte[] morning = Pixels(Enough), last = morning;
        for (int hour = 0; hour < 10; hour++)
        {
            // Ten such steps make the sun about 16% brighter, as 1.015 to the tenth is 1.16.
            light.Sun.Intensity *= 1.015f;
            for (int frame = 0; frame < Enough; frame++)
            {
                byte[] next = Pixels();
                // As last is carried over from one hour to the next, the frame in which the light
                // changes is held to this limit too.
                Assert.InRange(last.Zip(next, (a, b) => Math.Abs(a - b)).Max(), 0, 6);
                last = next;
            }
        }
        Assert.InRange(Apart(morning, last), 0.5, 20);
    });

    static (MeshRenderer Cube, DeskLight Light) SetUp(float scale)
    {
        var (camera, light) = DeskLight.SetUp();
        (RenderQuality.Samples, RenderQuality.Scale, RenderQuality.ShadowMapSize) = (1, scale, 0);
        (RenderQuality.AmbientOcclusion, camera.ExposesLong) = (false, true);
        new Node { LocalScale = new Vector3(60, 0.1f, 60) }.Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.Hex(0x2B547C))));
        var cube = new Node { Position = new Vector3(0, 3, 0), Rotation = Maths.Euler(20, 35, 10), LocalScale = new Vector3(5) };
        return (cube.Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.Hex(0xEE7416)))), light);
    }

    /// <summary>
    /// The change is made before the first frame, so that frame counts among the pictures.
    /// </summary>
    static byte[] Pixels(Action change, int pictures)
    {
        change();
        return Pixels(pictures);
    }

    /// <summary>
    /// Pixels(40) draws 39 frames and then takes the picture; one or less takes just the picture.
    /// The bytes are copied, so later frames can't alter them.
    /// </summary>
    static byte[] Pixels(int pictures = 1)
    {
        while (--pictures > 0)
            Display.Draw();
        return Rig.Picture().Pixels.ToArray();
    }

    /// <summary>
    /// The mean over all bytes, from 0 to 255. The subtraction is done in int and can't wrap round:
    /// 3 and 5 are 2 apart.
    /// </summary>
    static double Apart(byte[] one, byte[] other) => one.Zip(other, (a, b) => Math.Abs(a - b)).Average();
}
