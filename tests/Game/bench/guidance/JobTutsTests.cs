/*
 * Plays the album and shop lessons of JobTuts in a launched game on simulated time, and checks
 * when they start, which steps they show and what they leave behind. AlbumLesson and ShopLesson
 * are static switches, so a test that needs a lesson turns it on before Open launches the game.
 * FollowThrough then does what the hand asks until the lesson's task completes, and its step names
 * are compared as one string.
 */
namespace GameTests;

public class JobTutsTests
{
    static GameFlow Open(int cash)
    {
        Pupil.Launch(4);
        Economy.Set(cash);
        Rig.Seconds(0.5);
        return Shop.Flow;
    }

    /// <summary>Taps where the hand points, or anywhere; gives the steps that came up.</summary>
    static string FollowThrough(JobTuts tuts, TweenTask lesson)
    {
        // Six steps at most, so a lesson that keeps going fails on its names instead of hanging
        // the test.
        var met = new List<string>();
        for (Rig.Seconds(1.3); !lesson.IsCompleted && met.Count < 6; Rig.Seconds(1.3))
        {
            met.Add(tuts.Runner.StepName!);
            Touches.Tap(Pointer.Pointing ? Pointer.Target : new Vector2(30, 500));
        }
        return string.Join(" ", met);
    }

    [Fact]
    public void BothLessonsAreOff() => Rig.Run(() =>
    {
        var tuts = Open(9000).jobTuts;
        Assert.Equal((true, false, false), (tuts.Run(9).IsCompleted, tuts.Taught, JobTuts.ShopDue(9)));
    });

    [Fact]
    public void SwitchedOnTheAlbumsLessonComesOnceAndThenTheShops() => Rig.Run(120, 213, () =>
    {
        JobTuts.AlbumLesson = JobTuts.ShopLesson = true;
        var flow = Open(9000);
        var (tuts, pack) = (flow.jobTuts, JobTuts.Pick()!);
        flow.album.Snap(flow.Level, 6, flow.Level!.data.key, "Toaster", "");
        Rig.Seconds(4);
        Assert.True(tuts.Run(2).IsCompleted);

        var lesson = tuts.Run(5);
        Rig.Seconds(0.5);
        // This tap falls in the middle of the lesson, and HintsUsed must still be 0 afterwards:
        // the hint button may not take it.
        Touches.Tap(flow.hint.Centre!.Value);
        Assert.Equal("tab photo view", FollowThrough(tuts, lesson));
        Assert.Equal((true, false, 0), (tuts.Taught, flow.album.IsOpen, flow.Level.Hints.HintsUsed));

        Assert.Equal("shopbtn buy bought", FollowThrough(tuts, tuts.Run(6)));
        Assert.Equal((true, 9000 - pack.Price), (Cosmetics.OwnsPack(pack.Key), Economy.Cash));
        Assert.Equal((true, false, false), (tuts.Run(7).IsCompleted, tuts.Taught, flow.shop.IsOpen || Pointer.Pointing));
    });

    [Theory]
    [InlineData(true, "gone")]
    [InlineData(false, "missing")]
    public void ALessonThatIsStoppedOrFindsNoTargetIsNotMarkedDone(bool stop, string result) => Rig.Run(() =>
    {
        JobTuts.ShopLesson = true;
        var flow = Open(9000);
        // Without its parent the shop button is no target any more, and the lesson has to give up
        // by itself with "missing".
        if (!stop)
            flow.game.Hud.Piece("shop")!.Node.SetParent(null);
        var lesson = flow.jobTuts.Run(5);
        Rig.Seconds(1);
        if (stop)
            flow.jobTuts.Stop();
        Rig.Until(() => lesson.IsCompleted, seconds: 3.2);
        Assert.Equal((result, false, false), (flow.jobTuts.Runner.result, JobTuts.Done("shop"), Pointer.Pointing));
        // Nothing may be left lying over the stage to catch touches.
        Assert.Null(UiInput.Hit(new Vector2(200, 500)));
    });
}
