namespace Velmora.Look;

/// <summary>The display's refresh rate, and the wish for one that shows the game's frames evenly.</summary>
public static class PanelRate
{
    const int Least = 30;

    static int own, asked;

    static PanelRate() => App.Stopped += () => (own, asked, Request) = (0, 0, null);

    /// <summary>In whole hertz, at least 30. It is read once, before any wish has changed it.</summary>
    public static int Own => own != 0 ? own : own = Now;

    /// <summary>Hands the system the preferred rate, 0 for none. Unset on a desktop, whose display isn't the game's to switch.</summary>
    public static Action<int>? Request { get; set; }

    internal static int Now => float.IsFinite(Screen.RefreshRate) ? Math.Max(Least, Maths.RoundEven(Screen.RefreshRate)) : Least;

    /// <summary>Asks for the frame rate itself where the panel's own is no multiple of it.</summary>
    public static void For(int fps)
    {
        int want = fps >= 1 && fps < Own && Own % fps != 0 ? fps : 0;
        if (want == asked)
            return;
        asked = want;
        try
        {
            Request?.Invoke(want);
        }
        catch (Exception fault)
        {
            Log.Warn("[fps] the panel's rate stays: " + fault.Message);
        }
    }
}
