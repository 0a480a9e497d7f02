/*
 * Holds the scene at the ledge with a talk that never ends, and checks that blinks come and stay
 * short, then that the "happy" pose has none.
 */
namespace GameTests;

public class BlinkTests
{
    [Fact]
    public void OpenEyesShutForAMomentAndLaughingOnesAreLeftAlone() => Rig.Run(() =>
    {
        var shop = new Shopfront();
        shop.Arrive(() => new TweenTask());
        Rig.Until(() => shop.Counter.Beat == "ledge");
        var customer = shop.Counter.Customers.poseCut!;

        for (int blink = 0; blink < 3; blink++)
        {
            Rig.Until(() => customer.Blink.EyesShut, seconds: 6);
            double since = Clock.UnscaledTime;
            Rig.Until(() => !customer.Blink.EyesShut);
            Assert.InRange(Clock.UnscaledTime - since, 0.1, 0.2);
        }

        Rig.Until(() => customer.Blink.EyesShut);
        shop.Counter.SetPose("happy");
        // Twelve seconds is twice the longest wait allowed for a blink above, so a pose that still
        // blinked would be caught.
        for (double end = Clock.UnscaledTime + 12; Clock.UnscaledTime < end; Rig.Frames())
            Assert.False(customer.Blink.EyesShut);
    });
}
