/*
 * Reports a new player's first screen, tutorial and loading steps. FtueLogService looks up a mark
 * in FtueLedger, and only when it is missing queues the record and saves the mark, all under one
 * lock. The ledger keeps its marks in the data pool, along with the tutorial started last. Steps,
 * completion and skip are given no tutorial id and count for that one, so TutorialStart has to
 * come before them. Load steps go to LoadStepLogService instead.
 */
namespace Tarvik.Analytics;

/// <summary>A new player's first steps, each told once in an installation.</summary>
public sealed class ZFtueApi(FtueLogService log, LoadStepLogService loadSteps)
{
    public void OnFirstScreen() => log.FirstScreen();

    public void OnTutorialStart(string? tutorialId) => log.TutorialStart(tutorialId);

    /// <param name="stepIndex">From 1.</param>
    /// <param name="stepName">For people to read.</param>
    public void OnTutorialStep(int stepIndex, string? stepName = null) => log.TutorialStep(stepIndex, stepName);

    public void OnTutorialComplete() => log.TutorialComplete();

    public void OnTutorialSkip() => log.TutorialSkip();

    public void OnLoadStep(LoadKind kind, LoadStep step, long? assetBytes = null, string? errorCode = null) =>
        loadSteps.Report(kind, step, assetBytes, errorCode);
}

public sealed class FtueLogService(LogScheduleService schedule, IDataPool pool) : MySingleton<FtueLogService>
{
    readonly FtueLedger _ledger = new(pool);
    /// <summary>
    /// Makes looking up a mark and saving it one step; otherwise two threads could both find it
    /// missing and tell the same thing twice.
    /// </summary>
    readonly Lock _lock = new();

    public void FirstScreen()
    {
        lock (_lock)
        {
            if (!_ledger.Has("first_screen"))
                Tell(new ZFtueFirstScreenLog(), "first_screen");
        }
    }

    public void TutorialStart(string? tutorialId)
    {
        // Null, empty and blank ids all become null and share the mark "start_", so just one
        // nameless start is told.
        string? id = string.IsNullOrWhiteSpace(tutorialId) ? null : tutorialId;
        lock (_lock)
        {
            if (_ledger.Has("start_" + id))
                return;
            Tell(new ZFtueTutorialStartLog { tutorialId = id }, "start_" + id);
            // A nameless start leaves the earlier tutorial current, and later steps still count
            // for that one.
            if (id is not null)
                _ledger.Tutorial = id;
        }
    }

    public void TutorialStep(int stepIndex, string? stepName)
    {
        if (stepIndex <= 0)
            return;
        lock (_lock)
        {
            string? id = _ledger.Tutorial;
            // Step 3 of "intro" has the mark "step_intro_3", so step 3 of another tutorial is told
            // as well.
            string mark = $"step_{id}_{stepIndex}";
            if (_ledger.Has(mark))
                return;
            string? name = string.IsNullOrWhiteSpace(stepName) ? null : stepName;
            Tell(new ZFtueTutorialStepLog { tutorialId = id, stepIndex = stepIndex, stepName = name }, mark);
            _ledger.RaiseMaxStep(stepIndex);
        }
    }

    public void TutorialComplete()
    {
        lock (_lock)
        {
            // Complete and skip share one mark for each tutorial, so whichever comes first shuts
            // out the other.
            if (_ledger.EndTutorial("complete"))
                schedule.Enqueue(new ZFtueTutorialCompleteLog { tutorialId = _ledger.Tutorial });
        }
    }

    public void TutorialSkip()
    {
        lock (_lock)
        {
            // MaxStep is null when the tutorial was skipped before any step was told.
            if (_ledger.EndTutorial("skip"))
                schedule.Enqueue(new ZFtueTutorialSkipLog { tutorialId = _ledger.Tutorial, lastStepIndex = _ledger.MaxStep });
        }
    }

    void Tell(ATarvikLog log, string mark)
    {
        schedule.Enqueue(log);
        _ledger.Mark(mark);
    }
}

/// <summary>Which first steps of this installation were told.</summary>
sealed class FtueLedger(IDataPool pool)
{
    const string PREFIX = "Analytic_Ftue_";

    /// <summary>The one that was started last; null when none had a name.</summary>
    public string? Tutorial
    {
        get => pool.GetOrDefault<string?>(PREFIX + "tutorial_id", null);
        set => pool.Save(PREFIX + "tutorial_id", value);
    }

    /// <summary>
    /// Null rather than 0 when no step is known, which RaiseMaxStep relies on.
    /// </summary>
    public int? MaxStep => Has(MaxStepMark) ? pool.GetOrDefault(PREFIX + MaxStepMark, 0) : null;

    /// <summary>
    /// Built from the current tutorial at each use, so every tutorial has a maximum of its own.
    /// </summary>
    string MaxStepMark => "max_step_" + Tutorial;

    public bool Has(string mark) => pool.HasKey(PREFIX + mark);

    public void Mark(string mark) => pool.Save(PREFIX + mark, true);

    public void RaiseMaxStep(int step)
    {
        // Not the same as step > MaxStep, which is false for null and would never save a first
        // step. With 3 saved, step 5 raises it and step 2 doesn't.
        if (!(step <= MaxStep))
            pool.Save(PREFIX + MaxStepMark, step);
    }

    /// <summary>False when it has ended before, either way.</summary>
    public bool EndTutorial(string outcome)
    {
        string mark = "outcome_" + Tutorial;
        if (Has(mark))
            return false;
        // The outcome is kept as the value, but the key alone decides whether the tutorial has
        // ended.
        pool.Save(PREFIX + mark, outcome);
        return true;
    }
}
