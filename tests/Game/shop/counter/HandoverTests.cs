/*
 * Plays the end of a job at the counter and checks what the customer, the device and the bench
 * look like afterwards. HandBack without a keepsake list brings the device back closed in a
 * parcel; with a list, even an empty one, the device stands on the ledge. WalkOff then sends the
 * customer away and Leave clears the counter, in that order, while Cancel breaks off at once. The
 * tests call Play to run a sequence through to its end, or step it with Rig to look at it halfway.
 * They close with Shopfront.ExpectPlainBench, so that nothing of the scene stays behind.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class HandoverTests
{
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 4.2f)]
    public void TheCustomerGetsTheParcelAndStaysUntilLeaving(bool aside, float x) => Rig.Run(() =>
    {
        var shop = new Shopfront();
        // The flag decides only where the parcel comes to rest: x 4.2 when set, x 0 when not, with
        // the same height and depth.
        shop.Job.@short = aside;
        // A loose part is hidden along with the device, but must be back at its old position
        // afterwards. The null beside it in the list has to be tolerated.
        var loose = new Node("loose part") { Position = new Vector3(3, 0.2f, 4) };
        var handBack = shop.Counter.HandBack(shop.Job, shop.Device, null, [loose, null]);
        var parcel = shop.Parcel!;
        handBack.Play();
        var cut = shop.Counter.Customers.poseCut!;
        Near.Equal(new Vector3(x, 2.64f, -18.3f), parcel.Position);
        Assert.True(parcel.ActiveInScene);
        Assert.False(shop.Counter.Playing || shop.Device.Active || loose.Active);
        Assert.Equal((true, "happy", 1), (shop.Counter.Room.Shown, cut.Pose, cut.opacity));
        Near.Equal(new Vector3(3, 0.2f, 4), loose.Position);

        // After the customer has gone, a second WalkOff must return a task that is already
        // completed, or a caller waiting for it would hang.
        shop.Counter.WalkOff().Play();
        Assert.True(!cut.T.Active && !parcel.ActiveInScene && shop.Counter.WalkOff().IsCompleted);
        shop.Counter.Leave();
        // After a finished hand-back the device stays hidden even once Leave has run, so the test
        // shows it again before it asks for a plain bench.
        shop.Device.Active = true;
        shop.ExpectPlainBench();
    });

    [Fact]
    public void AMendedDeviceStandsOnTheCounterBesideWhatWasFoundInIt() => Rig.Run(() =>
    {
        var shop = new Shopfront();
        // Standing on the counter changes the device's scale and rotation, so both are noted here
        // and compared after Leave.
        var (scale, turn) = (shop.Device.LocalScale, shop.Device.Rotation);
        var photo = new Node("photo", shop.Device);
        // Measured before the photo gets its mesh, so that the photo doesn't count towards the
        // device's size.
        float device = WorldFx.BoundsOf(shop.Device).Size.Largest;
        photo.LocalScale = new Vector3(0.2f * device);
        photo.Add(new MeshRenderer(Primitives.Cube, new Material(Shader.UnlitName)));
        shop.Counter.HandBack(shop.Job, shop.Device, "worried", null, [new Keepsake(photo, Vector3.Up)]).Play();
        Assert.Equal("worried", shop.Counter.Customers.poseCut!.Pose);
        foreach (var thing in new[] { shop.Device, photo })
        {
            var box = WorldFx.BoundsOf(thing);
            Assert.True(thing.ActiveInScene, thing.Name);
            Assert.InRange(box.Min.Y, Counter.LedgeY - 0.3f, Counter.LedgeY + 0.05f);
            Assert.InRange(box.Centre.X, 1.5f, 5.5f);
        }
        // Its true size beside the device. A leaning cube's box is a little larger than the cube.
        Assert.InRange(WorldFx.BoundsOf(photo).Size.X / WorldFx.BoundsOf(shop.Device).Size.Largest, 0.18f, 0.25f);

        var leaving = shop.Counter.WalkOff();
        // The walk-off has only been started, not played, so the middle of it can be seen: at 0.7
        // s the keepsake is already gone while the device still shows.
        Rig.Seconds(0.7);
        Assert.Equal((true, false), (shop.Device.ActiveInScene, photo.ActiveInScene));
        var owner = shop.Counter.Customers.poseCut!;
        // From here the device must travel with its owner: within 0.5 of the owner's x, above the
        // ledge, no higher than 0.4 over the chin, and with the hands between its lower and upper
        // edge.
        Rig.Until(() => owner.T.Position.X < -4);
        var carried = WorldFx.BoundsOf(shop.Device);
        Assert.True(shop.Device.ActiveInScene && carried.Min.Y > Counter.LedgeY && carried.Max.Y < owner.Chin + 0.4f, $"{carried}");
        Assert.InRange(carried.Centre.X, owner.T.Position.X - 0.5f, owner.T.Position.X + 0.5f);
        Assert.InRange(owner.Hands, carried.Min.Y, carried.Max.Y);
        Assert.True(owner.T.Find("hands")!.Get<MeshRenderer>()!.Material!.GetFloat("_Behind") < owner.stand.Z - carried.Max.Z);
        leaving.Play();
        Assert.False(shop.Device.ActiveInScene);
        // It would glare on the bench.
        Assert.Equal(0, shop.Counter.root.FindDeep("showpiece light")!.Get<Light>()!.Intensity);
        shop.Counter.Leave();
        // The keepsake is only seen as destroyed after another frame. The device is merely
        // inactive, as the bench still needs it.
        Rig.Frames();
        Assert.False(shop.Device.Active || photo.Alive);
        shop.Device.Active = true;
        shop.ExpectPlainBench();
        Near.Equal(scale, shop.Device.LocalScale);
        // A quaternion and its negative are the same rotation, hence the absolute value.
        Assert.True(MathF.Abs(Quaternion.Dot(turn, shop.Device.Rotation)) > 0.9999f);
    });

    [Fact]
    public void ALampsCatsAreOnTheWallUntilItIsCarriedOut() => Rig.Run(() =>
    {
        var shop = HandBackALamp();
        var cats = shop.Counter.root.Find("cats of light")!.GetUnder<MeshRenderer>()!;
        // The mesh is held separately because the test must still be able to ask after it once its
        // renderer is gone. The shop's air is dimmed while the cats show, so this value is the one
        // to compare with.
        var (mesh, dim) = (cats.Mesh!, Air());
        Assert.True(cats.Node.ActiveInScene);

        shop.Counter.WalkOff().Play();
        Assert.False(cats.Node.ActiveInScene);
        // With the cats gone the room must brighten again, to more than one and a half times the
        // dimmed value.
        Assert.True(Air() > 1.5f * dim);
        shop.Counter.Leave();
        Rig.Frames();
        Assert.False(cats.Alive || mesh.Alive);
        shop.Device.Active = true;
        shop.ExpectPlainBench();

        static float Air() => Shader.Globals.GetVector("_ShopAir").X;
    });

    /// <summary>A tail that ends right at a sleeve would look cut off.</summary>
    [Fact]
    public void InAWideWindowAMendedDeviceStandsClearOfItsOwner() => Rig.Run(1280, 800, () =>
    {
        var shop = new Shopfront();
        // The device is stretched so that it would reach the owner unless the counter allows for
        // its width: its left edge must lie between 3.2 and 6.4.
        shop.Device.LocalScale *= new Vector3(2.5f, 1, 1);
        shop.Counter.HandBack(shop.Job, shop.Device, null, null, []).Play();
        const float Sleeve = 3.2f;
        Assert.InRange(WorldFx.BoundsOf(shop.Device).Min.X, Sleeve, 2 * Sleeve);
    });

    [Fact]
    public void AMendedDeviceStaysInViewWhenTheWindowGrowsNarrow() => Rig.Run(1280, 800, () =>
    {
        var shop = HandBackALamp();
        float cats = Cats();
        // The window goes from wide to narrow while the device is standing there. The device must
        // be moved to stay within view, but the cats on the wall must keep their x.
        Screen.Resize(500, 900);
        Rig.Frames(2);
        Assert.InRange(WorldFx.BoundsOf(shop.Device).Centre.X, 1.5f, 5.5f);
        Assert.Equal(cats, Cats());

        // On the wall they don't go along with it.
        float Cats() => shop.Counter.root.Find("cats of light")!.Position.X;
    });

    [Theory]
    [InlineData(1)]
    [InlineData(2.5f)]
    public void AMendedDeviceComesOutOfItsBoxWithoutTouchingIt(float wider) => Rig.Run(() =>
    {
        var shop = new Shopfront();
        shop.Device.LocalScale *= new Vector3(wider, 1, 1);
        // A second box is built only for its measures and removed at once. They are in the box's
        // own units and are multiplied below by the parcel's current scale.
        var measures = ParcelBox.CardboardBox(shop.Bench.World.radius, null);
        measures.Kill();
        var handBack = shop.Counter.HandBack(shop.Job, shop.Device, null, null, []);
        var parcel = shop.Parcel!;
        // The parcel opens first. Only when the showpiece exists is the device on its way out.
        Rig.Until(() => shop.Counter.root.Find("showpiece").Exists());
        int inside = 0, above = 0;
        while (parcel.Active)
        {
            var (size, rim) = (parcel.LocalScale.Y, parcel.Position.Y + measures.h * parcel.LocalScale.Y);
            var (device, middle) = (WorldFx.BoundsOf(shop.Device), parcel.Position);
            // As long as its lowest point is under the rim, the device must be narrower than the
            // inner walls in x and z and centred on the box within 0.05. Above the rim it may be
            // as large as it likes.
            if (device.Min.Y < rim)
            {
                inside++;
                Assert.InRange(device.Size.X, 0, measures.innerW * size + 0.01f);
                Assert.InRange(device.Size.Z, 0, measures.innerD * size + 0.01f);
                Near.Equal(new Vector2(middle.X, middle.Z), new Vector2(device.Centre.X, device.Centre.Z), 0.05f);
            }
            else
            {
                above++;
            }
            Rig.Frames();
        }
        // Without these counts the loop would also pass if the device had never been seen inside
        // the box or above it.
        Assert.True(inside > 3 && above > 10, $"{inside} {above}");
        handBack.Play();
    });

    /// <summary>
    /// The delays in seconds cut in at five different points of the sequence, so each of them must
    /// be able to clean up after itself.
    /// </summary>
    [Theory]
    [InlineData(0.4)]
    [InlineData(1.8)]
    [InlineData(3.3)]
    [InlineData(3.9)]
    [InlineData(4.2)]
    public void ACancelledHandBackGivesTheDeviceBack(double after) => Rig.Run(() =>
    {
        var shop = new Shopfront();
        var scale = shop.Device.LocalScale;
        var handBack = shop.Counter.HandBack(shop.Job, shop.Device, null, null, []);
        Rig.Seconds(after);
        // Unlike Leave after a finished hand-back, Cancel has to show the device again by itself,
        // since the test doesn't do so before the check.
        shop.Counter.Cancel();
        Assert.True(handBack.IsCompleted);
        shop.ExpectPlainBench();
        Near.Equal(scale, shop.Device.LocalScale);
    });

    [Fact]
    public void AFaultEndsTheHandBack() => Rig.Run(() =>
    {
        // Measures without any content make the parcel fail. The routine's error is logged, and
        // the task must still end with the device back on the bench.
        Shopfront.Replace("Counter/parcel.json", "{}");
        Rig.ExpectLog("a routine threw");
        var shop = new Shopfront();
        shop.Counter.HandBack(shop.Job, shop.Device, null, null).Play();
        shop.ExpectPlainBench();
    });

    [Fact]
    public void AWideThingShrinksToFitAndEndsInTheMiddleOfTheBox() => Rig.Run(() =>
    {
        var parcel = ParcelBox.CardboardBox(4, null);
        var thing = new Node("thing") { Position = new Vector3(5, 6, 1) };
        // The body sits off its node's origin, so centring the node instead of the visible bounds
        // would fail. It is twice the inner width; at the expected scale of 0.2 it takes up 2 *
        // 0.2 = 0.4 of that width.
        new Node("body", thing) { LocalPosition = new Vector3(2, 1, 0), LocalScale = new Vector3(2 * parcel.innerW, 1, 1) }
            .Add(new MeshRenderer(Primitives.Cube));
        var packed = Packed.PackOf(thing, parcel, new Vector3(1, 0.12f, -2));
        packed.Fly(1);
        Near.Equal(new Vector3(0.2f), thing.LocalScale);
        // The flight ends with the centre of the bounds at 0.3 of the box's height above the given
        // floor point.
        Near.Equal(new Vector3(1, 0.12f + 0.3f * parcel.h, -2), WorldFx.BoundsOf(thing).Centre);
    });

    /// <summary>One that throws cats on the wall.</summary>
    static Shopfront HandBackALamp()
    {
        var shop = new Shopfront();
        var timeline = shop.Bench.Level!.Finale.Timeline;
        // The beat has to be in the finale's timeline before the hand-back starts, as the counter
        // takes its cats from there.
        timeline.Again(new Beat(JObject.Parse("{do: 'cats'}")));
        timeline.EndTuneWaves();
        shop.Counter.HandBack(shop.Job, shop.Device, null, null, []).Play();
        Rig.Frames();
        return shop;
    }
}
