namespace Velmora.Tools;

/// <summary>The developers' tools for a running game. They are plugged in from outside: nothing in the game knows them.</summary>
public static class Toolbox
{
    /// <summary>For the whole program, before any game begins.</summary>
    public static void PlugIn()
    {
        GameFlow.Starting += Probes.AddEarly;
        GameFlow.ScreensMade += Open;
        GameFlow.Started += Probes.Add;
    }

    static void Open(GameFlow flow)
    {
        var cheats = new Cheats(flow);
        flow.plugged.Add(("the cheat row", cheats.Tick));
        BootMarks.Mark("cheats");
        if (!App.Batch)
            flow.plugged.Add(("the account tag", new AccountTag().Tick));
        BootMarks.Mark("account tag");
    }
}
