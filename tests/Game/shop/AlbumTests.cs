/*
 * Tests the photo album from its files up to the screen. AlbumStore keeps an index and one picture
 * for each job; the tests damage these files and check what is still listed. The other tests work
 * the panel by clicks, wheel, swipes and window sizes, and follow a won job into the album, into a
 * replay and back. Put fills the store directly, so most tests need no played job. Photos are
 * addressed in two ways: PhotoCentre, Pic and View take a position from 0, PhotoPiece a job
 * number.
 */
namespace GameTests;

public class AlbumTests
{
    static AlbumPanel Album => Shop.Flow.album;

    /// <summary>
    /// Job numbers start at 1, so job 1 takes the key at index 0, and numbers beyond the list, such
    /// as 98, get a null key. The date equals the job number, which makes dates predictable.
    /// </summary>
    static void Put(params int[] jobs)
    {
        byte[] picture = new Texture(6, 8).EncodeJpeg();
        foreach (int job in jobs)
        {
            string? key = JobInfo.All.ElementAtOrDefault(job - 1)?.key;
            Assert.True(AlbumStore.Put(new Photo { job = job, key = key, name = "Thing", date = job }, picture));
        }
    }

    static int[] Jobs() => [.. AlbumStore.All().Select(photo => photo.job)];

    static void OpenFromTheTicket()
    {
        Screens.Click(Album.TabCentre!.Value);
        Screens.Settle();
    }

    /// <summary>
    /// The button to play again belongs to the opened photo, so the view must settle before its
    /// place is asked for.
    /// </summary>
    static void PlayAgain(int index)
    {
        Screens.Click(Album.PhotoCentre(index)!.Value);
        Screens.Settle();
        Screens.Click(Album.AgainCentre!.Value);
    }

    [Fact]
    public void TheIndexIsCompactAndHasOnePhotoAJob() => Rig.Run(() =>
    {
        // The second photo of job 99 replaces the first, and the index is ordered by job, not by
        // time of saving.
        Put(99, 98, 99);
        Assert.Equal(
            """[{"job":98,"key":null,"name":"Thing","customer":null,"date":98},"""
            + """{"job":99,"key":null,"name":"Thing","customer":null,"date":99}]""",
            File.ReadAllText(AlbumStore.Index));
        // Unknown fields are ignored, the null entry is dropped, and job 7 is left out because it
        // has no picture file. The order is restored too.
        File.WriteAllText(AlbumStore.Index, """[{"job":99,"more":1},null,{"job":7},{"job":98}]""");
        Assert.Equal([98, 99], Jobs());
        AlbumStore.Clear();
        Assert.Empty(Jobs());
    });

    /// <summary>
    /// The list is rebuilt from the picture files, whether the index is cut off, empty, of the
    /// wrong kind or, for null, missing.
    /// </summary>
    [Theory]
    [InlineData("""[{"job":1,"key":"cl""")]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("{}")]
    [InlineData(null)]
    public void ATornOrLostIndexLosesNoPhoto(string? text) => Rig.Run(() =>
    {
        Put(1, 2, 4);
        // Without its picture job 2 cannot come back, which shows that the pictures decide.
        File.Delete(AlbumStore.PicPath(2));
        File.Delete(AlbumStore.Index);
        if (text != null)
            File.WriteAllText(AlbumStore.Index, text);
        Assert.Equal([1, 4], Jobs());
        Put(3);
        Assert.Equal([1, 3, 4], Jobs());
        // JobInfo.At counts from 0, so At(3) is job 4, the third photo here. Its key was found
        // again from the job number.
        Assert.Equal(JobInfo.At(3)!.key, AlbumStore.All()[2].key);
        // A damaged index is kept aside under another name; where there was none, nothing is.
        Assert.Equal(text != null, File.Exists(AlbumStore.Index + ".broken"));
    });

    [Fact]
    public void ARunThatSavesNothingLeavesThePlayersAlbumAlone() => Rig.Run(() =>
    {
        Put(1);
        Save.NoDisk = true;
        Save.Reset();
        // The store still reports success, since Put asserts it, but the photo must not reach the
        // player's files.
        Put(2);
        Save.NoDisk = false;
        Assert.Equal([1], Jobs());
    });

    [Fact]
    public void ThePhotoShowsTheWholeDeviceAndLeavesTheBenchAsItWas() => Rig.Run(240, 426, () =>
    {
        App.RunSteps(Startup.Steps);
        var level = Shop.ToTheBench();
        var game = Shop.Flow.game;
        // Holds what taking a photo may change for a moment: the camera's turn and angle of view,
        // the desk props, the driver and the effects.
        var before = (game.cam.Node.Rotation, game.cam.FieldOfView, game.deskProps!.Active, game.Driver.root.Active, WorldFx.Hidden);
        // Leaves only the device visible to the camera, on black, so that bright points in the
        // photo belong to it.
        level.device.SetLayerOfTree(30);
        (game.cam.Layers, game.cam.Background) = (1 << 30, Colour.Black);
        var photo = PhotoShot.Take(game, level)!;
        Assert.Equal(
            before, (game.cam.Node.Rotation, game.cam.FieldOfView, game.deskProps.Active, game.Driver.root.Active, WorldFx.Hidden));

        // Samples a grid of 60 by 80 points from edge to edge; i = 61 is column 1 of row 1, at
        // 1/59 and 1/79.
        Vector2[] covered = [.. Enumerable.Range(0, 60 * 80).Select(i => new Vector2(i % 60 / 59f, i / 60 / 79f))
            .Where(uv => photo.Sample(uv).Rgb.Largest > 0.25f)];
        Vector2 least = covered.Aggregate(Vector2.Min), most = covered.Aggregate(Vector2.Max);
        Assert.Equal((600, 800), (photo.Width, photo.Height));
        // The longer side of the device fills about 72 to 84 percent of the photo, and the photo
        // has its own size whatever the window's.
        Assert.InRange(MathF.Max((most - least).X, (most - least).Y), 0.72f, 0.84f);
        Assert.True(Vector2.Distance((least + most) / 2, new Vector2(0.5f)) < 0.03f, $"{least} to {most}");
    });

    [Fact]
    public void AWonJobFliesIntoTheAlbumIsPlayedAgainAndTheWayBackFindsTheOwnJob() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 2);
        Shop.Win();
        Rig.Seconds(0.5);
        Assert.True(Screens.Find("Photo flight", "photo")!.ActiveInScene);
        Rig.Seconds(1.3);
        Assert.Equal(["+1 photo"], Screens.Words(Screens.Layer("Photo flight")!.root));
        Assert.True(Screens.BoxOf("Photo flight", "plus").Y > Screens.BoxOf("HUD", "album tab").YMax);
        // Index 2 is job 3, the number that the photo carries.
        Assert.Equal((3, true), (Assert.Single(AlbumStore.All()).job, Save.Data.albumNew));
        Shop.Until(() => flow.extras.DoneShown);
        Screens.Click(Album.TabCentre!.Value);
        Album.View(0);
        // While the won job is still being closed, its photo can be viewed but not played again.
        Assert.Equal((true, null), (Album.Viewing, Album.AgainCentre));
        Album.Close();

        Shop.Until(() => flow is { JobIndex: 3, StepReady: true });
        // Brings the own job forward a step, so that the return has progress to find.
        var torn = flow.Level!.Shortcuts.CheatSkipTear();
        Rig.Until(() => torn.IsCompleted && flow.Level.Order.tearDone && !flow.Level.AnyBusy);
        OpenFromTheTicket();
        PlayAgain(0);
        Shop.ToTheBench();
        // The replay runs at index 2, while BackTo names the own job by its number, 4, which is
        // index 3. Opening the album has cleared the mark for new photos.
        Assert.Equal((true, 2, 4, false), (flow.Replaying, flow.JobIndex, Album.BackTo, Save.Data.albumNew));

        Screens.Click(Album.BackCentre!.Value);
        // The own job comes back with its tear done, not from the start.
        Assert.True(Shop.ToTheBench().Order.tearDone);
        Assert.Equal((false, 3, false), (flow.Replaying, flow.JobIndex, Album.BackShown));
    });

    [Fact]
    public void WithNoJobsLeftTheCardLeadsToTheAlbumAndAReplayBackToTheCard() => Rig.Run(() =>
    {
        Put(1);
        // A job far past the last one brings up the card for no jobs.
        var flow = Shop.Start(job: 9999);
        Rig.Until(() => flow.NoJobsUp);
        Screens.Click("No jobs", "album");
        Screens.Settle();
        PlayAgain(0);
        Shop.ToTheBench();
        Shop.Win();
        Rig.Frames(3);
        // Job 1 already has a photo, so the words differ from the "+1 photo" of a first one.
        Assert.Equal(["New photo"], Screens.Words(Screens.Layer("Photo flight")!.root));
        Shop.Until(() => flow.NoJobsUp);
        // Put dated the photo 1; a later date shows that the replay replaced it rather than adding
        // a second.
        Assert.True(Assert.Single(AlbumStore.All()).date > 1);
        // There is no own job to go back to.
        Assert.False(Album.BackShown);
    });

    /// <summary>In a wide window the way back is at the photo, and so lies over the open book.</summary>
    [Fact]
    public void TheSecondClickThatLeavesAPhotoLeavesTheAlbumOpen() => Rig.Run(() =>
    {
        Put(1);
        OpenWide();
        Album.View(0);
        Screens.Settle();
        var back = Album.ViewBackCentre!.Value;
        var photo = Screens.BoxOf("Album", "big");
        Assert.InRange(back.X, photo.X - 100, photo.XMax);
        Assert.InRange(back.Y, photo.YMax, photo.YMax + 100);
        Screens.Click(back);
        Assert.False(Album.Viewing);
        // The second click hits the same point, now over the book, and must not close the album as
        // well.
        Rig.Seconds(0.35);
        Screens.Click(back);
        Assert.Equal((true, false), (Album.IsOpen, Album.Viewing));
        Screens.Settle();
        // Once things have settled, a click at the window's edge closes the book as usual.
        Screens.Click(new Vector2(4, 400));
        Assert.False(Album.IsOpen);
    });

    [Fact]
    public void AnOpenBookIsTurnedByKeyWheelAndSwipeAndOpensWhereAPhotoWasLeft() => Rig.Run(() =>
    {
        Put([.. Enumerable.Range(1, 20)]);
        OpenWide();
        // Eight photos fit on the open pages, so twenty make 1 to 8, 9 to 16 and 17 to 20. Turning
        // back from the first pages does nothing.
        Assert.Equal((1, 8), Shown());
        Screens.Click("Album", "prev");
        Assert.Equal((1, 8), Shown());
        Screens.Click("Album", "next");
        Assert.Equal((9, 16), Shown());
        Screens.Click("Album", "next");
        Rig.Seconds(1);
        Assert.Equal((17, 20), Shown());
        Assert.Equal(2, Screens.Find("Album", "leaves")!.Children.Count);

        // The pointer must be over the book before the wheel is turned.
        Input.ReportMouseMove(UiKit.World!.ToScreen(new Vector2(600, 300)));
        // The second roll comes while the first leaf still turns.
        foreach (var (roll, seconds, jobs) in new[] { (1, 0.2, (9, 16)), (1, 1, (1, 8)), (-1, 1, (9, 16)) })
        {
            Input.ReportWheel(roll);
            Rig.Seconds(seconds);
            Assert.Equal(jobs, Shown());
        }
        var print = Album.PhotoCentre(9)!.Value;
        // A drag of 70 to the right that begins on a photo turns back a page and must not open
        // that photo.
        foreach (float dx in new[] { 0, 30, 70 })
            Screens.Mouse(print + new Vector2(dx, 0), pressed: true);
        Screens.Mouse(print + new Vector2(70, 0), pressed: false);
        Assert.Equal(((1, 8), false), (Shown(), Album.Viewing));

        Rig.Seconds(1);
        // Position 7 is job 8, the last on its pages. Going on to job 9 in the view makes the book
        // open at 9 to 16 afterwards.
        Screens.Click(Album.PhotoCentre(7)!.Value);
        Screens.Settle();
        Screens.Click(UiInput.Centre(Screens.Layer("Album")!, Screens.Find("Album", "view")!.Find("next/hit")!.Get<CanvasRect>()!));
        Screens.Click(Album.ViewBackCentre!.Value);
        Assert.Equal(((9, 16), false), (Shown(), Album.Viewing));
        Assert.NotNull(Album.PhotoPiece(20, reveal: true));
        Assert.Equal((17, 20), Shown());
    });

    [Fact]
    public void AWindowThatBecomesWideOpensTheBookWhereThePageWasScrolledTo() => Rig.Run(() =>
    {
        Put([.. Enumerable.Range(1, 20)]);
        Shop.ByHand().StartLevel(0);
        Rig.Frames(2);
        Album.Open();
        Screens.Settle();
        Assert.NotNull(Album.PhotoPiece(20, reveal: true));
        Rig.Frames(2);
        // The narrow page and the wide book must hand the place to each other in both directions,
        // so job 20 is still in view at the end.
        foreach (int width in new[] { 1280, 475, 1280 })
        {
            Screen.Resize(width, 720);
            Rig.Frames(3);
        }
        Assert.Equal((17, 20), Shown());
    });

    static void OpenWide()
    {
        Shop.ByHand().StartLevel(0);
        Screen.Resize(1280, 720);
        Rig.Frames(2);
        Album.Open();
        Screens.Settle();
    }

    /// <summary>The first and the last job whose photo is on the open pages.</summary>
    static (int, int) Shown()
    {
        // PhotoCentre is null for photos off the open pages. Position plus 1 is the job only
        // because the tests using this store jobs 1 to 20 without a gap; with nothing in view it
        // throws.
        int[] jobs = [.. Enumerable.Range(0, Album.Count).Where(i => Album.PhotoCentre(i) != null).Select(i => i + 1)];
        return (jobs[0], jobs[^1]);
    }

    [Fact]
    public void PhotosAreScrolledViewedSwipedAndFreed() => Rig.Run(() =>
    {
        Put(1, 2, 3, 4, 97, 98, 99);
        // One unreadable picture must not stop the album from opening or scrolling.
        File.WriteAllText(AlbumStore.PicPath(2), "no picture");
        Shop.ByHand().StartLevel(0);
        Rig.Frames();
        Screens.Click(Shop.Flow.settings.ButtonCentre!.Value);
        Rig.Seconds(0.5);
        Assert.Equal((true, false), (Shop.Flow.settings.IsOpen, Album.IsOpen));
        Shop.Flow.settings.Close();
        OpenFromTheTicket();
        // A drag from a photo scrolls the page and must not count as a click on it.
        Screens.Drag(Album.PhotoCentre(2)!.Value, -100);
        Assert.False(Album.Viewing);

        Rig.Seconds(3);
        Screens.Click(UiInput.Centre(Screens.Layer("Album")!, Album.PhotoPiece(98, reveal: true)!));
        Screens.Settle();
        // Starting at 98, a swipe to the left goes to 99, the next finds no further photo and
        // stays, and one to the right goes back to 98.
        foreach (var (dx, name) in new[] { (-60, "99. Thing"), (-60, "99. Thing"), (60, "98. Thing") })
        {
            Screens.Mouse(new Vector2(200, 300), pressed: true);
            Screens.Mouse(new Vector2(200 + dx, 300), pressed: true);
            Screens.Mouse(new Vector2(200 + dx, 300), pressed: false);
            Assert.Equal(name, Screens.Words(Screens.Find("Album", "view"))[0]);
            // The game's October runs on past 31: date 99 reads as the 50th, and date 98 as the
            // day before.
            string date = name.StartsWith("99") ? "MONDAY, OCTOBER 50" : "SUNDAY, OCTOBER 49";
            Assert.Equal(date, Screens.Words(Screens.Find("Album", "view"))[1]);
        }
        // Job 98 is not in the list of jobs, so it cannot be played again.
        Assert.Null(Album.AgainCentre);
        Screens.Click(new Vector2(200, 300));
        Assert.Equal((false, true), (Album.Viewing, Album.IsOpen));

        // Taken while the album is open, because the check below needs the same textures after it
        // has closed.
        Texture[] pictures = [.. Enumerable.Range(0, Album.Count).Select(i => Album.Pic(i)!)];
        Screens.Click("Album", "collection");
        Assert.Equal((false, true), (Album.IsOpen, Shop.Flow.shop is { IsOpen: true, Collection: true }));
        Assert.All(pictures, picture => Assert.False(picture.Alive));
        Rig.Seconds(1);
        Screens.Click(Shop.Flow.shop.CloseCentre!.Value);
        // Closing the collection leads back to the album it was opened from.
        Assert.Equal((true, false), (Album.IsOpen, Shop.Flow.shop.IsOpen));
    });
}
