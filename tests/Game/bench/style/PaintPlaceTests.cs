using System.Runtime.InteropServices;

namespace GameTests;

/// <summary>Paint lies where the brush was, and nowhere else.</summary>
public class PaintPlaceTests
{
    const int Pink = 6, Purple = 4;

    /// <summary>Seen from a whale's nose, its tail lies right beside its forehead, and so it does in the coat's picture.</summary>
    [Theory]
    [InlineData(7, "tail")]
    [InlineData(1, "handset")]
    public void ASecondColourStaysOnThePartThatIsBrushed(int job, string brushed) => Rig.Run(1280, 800, () =>
    {
        var level = StyleBench.Open(job);
        var (coat, part) = (level.Styling.stylePart!.style.coat!, level.byId[brushed]);
        level.Dip(Pink).Release();
        coat.FillRest();
        Rig.Seconds(0.5);
        level.BrushOnly(part, Purple);
        // Read from the picture itself, which is what shows.
        coat.Recall(coat.PicturePng()(), Purple, finished: false);
        var box = Level.WorldBounds(part).Grown(0.05f * WorldFx.BoundsOf(level.device).Size.Largest);
        var purple = coat.DryOn(_ => true, paint => paint == Purple);
        Assert.InRange(purple.Count, 50, 200);
        Assert.All(purple, place => Assert.True(box.Contains(place)));
    });

    /// <summary>One fin hides a piece of the body from its side, and the other fin's inside lies behind both.</summary>
    [Fact]
    public void PaintDoesNotShowOnAFinBeyondTheBody() => Rig.Run(() =>
    {
        const float Aside = 40;
        var level = StyleBench.Open(7);
        var (coat, eye) = (level.Styling.stylePart!.style.coat!, BenchGame.Instance!.World.cam.Node.Position);
        level.BrushOver();
        Turn(Aside);
        level.BrushOver();
        Turn(-Aside);
        // Read from the picture itself, which is what shows.
        coat.Recall(coat.PicturePng()(), level.Styling.paintWantIx, finished: false);
        int[] bare = new[] { "finL", "finR" }.Select(id => Level.WorldBounds(level.byId[id])).OrderBy(fin => Vector3.Distance(fin.Centre, eye))
            .Select(fin => coat.Dry().Count(fin.Contains)).ToArray();
        Assert.Equal(0, bare[0]);
        Assert.InRange(bare[1], 30, 60);

        void Turn(float by) => level.device.Rotation = Maths.AngleAxis(by, level.device.DirectionToWorld(level.View.Top)) * level.device.Rotation;
    });

    /// <summary>Not that of the brush, nor what most of the device has.</summary>
    [Fact]
    public void WhatIsFilledByItselfTakesTheColourRoundIt() => Rig.Run(1280, 800, () =>
    {
        var level = StyleBench.Open(7);
        var (coat, tail) = (level.Styling.stylePart!.style.coat!, Level.WorldBounds(level.byId["tail"]));
        level.BrushOnly(level.byId["tail"], Purple);
        int bare = coat.Dry().Count(tail.Contains);
        coat.SetPen(Pink);
        coat.FillRest();
        int counted = PinkOnTail();
        Rig.Until(() => !coat.Fills);
        coat.Recall(coat.PicturePng()(), Purple, finished: false);
        Assert.Equal(1, coat.Coverage());
        // Wide gaps are beyond its reach.
        Assert.Equal((0, true), (counted, PinkOnTail() < bare / 4));

        int PinkOnTail() => coat.DryOn(_ => true, paint => paint == Pink).Count(tail.Contains);
    });

    [Fact]
    public void AFinishedPartThatMovesTakesItsPaintAlong() => Rig.Run(() =>
    {
        var level = StyledBox.Open();
        var lid = level.byId["lid"];
        level.Brush(StyledBox.Blue, 0);
        level.TapDone();
        Rig.Frames();
        var (shown, pose) = (lid.style.coat!.meshes[0], lid.obj.LocalPosition);
        var before = PlaceInCoat();
        lid.obj.LocalPosition = pose + new Vector3(0.3f, 0.5f, 0);
        lid.obj.LocalRotation *= Maths.Euler(0, 40, 0);
        lid.style.coat.Follow();
        Assert.InRange(Vector3.Distance(before, PlaceInCoat()), 0, 0.001f);

        // As the shader finds it.
        Vector3 PlaceInCoat() => Vector3.Transform(
            Vector3.Transform(new Vector3(0.1f, 0.2f, 0.3f), shown.Node.LocalToWorld),
            MemoryMarshal.Cast<float, Matrix4x4>(shown.Overrides.GetFloats("_FloodInv"))[0]);
    });
}
