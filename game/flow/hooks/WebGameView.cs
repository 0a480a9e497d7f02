namespace Velmora.Flow;

/// <summary>A repair puzzle that is played on a web page. Nothing opens one yet.</summary>
public abstract class WebGameView
{
    static WebGameView() => App.Stopped += () => Current = null;

    public static WebGameView? Current { get; set; }

    public abstract string GameKey { get; }
    public abstract bool Started { get; }

    public abstract void AutoSolve();
}
