namespace GameTests;

public class CardMemoryTests
{
    const int Jobs = 2, Late = 2;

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

        // Workers paint some of it in their own time, so a round may end with an object or two more. What is never freed adds up.
        Round();
        int before = Round();
        for (int i = 0; i < Late; i++)
            Round();
        Assert.InRange(Round(), 1, before + Late);
    });
}
