namespace SdkTests;

/// <summary>Many rewarded shows, one after another, on a network that errs in every way.</summary>
static class Wishes
{
    const int Count = 150;

    /// <param name="wait">Gives the number of the next wish time to load.</param>
    /// <param name="show">Is told how to hear of the reward and of the end, and says whether a show began.</param>
    public static void AreAnsweredOnce(int leastShown, Action<int> wait, Func<Action, Action, bool> show)
    {
        int[] answers = new int[Count];
        int shown = 0, rewards = 0;
        for (int i = 0; i < Count; i++)
        {
            int at = i;
            wait(i);
            if (show(() => rewards++, () => answers[at]++))
                shown++;
            else
                answers[at]++;
        }
        Rig.Seconds(15);
        Assert.All(answers, count => Assert.Equal(1, count));
        Assert.InRange(shown, leastShown, Count);
        Assert.InRange(rewards, shown / 2, shown);
    }
}
