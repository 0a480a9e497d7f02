/*
 * Checks that brushing allocates no managed memory: the rays and hits of a stroke are gathered
 * first, then replayed straight into the coat, so that only its own work is measured.
 */
namespace GameTests;

public class PaintGarbageTests
{
    /// <summary>Along the lid's edge, where the brush also reaches round to the next side.</summary>
    [Fact]
    public void AStrokeMakesNoGarbage() => Rig.Run(1280, 800, () =>
    {
        var level = StyledBox.Open();
        var (coat, world, eye) = (level.byId["lid"].style.coat!, level.world, level.world.cam.Node);
        List<(Ray ray, RayHit hit)> way = [];
        for (int i = 0; i < 30; i++)
        {
            var at = level.OnStylePart(i / 30f - 0.5f, 0);
            world.PickShared(at.X, at.Y, out var hits);
            way.Add((world.RayAt(at.X, at.Y), hits.Find(hit => coat.Mine(Styling.RendererOf(hit)))));
        }

        // The least of six rounds counts, as early ones may allocate once while warming up. The
        // colour alternates because repainting in the same one might recolour nothing.
        long least = long.MaxValue;
        for (int round = 0; round < 6; round++)
        {
            coat.SetPen(round % 2);
            var (before, painted) = (GC.GetAllocatedBytesForCurrentThread(), coat.Recoloured);
            foreach (var (ray, hit) in way)
            {
                coat.Brush(ray, Styling.RendererOf(hit), hit.Point, level.NormalToCamera(hit), hasHit: true, cont: true);
                coat.Cover(ray, hit.Distance, eye.Right, eye.Up);
            }
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
            Assert.True(coat.Recoloured > painted);
        }
        Assert.Equal(0, least);
    });
}
