namespace GameTests;

/// <summary>The cheat sheet in the hands of a test, for use inside <c>Rig.Run</c> with "-cheat".</summary>
static class Sheet
{
    public static CheatFab Fab => CheatFab.Instance!;

    /// <summary>The game with a job on the bench and no story.</summary>
    public static GameFlow Start(int job = 0)
    {
        Save.Data.job = job;
        App.RunSteps(Startup.Steps);
        Rig.Until(() => Shop.Flow.StepReady);
        Rig.Frames(2);
        return Shop.Flow;
    }

    /// <summary>Everything in the open sheet that can be tapped.</summary>
    public static List<Block> Controls => [.. All(Fab.Content!).Where(block => block.up != null && block.rect.Node.ActiveInScene)];

    public static Block Control(string words, int nth = 0) => Controls.Where(block => WordsOf(block) == words).ElementAt(nth);

    /// <summary>A switch row is known by its title.</summary>
    public static string WordsOf(Block block) =>
        All(block).Select(each => each.label?.Text).FirstOrDefault(text => text is { Length: > 0 })?.TrimEnd('|') ?? "";

    public static void Press(string words, int nth = 0)
    {
        if (!Fab.IsOpen)
            Fab.Show();
        Press(Control(words, nth));
    }

    public static void Press(Block block)
    {
        block.down!(Vector2.Zero);
        block.up!(Vector2.Zero);
        Rig.Frames();
    }

    static IEnumerable<Block> All(Block block) => block.children.SelectMany(All).Prepend(block);
}
