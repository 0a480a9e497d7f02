/*
 * Fills in a level record from what is known of its turn, its level and earlier plays. Decor first
 * lets LevelTurnService complete the param, then takes one of two ways. A preview only reads the
 * stored counts and the mark of a first pass. Any other record moves the time ledger, updates
 * those stored values and is reported to the live ops service.
 */
namespace Tarvik.Analytics;

/// <summary>
/// Completes each level record: its turn, its times, its labels and how often the level was played. This is where a turn begins and ends.
/// </summary>
public sealed class LevelLogDecorService(
    LevelTurnService turns, EntityLabelService labels, IZPlayerGeneralRepository general, IDataPool pool, ITimeRepository time,
    TurnLedgerService ledger) : MySingleton<LevelLogDecorService>, ILogDecorator<ZLevelLog>
{
    const string HasPassed = "HasPassedLevel_";
    const string FailCount = "Fail_Count_Level_";
    const string PlayCount = "Play_Count_Level_";

    public void Decor(ZLevelLog record)
    {
        if (record.param is not { } param)
            return;
        // Must come first: the turn id, level and difficulty it fills in make up the ledger lookup
        // and the storage keys below.
        turns.Apply(param);
        if (record.preview)
        {
            LookAhead(record, param);
            return;
        }

        KeepTime(record, param);
        record.levelLabels ??= labels.BundleFor(LabelEntityKind.Level, $"{param.currentLevel}");
        // NotePass stands on the left so that it runs for each record, even when the automatic
        // check is off.
        if (NotePass(param) && param.autoCheckComeBackAfterFirstPass)
            param.comeBackAfterFirstPass = true;
        record.failCount = Count(FailCount + param.LevelId, param.Status.IsFail());
        record.playCount = Count(PlayCount + param.LevelId, param.Status.IsStart());
        // Asked for here, since that service needs the queue, and the queue needs this one.
        LiveOpsLogService.Instance.ReportLevel(param.playTurnId, param.Status, param);
    }

    void LookAhead(ZLevelLog record, ALevelParamV2 param)
    {
        record.levelLabels ??= labels.BundleFor(LabelEntityKind.Level, $"{param.currentLevel}");
        if (param.autoCheckComeBackAfterFirstPass && pool.HasKey(HasPassed + param.LevelId))
            param.comeBackAfterFirstPass = true;
        record.failCount = pool.GetOrDefault(FailCount + param.LevelId, 0);
        record.playCount = pool.GetOrDefault(PlayCount + param.LevelId, 0);
    }

    void KeepTime(ZLevelLog record, ALevelParamV2 param)
    {
        if (param.Status.IsStart())
        {
            ledger.Begin(param.playTurnId, 1);
            return;
        }
        // Read before End, which puts a ledger without a turn in place, for which WireFor gives
        // null. A heartbeat reads the figures and lets the turn go on.
        record.turnLedger ??= ledger.WireFor(param.playTurnId);
        if (param.Status != LevelStatus.HeartBeat)
            ledger.End();
    }

    /// <summary>True when the level had been passed before.</summary>
    bool NotePass(ALevelParamV2 param)
    {
        bool passedBefore = false;
        // The first pass stores its time and later ones keep it. On that first pass the old value
        // is null, so the level doesn't yet count as passed before.
        pool.Compute<long>(HasPassed + param.LevelId, since =>
        {
            passedBefore = since is not null;
            return since ?? (param.Status.IsPass() ? time.CurrentTimeSec() : null);
        });
        if (!passedBefore && param.Status.IsPass())
            general.MaxPassedLevel = param.currentLevel;
        return passedBefore;
    }

    /// <summary>
    /// Adds one only when asked, and otherwise gives the count as it stands. With 2 fails stored, a
    /// start reports 2 and the next fail reports 3.
    /// </summary>
    int Count(string key, bool more) => pool.Compute<int>(key, count => (count ?? 0) + (more ? 1 : 0)) ?? 0;
}
