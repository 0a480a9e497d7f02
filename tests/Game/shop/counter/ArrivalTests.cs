/*
 * Plays the scene in which a customer brings the device in a parcel, and checks that the device
 * ends up on the bench however the scene is tapped, cancelled, replaced or broken.
 * Shopfront.Arrive starts it and returns a task for the whole arrival. The tests move it on by
 * letting time pass through Rig, by resolving the tasks on which it waits, and by taps.
 * Counter.Beat tells how far it has come, and many tests end with ExpectPlainBench.
 */
namespace GameTests;

public class ArrivalTests
{
    [Fact]
    public void TheDeviceComesInAParcelAndEndsWhereItStood() => Rig.Run(() =>
    {
        var shop = new Shopfront();
        var (position, rotation, scale) = (shop.Device.Position, shop.Device.Rotation, shop.Device.LocalScale);
        // Both tasks start unresolved, so the test decides when the scene may begin to show and
        // when the talk is over.
        TweenTask shown = new(), talk = new();
        var arrival = shop.Arrive(() => talk, shown: shown);
        // This node joins the device after the scene began and must be hidden with it all the
        // same: a second later the bench camera must not see its layer, and at the end it must be
        // back on 3.
        Node late = new("late dirt", shop.Device) { Layer = 3 };
        Rig.Seconds(1);
        // A full second has passed, yet the customer is still invisible, because shown is
        // unresolved.
        Assert.Equal((0, false, false), (shop.Counter.Customers.poseCut!.opacity, shop.DeviceShows, shop.Bench.cam.Sees(late.Layer)));
        Near.Equal(new Vector3(0, 7.6f, 17.6f), shop.Bench.cam.Node.Position);

        shown.Resolve();
        Rig.Seconds(3);
        Assert.Equal(("ledge", "worried"), (shop.Counter.Beat, shop.Counter.Customers.poseCut.Pose));
        Assert.InRange(shop.Parcel!.Position.X, 3, 4.2f);
        talk.Resolve();
        // No frame runs between Resolve and this check, so the beat and the pose have to change
        // within the call itself.
        Assert.Equal(("tilt", "happy"), (shop.Counter.Beat, shop.Counter.Customers.poseCut.Pose));

        shop.TapParcel();
        arrival.Play();
        shop.ExpectPlainBench();
        Near.Equal(position, shop.Device.Position);
        Near.Equal(rotation, shop.Device.Rotation);
        Near.Equal(scale, shop.Device.LocalScale);
        Assert.Equal(3, late.Layer);
        // The box reports one wait, begun and ended; a second true would mean that it waited
        // again.
        Assert.Equal([true, false], shop.BoxWaits);
        // Only the first five sounds and their order are fixed here; later ones may differ.
        Assert.Equal(["bell", "place", "slide", "box_thud", "SFX_Open_Card_Box"], shop.Sounds.Take(5));
    });

    [Fact]
    public void ATapSkipsTheEntranceButNeitherTheTalkNorTheSlide() => Rig.Run(() =>
    {
        var shop = new Shopfront();
        TweenTask talk = new();
        shop.Arrive(() => talk);
        Rig.Seconds(0.1);
        // A tenth of a second in, the entrance is still going on. The tap must be taken and put
        // the customer and the parcel in their final places at once, without a frame in between.
        Assert.True(shop.Counter.Tap(Vector2.Zero));
        var cut = shop.Counter.Customers.poseCut!;
        Assert.Equal((1, "ledge"), (cut.opacity, shop.Counter.Beat));
        Assert.Equal(Counter.LedgeY, shop.Parcel!.Position.Y, 3);
        // The "place" sound of the full entrance is missing, because the skipped part stays
        // silent.
        Assert.Equal(["bell"], shop.Sounds);

        // The skipped entrance's tween is still running, and must not fade the customer again.
        talk.Resolve();
        Rig.Frames(2);
        shop.Counter.Tap(Vector2.Zero);
        // The second tap falls into the slide and must not shorten it, so the beat is still
        // "tilt".
        Assert.Equal((1, "tilt"), (cut.opacity, shop.Counter.Beat));
    });

    [Fact]
    public void WhatStandsInTheShopAnswersAClickAndTheCustomerGoesOnTalking() => Rig.Run(() =>
    {
        var shop = new Shopfront();
        shop.Arrive(() => shop.Talk.Talk([new TalkLine { said = "Hm." }, new TalkLine { said = "Well?" }], "zoe", who => who, null));
        Rig.Until(() => shop.Talk.LineOut);
        (string, string)[] answers =
            [("bell", "bell"), ("telephone", "bell"), ("television", "click"), ("wall_lamp", "lampSwitch"), ("lamp", "lampSwitch")];
        foreach (var (name, sound) in answers)
        {
            Rig.Seconds(1);
            // Emptied before each tap, so that Assert.Single counts the sound of this tap alone.
            shop.Sounds.Clear();
            var thing = shop.Counter.Room.roomGo!.FindDeep(name) ?? shop.Bench.deskProps!.Find(name)!;
            // The tap goes to the middle of the thing as seen on the screen and through UiInput,
            // so the talk has its chance to take it first.
            var stage = shop.Bench.World.Project(WorldFx.BoundsOf(thing).Centre);
            var still = thing.LocalRotation;
            UiInput.Tap(stage);
            Rig.Seconds(0.1);
            // The line staying at "Hm." shows that the thing took the tap and the talk did not
            // move on.
            Assert.Equal((sound, "Hm."), (Assert.Single(shop.Sounds), shop.Talk.LineText));
            Assert.NotEqual(still, thing.LocalRotation);
        }
        // Each of the two lamps was tapped once, and that one tap must have put it out.
        Assert.False(shop.Counter.Room.roomGo!.Find("Sconce")!.Get<Light>()!.Enabled || LookScene.Instance!.LampLit);
        // Nothing stands in this corner, so here the tap goes to the talk.
        UiInput.Tap(new Vector2(10, 10));
        Assert.Equal("Well?", shop.Talk.LineText);
    });

    /// <summary>In a landscape window a long line reaches up over the bell.</summary>
    [Fact]
    public void WhatTheTalkCoversDoesNotRing() => Rig.Run(1280, 800, () =>
    {
        var shop = new Shopfront();
        // Seventy words make the text tall enough to cover the bell, and the second line shows
        // whether the tap moved the talk on.
        TalkLine[] lines = [new() { said = string.Join(' ', Enumerable.Repeat("Blah", 70)) }, new() { said = "Well?" }];
        shop.Arrive(() => shop.Talk.Talk(lines, "zoe", who => who, null));
        Rig.Until(() => shop.Talk.LineOut);
        Rig.Seconds(2);
        var bell = shop.Bench.World.Project(WorldFx.BoundsOf(shop.Counter.Room.roomGo!.FindDeep("bell")!).Centre);
        UiInput.Tap(bell);
        Assert.Equal("Well?", shop.Talk.LineText);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OnlyATapOnTheParcelOrItsLabelOpensItAndThenItWaitsForTheJob(bool label) => Rig.Run(() =>
    {
        var shop = new Shopfront();
        TweenTask ready = new(), arrival = shop.Arrive(ready: ready);
        Rig.Until(() => shop.Counter.BoxWaiting);
        shop.Counter.Tap(new Vector2(5, 5));
        Rig.Seconds(0.5);
        // The tap in the corner has opened nothing: half a second later the box still waits, and
        // the label shows no dots.
        Assert.True(shop.Counter is { BoxWaiting: true, StandsStill: true, Label: { Shown: true, DotsShown: false } });

        if (label)
            shop.Counter.Tap(shop.Counter.Label.Box!.Value.Centre);
        else
            shop.TapParcel();
        Rig.Seconds(5);
        // The job is not ready yet, so five seconds after the tap the scene is still held at this
        // beat with the dots showing. It can end only once ready is resolved.
        Assert.True(shop.Counter is { Beat: "ready", BoxWaiting: false, Label.DotsShown: true });
        ready.Resolve();
        arrival.Play();
        Assert.Equal(1, Rig.CountLogged("to be ready (tapped)"));
        shop.ExpectPlainBench();
    });

    /// <summary>Whoever aims at the place to which it is carried misses it on its way.</summary>
    [Fact]
    public void ATapWhileTheParcelIsOnItsWayOpensItOnceItLies() => Rig.Run(() =>
    {
        var shop = new Shopfront();
        TweenTask ready = new(), arrival = shop.Arrive(ready: ready);
        Rig.Until(() => shop.Counter.Beat == "tilt");
        Rig.Seconds(0.4);
        shop.Counter.Tap(new Vector2(235, 700));
        // No other tap follows, so getting here without BoxWaiting shows that the early one was
        // remembered.
        Rig.Until(() => shop.Counter.Beat == "ready");
        Assert.True(shop.Counter is { BoxWaiting: false, Label.DotsShown: true });
        ready.Resolve();
        arrival.Play();
        shop.ExpectPlainBench();
    });

    /// <summary>Whoever clicks on the parcel to end the talk, or right after it, wants it open. Beside it, that was meant for the talk.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void ATapOnTheParcelCountsFromTheLastLineOn(bool onIt, bool endsTalk) => Rig.Run(() =>
    {
        var shop = new Shopfront();
        shop.Arrive(() => shop.Talk.Talk([new TalkLine { said = "Hello" }], "zoe", who => who, null));
        Rig.Until(() => shop.Talk.LineOut);
        Rig.Seconds(2);
        // Ends the talk before the tap, so that the tap comes right after it instead of ending it.
        if (!endsTalk)
        {
            shop.Talk.AutoTap();
            Rig.Frames(2);
        }
        var at = onIt ? shop.Bench.World.Project(shop.Parcel!.Position + Vector3.Up) : new Vector2(190, 290);
        // When the tap ends the talk, UiInput takes it and the counter is not asked. Otherwise
        // UiInput must let it through and the counter must take it: false || !true gives false,
        // which equals endsTalk.
        Assert.Equal(endsTalk, UiInput.Tap(at) || !shop.Counter.Tap(at));
        Rig.Until(() => shop.Counter.Beat == (onIt ? "open" : "boxwait"));
        Rig.Seconds(0.5);
        Assert.Equal(!onIt, shop.Counter.BoxWaiting);
    });

    [Theory]
    [InlineData("arrive")]
    [InlineData("ledge")]
    [InlineData("tilt")]
    [InlineData("boxwait")]
    [InlineData("open")]
    [InlineData("rise")]
    public void CancellingLeavesTheDeviceOnTheBench(string beat) => Rig.Run(() =>
    {
        var shop = new Shopfront();
        var (position, scale) = (shop.Device.Position, shop.Device.LocalScale);
        var arrival = shop.Arrive();
        // These two beats come only after the parcel is opened; without the tap the scene would
        // stay at "boxwait".
        if (beat is "open" or "rise")
            shop.TapParcel();
        Rig.Until(() => shop.Counter.Beat == beat);
        // A few frames into the beat, so that the cancel catches the scene in the middle of it.
        Rig.Frames(9);

        shop.Counter.Cancel();
        Assert.True(arrival.IsCompleted);
        shop.ExpectPlainBench();
        Near.Equal(position, shop.Device.Position);
        Near.Equal(scale, shop.Device.LocalScale);
        // TakeLast allows for an empty list: a scene cancelled early never reported a wait, but
        // one that did must have ended with false.
        Assert.DoesNotContain(true, shop.BoxWaits.TakeLast(1));
    });

    [Fact]
    public void AFaultInTheSceneStillBringsTheDeviceToTheBench() => Rig.Run(() =>
    {
        var shop = new Shopfront();
        // The exception has to end up in the log instead of reaching the test, and the arrival
        // must still run to its end.
        Rig.ExpectLog("a routine threw");
        shop.Arrive(() => throw new InvalidOperationException()).Play();
        shop.ExpectPlainBench();
    });

    [Fact]
    public void ASecondArrivalTakesThePlaceOfTheFirst() => Rig.Run(() =>
    {
        var shop = new Shopfront();
        var first = shop.Arrive();
        Rig.Until(() => shop.Counter.BoxWaiting);
        var second = shop.Arrive();
        // Starting the second arrival completes the first one's task at once, ends its wait for a
        // tap and hides the device again.
        Assert.True(first.IsCompleted && shop.Counter is { Playing: true, BoxWaiting: false } && !shop.DeviceShows);
        shop.TapParcel();
        second.Play();
        shop.ExpectPlainBench();
    });

    [Fact]
    public void TheCameraStaysAtTheCounterWhenTheWindowChanges() => Rig.Run(() =>
    {
        var shop = new Shopfront();
        // This talk never ends, which keeps the scene at the counter during the resize.
        shop.Arrive(() => new TweenTask());
        Screen.Resize(700, 844);
        Rig.Frames(2);
        Assert.Equal(30 * Counter.WIDE, shop.Bench.cam.FieldOfView);
        Near.Equal(shop.Counter.CounterView().Position, shop.Bench.cam.Node.Position);
    });

    [Fact]
    public void TheOpenBoxIsHeldForAPicture() => Rig.Run(() =>
    {
        var shop = new Shopfront();
        var arrival = shop.Arrive();
        shop.TapParcel();
        Rig.Seconds(3);
        // With the switch passed to Rig.Run the box stays open and the device hidden; playing the
        // arrival to its end releases the hold.
        Assert.True(shop.Counter.BoxOpenHeld && !shop.DeviceShows);
        arrival.Play();
        Assert.False(shop.Counter.BoxOpenHeld);
    }, "-openboxshot");

    [Fact]
    public void WithoutACastTheSceneStillEnds() => Rig.Run(() =>
    {
        Shopfront.Replace("Counter/cast.json", "{alias: {}, cast: {}}");
        Rig.ExpectLog("no cast art for zoe");
        var shop = new Shopfront();
        var arrival = shop.Arrive();
        shop.TapParcel();
        arrival.Play();
        // The customer's way back and exit are run too, since they also have to manage without a
        // picture.
        shop.Counter.HandBack(shop.Job, null, null, null).Play();
        shop.Counter.WalkOff().Play();
        shop.Counter.Leave();
        shop.ExpectPlainBench();
    });

    [Fact]
    public void WaitingAtTheCounterAllocatesNothing() => Rig.Run(() =>
    {
        var shop = new Shopfront();
        shop.Arrive(() => shop.Talk.Talk([new TalkLine { said = "Hello" }], "zoe", who => who, null));
        Rig.Until(() => shop.Talk.LineOut);
        // The lowest of three rounds counts, because the first may allocate for things that are
        // set up once. The time passed in stays the same, so it gives no reason to redraw
        // anything.
        Assert.Equal(0, Enumerable.Range(0, 3).Min(_ =>
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            shop.Counter.Tick(0.016f);
            shop.Counter.SetTime(9, 1);
            shop.Talk.Tick();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }));
    });
}
