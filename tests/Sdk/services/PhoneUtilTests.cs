/*
 * Drives a scripted server that asks for a screenshot before and after a level is shown, and
 * checks when the picture is taken, sent and dropped. The Layer.Diary entry from BeforeCapture
 * marks a real capture; counting compressed messages marks a sending.
 */
namespace SdkTests;

public class PhoneUtilTests
{
    static readonly byte[] PngMagic = [0x89, (byte)'P', (byte)'N', (byte)'G'];

    static int Sent(FakeServer server) => server.Received.Count(message => message.Name == "cs_compressed_message");

    [Fact]
    public void APictureWaitsForTheLevelAndEachLevelGetsItsOwn() => Rig.Run(() =>
    {
        var server = new FakeServer();
        Layer.Start();
        server.LogIn();
        bool shown = false;
        GameRequest<bool>.Register(PhoneUtil.LEVEL_LOADED_REQUEST, () => shown);
        PhoneUtil.BeforeCapture = () => Layer.Diary.Add("before");
        PhoneUtil.AfterCapture = () => throw new InvalidOperationException("a slip");

        server.Say("sc_capture_screenshot_req");
        Rig.Seconds(5);
        Assert.Empty(Layer.Diary);
        shown = true;
        Rig.Seconds(0.5);
        // The level becoming ready postpones the capture: 0.4 seconds later the diary is still
        // empty.
        ZLevelManager.Instance.OnLevelReady();
        Rig.Seconds(0.4);
        Assert.Empty(Layer.Diary);
        Rig.UntilWorkersDo(() => Sent(server) == 1);
        Assert.Equal(PngMagic, PhoneUtil.LastShot![..4]);
        Assert.Equal(1, Rig.CountLogged("[PhoneUtil] AfterCapture: a slip"));

        // A second request sends the stored picture again, so "before" stays in the diary once.
        server.Say("sc_capture_screenshot_req");
        Rig.UntilWorkersDo(() => Sent(server) == 2);
        Assert.Equal(["before"], Layer.Diary);

        // A new level drops the old picture and takes another unasked, without sending it.
        ZLevelManager.Instance.OnLevelReady();
        Assert.Null(PhoneUtil.LastShot);
        Rig.UntilWorkersDo(() => PhoneUtil.LastShot != null);
        Assert.Equal(2, Sent(server));
    });
}
