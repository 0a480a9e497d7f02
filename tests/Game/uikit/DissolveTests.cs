/*
 * Tests the fade that lays the last picture of the screen over a changed one. Run opens a window
 * of 60 by 40 pixels with a red wall; a test turns the wall blue, begins a Dissolve and reads
 * single pixels. Display.CaptureShown includes the fade and Display.Capture does not, so the red
 * in the former tells how much of the old picture is left. Watched draws in each frame, which
 * gives the fade a last picture to start from.
 */
namespace GameTests;

public class DissolveTests
{
    static readonly Colour Old = new(1, 0, 0), New = new(0, 0, 1);

    /// <summary>
    /// Set anew by each Run. xUnit runs the tests of one class one after another, so they can share
    /// it.
    /// </summary>
    static Picture wall = null!;

    /// <summary>A red window, a few frames old.</summary>
    static void Run(Action<Watched> test)
    {
        var host = new Watched();
        Rig.Run(host, () =>
        {
            // A fixed step makes a number of frames the same stretch of time on any machine.
            Clock.FixedStep = 1f / 60;
            wall = UiKit.Fill(UiKit.NewRect("wall", Canvas.Create("room"))).Node.Add(new Picture { Colour = Old });
            Rig.Frames(3);
            test(host);
        });
    }

    /// <summary>
    /// No frame is drawn between the two steps, so the picture that fades is still the red one.
    /// </summary>
    static void Change()
    {
        wall.Colour = New;
        Dissolve.Begin();
    }

    static Colour Seen(Texture picture) => picture.GetPixel(picture.Width / 2, picture.Height / 2);

    [Fact]
    public void TheLastPictureFadesAwayOverTheNewOneButNotInPhotos() => Run(_ =>
    {
        Change();
        float left = 1;
        for (int frame = 0; frame < 5; frame++)
        {
            Rig.Frames();
            float red = Seen(Display.CaptureShown()).R;
            // The red must fall by at least 0.02 in each frame and still be there after five, so
            // neither a stuck fade nor a sudden cut passes.
            Assert.InRange(red, 0.05f, left - 0.02f);
            left = red;
            Assert.Equal(New, Seen(Display.Capture()));
        }
        Rig.Seconds(0.2);
        // The finished fade also takes its component out of the scene.
        Assert.Equal((New, null), (Seen(Display.CaptureShown()), Scene.First<Dissolve>()));
    });

    /// <summary>It would be seen twice. What reaches across the edge would be cut, were that not soft.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatMovesIsLeftOut(bool around) => Run(_ =>
    {
        wall.Colour = New;
        // The left third of the window. Around fades what lies outside it, Within what lies
        // inside, so one of the two points must be blue at once.
        var left = new Rect(0, 0, 20, 40);
        if (around)
            Dissolve.Around(left);
        else
            Dissolve.Within(left);
        Rig.Frames();
        var picture = Display.CaptureShown();
        Assert.Equal((around, !around), (picture.GetPixel(10, 20) == New, picture.GetPixel(40, 20) == New));
        // Pixel 21 lies just past the edge at 20. With a soft edge it holds some red, but clearly
        // less than the middle of the fading side.
        Assert.InRange(picture.GetPixel(21, 20).R, 0.1f, picture.GetPixel(around ? 40 : 10, 20).R - 0.1f);
    });

    /// <summary>As when the buttons go and a card comes.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AllOfTheScreenFadesAlsoWhenPartOfItHasBegunTo(bool smallFirst) => Run(_ =>
    {
        wall.Colour = New;
        var corner = new Rect(0, 0, 20, 40);
        if (smallFirst)
            Dissolve.Within(corner);
        Dissolve.Begin();
        if (!smallFirst)
            Dissolve.Within(corner);
        Rig.Frames();
        var picture = Display.CaptureShown();
        // Both points must still show red: the smaller fade may not take the place of the full
        // one, whichever came first.
        Assert.True(picture.GetPixel(10, 20).R > 0.05f && picture.GetPixel(40, 20).R > 0.05f);
        Rig.Seconds(0.3);
        Assert.Equal((New, null), (Seen(Display.CaptureShown()), Scene.First<Dissolve>()));
    });

    /// <summary>However fast the changes follow each other, the screen moves on.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(4)]
    public void ManyQuickChangesLeaveNothingBehind(int framesBetween) => Run(_ =>
    {
        Change();
        Rig.Seconds(0.3);
        // Counted after one complete fade, so whatever is kept for the next is already included
        // and growth in the loop below stands out.
        int held = Gpu.ObjectCount;
        wall.Colour = Old;
        Rig.Frames();
        for (int change = 0; change < 20; change++)
        {
            Change();
            Rig.Frames(framesBetween);
        }
        Rig.Frames();
        Assert.Single(Scene.All<Dissolve>());
        // With no frames between, the twenty changes fall into one frame and the fade has barely
        // begun, yet it must have moved. Otherwise the red must be nearly gone, which it would not
        // be if each change brought the old picture back.
        Assert.InRange(Seen(Display.CaptureShown()).R, 0, framesBetween == 0 ? 0.95f : 0.1f);
        Rig.Seconds(0.3);
        Assert.Equal(held, Gpu.ObjectCount);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void NoPictureIsStretchedOverAnotherWindow(bool inTheSameFrame) => Run(_ =>
    {
        if (!inTheSameFrame)
            Change();
        // The last picture is 60 by 40 and does not fit 80 by 30, so the fade must be dropped,
        // whether it was running or is begun just after.
        Screen.Resize(80, 30);
        if (inTheSameFrame)
            Change();
        Rig.Frames();
        Assert.Equal(New, Seen(Display.CaptureShown()));
    });

    [Fact]
    public void AfterAMinimisedWindowNothingOldFlashesUp() => Run(host =>
    {
        host.Minimised = true;
        Rig.Frames(5);
        host.Minimised = false;
        // Nothing was drawn for five frames, so the last picture is out of date and the change
        // must show at once.
        Change();
        Rig.Frames();
        Assert.Equal(New, Seen(Display.CaptureShown()));
    });

    /// <summary>Like a window, it has every frame drawn.</summary>
    sealed class Watched : IHost
    {
        public bool Minimised { get; set; }
        public bool HasWindow => true;
        /// <summary>
        /// The pixel positions in the tests rest on this size.
        /// </summary>
        public void Open() => Screen.Resize(60, 40);
        public void Poll() { }
        public void Close() { }

        public void Draw()
        {
            if (!Minimised)
                Display.Draw();
        }
    }
}
