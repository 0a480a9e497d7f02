/*
 * Times the lit table scene at the settings in force, then with cheaper settings, then as a bare
 * unlit loop, to show what the lighting and effects cost. The three rows share one scene and run
 * in this order, because the render settings are changed between them and not put back. Timed
 * wraps each way of drawing, and no row has a time limit.
 */
using Testing;
using Workshop;

namespace Bench;

/// <summary>The table scene at 475 x 844 with one thing moving, beside a bare loop that draws the same triangles unlit.</summary>
sealed class TableBudget : Budget
{
    /// <summary>
    /// One source serves both stages: VERTEX selects the vertex half, and the fragment half paints
    /// plain white.
    /// </summary>
    const string Bare = """
        #ifdef VERTEX
        void main() { gl_Position = uViewProjection * (uModel * vec4(aPosition, 1)); }
        #else
        void main() { oColour = vec4(1); }
        #endif
        """;

    public override IEnumerable<Row> Measure()
    {
        List<Row> rows = [];
        Rig.Run(() =>
        {
            if (!Gpu.Start())
                return;
            var (camera, _) = DeskLight.SetUp();
            Node table = GlbFile.Load(Resources.FileOf("look/table.glb")!), gear = table.Find("gear")!;
            var renderers = table.AllUnder<MeshRenderer>();
            // Turning the gear by a degree before each draw keeps something in the scene changing
            // from frame to frame.
            void DrawTable()
            {
                gear.LocalRotation *= Maths.Euler(0, 1, 0);
                Display.Draw();
            }

            int triangles = renderers.Sum(renderer => renderer.Mesh!.TriangleCount);
            string what = $"table scene, {triangles:N0} triangles, on {Gpu.Name.Split(' ')[0]}";
            // With no time limit, this row can only fail by allocating.
            rows.Add(Timed(what, DrawTable) with { MustNotAllocate = true });
            (RenderQuality.Samples, RenderQuality.ShadowMapSize) = (1, 1024);
            RenderQuality.AmbientOcclusion = false;
            rows.Add(Timed("  the same with one sample and no occlusion", DrawTable));
            rows.Add(Timed("  a bare loop over the same triangles, 4 samples", BareLoop(camera, renderers)));
        });
        return rows;
    }

    static Action BareLoop(Camera camera, List<MeshRenderer> renderers)
    {
        // Target and material are made once, outside the returned action, so the timing covers
        // only the drawing. The target brings its own 4 samples, whatever RenderQuality.Samples
        // says by then.
        var target = new RenderTarget(Screen.Width, Screen.Height, samples: 4);
        var material = new Material(Shader.FromText("bare", Bare));
        return () =>
        {
            Gpu.SetTarget(target);
            Gpu.Clear(Colour.Black);
            Gpu.SetView(camera.View, camera.ProjectionFor(camera.Aspect));
            foreach (var renderer in renderers)
                renderer.Draw(material);
        };
    }

    static Row Timed(string what, Action draw)
    {
        var cost = Time(() =>
        {
            draw();
            // Inside the timed call, so the drawing is charged to the frame that asked for it.
            Gpu.Finish();
        }, callsInARound: 2);
        return new Row(what, null, cost.Milliseconds, Bytes: cost.Bytes);
    }
}
