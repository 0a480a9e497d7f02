/*
 * Tests the device viewer on a tiny model built by hand: a cube as lid, an empty node as screw,
 * and a JSON description. Open lists that one model under the keys a, b and c, hangs a
 * DeviceViewer with its own camera into the scene and runs two frames so that the first device is
 * up. The tests then page, explode and turn it, mostly by touches near the bottom edge, and read
 * the nodes' transforms.
 */
namespace GameTests;

public class ViewerTests
{
    static DeviceViewer Open(int startJob = 1, string job = "")
    {
        var model = new Node("box", DeviceLoader.ModelHolder);
        new Node("lid", model).Add(new MeshRenderer(Primitives.Cube));
        _ = new Node("s0", model);
        // The job text is spliced into the "game" object, so it must be a list of members without
        // a trailing comma. "gone" has no node in the model and must do no harm.
        string json = $$"""
            {'key':'box','radius':2,'center':[1,0,0],'game':{'parts':[{'id':'s0','dist':4,'scale':3}],{{job}}},
             'parts':[{'id':'lid','out':[1,0,0],'dist':2},{'id':'s0','screw':true,'out':[0,1,0],'dist':1,'scale':2},{'id':'gone'}]}
            """;
        var catalog = new DeviceCatalog
        {
            entries = [.. "abc".Select(key =>
            new DeviceCatalog.Entry { key = $"{key}", model = model, json = json })]
        };
        var viewer = new Node()
            .Add(new DeviceViewer { catalog = catalog, startJob = startJob, matY = 1, cam = new Node().Add<Camera>() });
        Rig.Frames(2);
        return viewer;
    }

    /// <summary>
    /// The buttons lie side by side, so a share of the width picks one: 0.5 explodes, 0.83 goes on
    /// to the next.
    /// </summary>
    static Vector2 Button(float across) => new(Screen.Width * across, 50);

    static void Drag(Vector2 from, Vector2 by)
    {
        var finger = TouchScreen.Press(from);
        Rig.Frames();
        finger.MoveTo(from + by);
        Rig.Frames();
        finger.Lift();
        Rig.Frames(2);
    }

    [Fact]
    public void ButtonsAndKeysPageRoundTheCatalogue() => Rig.Run(() =>
    {
        // A start job of 9 is beyond the three entries and ends up at the last, "c". From there
        // next wraps to index 0, and Left wraps back to "c".
        var viewer = Open(startJob: 9);
        Assert.Equal("c (glb)", viewer.Current!.Name);
        Drag(Button(0.83f), Vector2.Zero);
        Assert.Equal(0, viewer.Index);
        Input.ReportKey(Key.Left, true);
        Rig.Frames(2);
        // A single child means that the device shown before has been taken away.
        Assert.Equal("c", Assert.Single(viewer.Pivot.Children).Name);
    });

    [Fact]
    public void ADeviceIsFittedAboveTheMatUnlessItsJobPlacesIt() => Rig.Run(() =>
    {
        var fitted = DeviceViewer.WorldBounds(Open(job: "'devicePos':[1,2,3]").Current!);
        Near.Equal(new Vector3(3.25f), fitted.Size);
        // The lowest point lies above the mat, which is at height 1: 1 + 0.08 × 6.5 = 1.52. A
        // devicePos without a deviceScale does not place the device.
        Assert.Equal(1 + 0.08f * 6.5f, fitted.Min.Y, 3);

        var placed = Open(job: "'devicePos':[1,2,3],'deviceScale':2,'innerOffset':[1,0,0]");
        Near.Equal(new Vector3(-3, 2, 3), placed.Current!.Position);
        Near.Equal(new Vector3(0, 26, 12), placed.cam!.Node.Position);
    });

    [Fact]
    public void PartsFlyApartAndTurnBackFromWhereTheyAre() => Rig.Run(() =>
    {
        var viewer = Open();
        (var lid, var screw) = (viewer.Current!.Find("lid")!, viewer.Current.Find("s0")!);
        Drag(Button(0.5f), Vector2.Zero);
        Rig.Seconds(0.7);
        // X is mirrored against the JSON: the lid's way out of 1 and distance of 2 give -2.
        Assert.Equal((new Vector3(-2, 0, 0), new Vector3(0, 6, 0), new Vector3(1.5f)),
            (lid.LocalPosition, screw.LocalPosition, screw.LocalScale));

        // The second toggle comes while the parts are still on their way in, so they must turn
        // round there; ten frames later the lid is at 1.5 of its 2.
        viewer.ToggleExplode();
        Rig.Frames(20);
        viewer.ToggleExplode();
        Rig.Frames(10);
        Near.Equal(new Vector3(-1.5f, 0, 0), lid.LocalPosition);
    });

    [Fact]
    public void OnlyADragThatStartsOffTheButtonsTurnsTheDevice() => Rig.Run(() =>
    {
        var viewer = Open();
        // The finger leaves the button before it lifts, so this is neither a press nor a turn.
        Drag(Button(0.17f), new Vector2(100, 400));
        Assert.Equal((0, Quaternion.Identity), (viewer.Index, viewer.Pivot.Rotation));
        Drag(new Vector2(100, 400), new Vector2(Screen.Width / 3f, 0));
        // A third of the width turns the device by 126 degrees, against the direction of the
        // finger.
        Near.Equal(Maths.Euler(0, -126, 0), viewer.Pivot.Rotation);
    });
}
