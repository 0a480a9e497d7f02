/*
 * Walks a script of LessonStep records over a LessonScreen that is built once and reused. Lesson
 * starts a script and returns a task, which End resolves however the script closes. In between,
 * Tick has to keep running: it asks the step's own conditions whether to go on or stop, then
 * points at a target or shows a card. Taps reach Click through the catcher; they run the step's
 * action but don't advance k, which waits for done in a later Tick.
 */
namespace Velmora.Flow;

/// <summary>
/// Plays the steps of a lesson on the panels. It never blocks the game: a target that doesn't show ends it within seconds.
/// </summary>
public sealed class LessonRunner
{
    LessonScreen? screen;
    LessonStep[] steps = [];
    int k;
    TweenTask? finished;

    /// <summary>Seconds of this step, and of its present target.</summary>
    float age, targetFor;
    CanvasRect? lastTarget;
    bool seen;

    /// <summary>Where a tap counts, and where the last one came down.</summary>
    Rect hole;
    Vector2 downAt;

    public bool running { get; private set; }

    /// <summary>How the last lesson ended: "done", "gone", or "missing" when its first target never showed.</summary>
    public string? result { get; private set; }

    public string? StepName => running && k < steps.Length ? steps[k].name : null;

    public TweenTask Lesson(LessonStep[] script)
    {
        // Resolves the task of a lesson still running before its fields are overwritten, so that
        // its awaiter isn't left hanging.
        Clear();
        (steps, k, age, seen, result, running) = (script, 0, 0, false, null, true);
        screen ??= Build();
        screen.Layer.Shown = true;
        Log.Info($"[tuts] {script.FirstOrDefault()?.name}…: start");
        return finished = new TweenTask();
    }

    LessonScreen Build()
    {
        var built = new LessonScreen();
        UiInput.Add(built.Layer, built.Catcher, Click, down: at => downAt = at, active: () => running, everywhere: true);
        return built;
    }

    public void Tick(float dt)
    {
        if (!running)
            return;
        // At most one step is passed per tick. After the last, k equals steps.Length and control
        // falls through to end as "done". Since done is asked before gone, it wins when both hold.
        if (k < steps.Length && steps[k].done())
        {
            Log.Info("[tuts] " + steps[k].name);
            (k, age, seen) = (k + 1, 0, false);
            Pointer.Hide();
            if (k < steps.Length)
                return;
        }
        if (k >= steps.Length || steps[k].gone?.Invoke() == true)
        {
            End(k >= steps.Length ? "done" : "gone");
            return;
        }

        age += Clock.UnscaledDelta;
        var step = steps[k];
        if (!step.any && Shown(step.el) is { } target)
        {
            PointAt(step, target, dt);
            return;
        }
        screen!.Dim(null);
        Pointer.Hide();
        if (step.any)
            ShowCard(step);
        else
            WaitForTarget();
    }

    void ShowCard(LessonStep step)
    {
        screen!.ShowCard(step.card!(), goOn: age >= step.wait);
        if (WhoPlays.AutoRun && age >= step.wait + 0.8f)
            step.onAny?.Invoke();
    }

    void WaitForTarget()
    {
        screen!.HideCard();
        // PointAt caps age at 2, so a target that was seen and vanishes leaves at least one second
        // before the limit of 3; one not yet seen has 4 seconds.
        if (age > (seen ? 3 : 4))
            End(k > 0 ? "gone" : "missing");
    }

    void PointAt(LessonStep step, CanvasRect target, float dt)
    {
        var rect = UiInput.StageRect(screen!.Layer, target);
        var box = (Shown(step.lit) is { } lit ? rect.With(UiInput.StageRect(screen.Layer, lit)) : rect).Grown(6);
        (seen, age, hole) = (true, MathF.Min(age, 2), rect.Grown(10));
        screen.Dim(step.dim ? box : null);
        Pointer.Raise(true);
        Pointer.WordsBelow = true;
        Pointer.PointAt(rect.Centre.X, rect.Centre.Y, null, step.press ? "press" : "tap");
        // With a box from 94 to 146 and a target ending at 140, the words start at 236 + 12 = 248,
        // or end at 94 - 12 = 82 if they must go above.
        if (step.say?.Invoke() is { Length: > 0 } words)
            screen.ShowCard(words, goOn: false, (MathF.Max(box.YMax, rect.YMax + 96) + 12, box.Y - 12));
        else
            screen.HideCard();

        (targetFor, lastTarget) = (target == lastTarget ? targetFor + dt : 0, target);
        if (!WhoPlays.AutoRun || targetFor < 1.2f)
            return;
        (targetFor, downAt) = (0, rect.Centre);
        Click();
    }

    /// <summary>
    /// Runs the step's function on each tick with a target step and again in Click, so one with
    /// side effects must bear repeats, as JobTuts' photo step does by counting its calls.
    /// </summary>
    static CanvasRect? Shown(Func<CanvasRect?>? piece) =>
        piece?.Invoke() is { Alive: true, Node.ActiveInScene: true, Area: { Width: > 1, Height: > 1 } } rect ? rect : null;

    void Click()
    {
        if (!running || steps.ElementAtOrDefault(k) is not { } step)
            return;
        if (step.any && age >= step.wait)
            step.onAny?.Invoke();
        else if (!step.any && Shown(step.el) != null && hole.Contains(downAt))
            (step.onTap ?? PassTap)();
    }

    void PassTap()
    {
        // Or the lesson's own catcher would answer.
        running = false;
        var below = UiInput.Hit(downAt);
        // Set again before the handlers run, so that a Clear they cause still ends the lesson.
        running = true;
        below?.down?.Invoke(downAt);
        below?.click?.Invoke();
    }

    public void Clear()
    {
        if (running)
            End("gone");
    }

    void End(string why)
    {
        (result, running) = (why, false);
        Log.Info("[tuts] end: " + why);
        screen!.Dim(null);
        screen.HideCard();
        screen.Layer.Shown = Pointer.WordsBelow = false;
        Pointer.Hide();
        Pointer.Raise(false);
        // Detached before Resolve, so that a lesson started from there keeps its own new task.
        var task = finished;
        finished = null;
        task?.Resolve();
    }
}
