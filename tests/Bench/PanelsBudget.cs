/*
 * Starts the game, waits until its flow is ready and the preloading is done, fills the album, and
 * then times three single calls: opening the album, reading a photo and opening the shop.
 */
using Testing;

namespace Bench;

/// <summary>Opening the album and the shop.</summary>
sealed class PanelsBudget : Budget
{
    const int Photos = 36;

    public override IEnumerable<Row> Measure()
    {
        List<Row> rows = [];
        Rig.Run(Rig.Size.Width, Rig.Size.Height, () =>
        {
            App.RunSteps(Startup.Steps);
            var flow = GameFlow.Instance!;
            Rig.Until(() => flow.StepReady);
            flow.shop.Preload();
            Rig.Seconds(2);
            // In play it has done its work by then.
            Precompiler.Start().Wait();
            // One picture serves all the photos, so only a single shot is taken and encoded.
            byte[] picture = PhotoShot.Take(flow.game, flow.Level)!.EncodeJpeg(82);
            for (int job = 1; job <= Photos; job++)
                AlbumStore.Put(new Photo { job = job, name = "Bell alarm clock" }, picture);

            rows.Add(new Row($"opening an album of {Photos} photos, the first time", 100, Timed(flow.album.Open)));
            rows.Add(new Row("reading one of its photos", 16, Timed(() => flow.album.Pic(Photos - 1))));
            flow.album.Close();
            rows.Add(new Row("opening the shop on its mats, the first time", 100, Timed(() => flow.shop.Open("mats"))));
        });
        return rows;
    }

    /// <summary>
    /// Runs the work just once and without warming up, since a repeated call would no longer be the
    /// first opening.
    /// </summary>
    static double Timed(Action work)
    {
        double start = ProcessorMs();
        work();
        return ProcessorMs() - start;
    }
}
