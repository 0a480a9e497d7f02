/*
 * Films the opening comic and the photo album as strips of small pictures. Each scene boots the
 * game through a shared helper, then alternates between a step in the game, a wait for its
 * animation and AddToStrip. The album scene keeps one GameFlow throughout, so its photos and open
 * pages carry over from step to step.
 */
using Testing;

namespace Look;

/// <summary>The opening comic, picture by picture.</summary>
sealed class ComicScene : Exhibit
{
    protected override int StripColumns => 2;

    protected override void Show()
    {
        var bench = ScreenStates.Boot(Lang.Id, withDesk: false);
        var comic = new IntroComic(bench.tw);
        comic.Show(1, rainy: false, afternoon: false);
        for (int shown = 1; shown <= IntroComic.Frames.Length; shown++)
        {
            Rig.Seconds(1);
            // The third step is left out of the strip; the last picture is taken after the loop,
            // when Next has been called once for every frame.
            if (shown is 1 or 2 or 4)
                AddToStrip();
            comic.Next();
        }
        Rig.Seconds(1);
        AddToStrip();
    }
}

/// <summary>The album in a wide window: empty, with three photos, then with many, while a leaf turns; and a photo.</summary>
sealed class AlbumBookScene : Exhibit
{
    public override (int Width, int Height) Size => (1280, 800);

    protected override int StripColumns => 3;

    protected override void Show()
    {
        var flow = ShopStates.Boot(Lang.Id);
        Open(flow, photos: 0);
        Open(flow, photos: 3);
        Open(flow, photos: 13);
        UiInput.Tap(UiInput.Centre(UiLayer.all.Find(layer => layer.root.Name == "Album")!, Node("next")));
        // The waits add up: the leaf is caught 0.12, 0.26 and 0.86 seconds after the tap.
        foreach (double seconds in new[] { 0.12, 0.14, 0.6 })
        {
            Rig.Seconds(seconds);
            AddToStrip();
        }
        flow.album.View(9);
        Rig.Seconds(0.6);
        AddToStrip();
    }

    static CanvasRect Node(string name) => UiLayer.all.Find(layer => layer.root.Name == "Album")!.root.FindDeep(name)!.Get<CanvasRect>()!;

    void Open(GameFlow flow, int photos)
    {
        // The previous call left the album open, so it is closed before photos are added.
        flow.album.Close();
        // Starts from the first job each time, so the call for 13 photos snaps the first three
        // again.
        foreach (var job in JobInfo.All.Take(photos))
        {
            flow.album.Snap(flow.Level, job.job, job.key, job.key, job.name?.Text ?? "");
            flow.album.FinishFly();
            Rig.Frames();
        }
        flow.album.Open();
        Rig.Seconds(0.7);
        AddToStrip();
    }
}
