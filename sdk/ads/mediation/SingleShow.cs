namespace Tarvik.Ads;

/// <summary>A network's full-screen shows: one at a time, and exactly one answer for each wish.</summary>
/// <param name="ended">Told before the caller.</param>
sealed class SingleShow(Action ended)
{
    bool isOn;

    /// <param name="show">Gets the two answers; later ones than the first are ignored.</param>
    public void Begin(Action? onDone, Action? onFail, Action<Action, Action> show)
    {
        if (isOn)
        {
            onFail?.Invoke();
            return;
        }
        isOn = true;
        bool answered = false;
        Guard(() => show(() => Answer(onDone), Fail), Fail);

        void Fail() => Answer(onFail);

        void Answer(Action? answer)
        {
            if (answered)
                return;
            (answered, isOn) = (true, false);
            ended();
            answer?.Invoke();
        }
    }

    /// <summary>A step that throws has failed.</summary>
    public static void Guard(Action step, Action fail)
    {
        try
        {
            step();
        }
        catch (Exception fault)
        {
            Log.Error("[ads] a show failed", fault);
            fail();
        }
    }
}
