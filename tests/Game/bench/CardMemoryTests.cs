namespace GameTests;

public class CardMemoryTests
{
    const int Jobs = 2;

    [Fact]
    public void JobsAndNewWindowSizesLeaveNothingOnTheCard() => Rig.Run(60, 100, () =>
    {
        App.RunSteps(Startup.Steps);
        Quality.Apply("low");
        int Round()
        {
            for (int job = 0; job < Jobs; job++)
            {
                Screen.Resize(60 + 10 * job, 100);
                BenchGame.Instance!.StartJob(job);
                Rig.Seconds(1);
                Rig.Picture();
            }
            return Gpu.ObjectCount;
        }

        Round();
        int before = Round();
        Round();
        Assert.InRange(Round(), 1, before);
    });
}
