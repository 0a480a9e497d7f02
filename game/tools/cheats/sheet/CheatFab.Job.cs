/*
 * Builds the rows that start jobs, change the cash, run the automatic player and try out shop
 * marks. A button checks its typed number or the game's state first, then acts through Flow,
 * Economy or Cheats, or says in a toast why it can't. Jobs are typed and shown from 1 while
 * GameLevels and GameFlow count from 0; PlayAt converts between them and serves both the job and
 * the mark buttons. Cash changes run inside Act, which reports how they ended, and DrawCash then
 * brings the screen up to date.
 */
namespace Velmora.Tools;

// The sections that act on the running game: job, cash, automatic player, and what opens in the shop.
public sealed partial class CheatFab
{
    static readonly int[] CashSteps = [10, 100, 1000, 10000];

    /// <summary>
    /// Empty until the section methods have run; the handlers that use them belong to chips made
    /// there.
    /// </summary>
    TextField jobField = null!, cashField = null!, markField = null!;
    Block pinChip = null!;

    Block JobSection()
    {
        jobField = new TextField(panel!, 4, grow: 1.4f);
        return Section(Lang.Tr("Màn", "Job"), CheatUiKit.Row(8,
            Chip("−", () => StepJob(-1)), jobField.block, Chip("+", () => StepJob(1)),
            Grow(Chip(Lang.Tr("▶ Chơi", "▶ Play"), PlayJob, CheatUiKit.Primary), 1.3f),
            Grow(Chip(Lang.Tr("Chọn màn", "Pick"), PickJob), 1.3f)));
    }

    /// <summary>
    /// An empty field counts as 0, so either button leads to job 1. The result stays within 1 and
    /// JobCount.
    /// </summary>
    void StepJob(int delta) => jobField.Value = $"{Math.Clamp((jobField.Number ?? 0) + delta, 1, GameFlow.JobCount)}";

    void PlayJob()
    {
        // An empty field gives no number and falls through to the toast, as does one out of range.
        if (jobField.Number is { } job && job >= 1 && job <= GameFlow.JobCount)
            PlayAt(job);
        else
            ShowToast(string.Format(Lang.Tr("Màn từ 1 đến {0}", "Jobs 1 to {0}"), GameFlow.JobCount));
    }

    /// <param name="job">From 1.</param>
    void PlayAt(int job)
    {
        if (Flow is not { } flow)
            return;
        // Asked before Hide, so a refusal leaves the sheet open with the number still in it.
        if (!GameLevels.Playable(job - 1))
        {
            ShowToast(Lang.Tr("Màn này chưa có trong bản build", "That job is not in this build"));
            return;
        }
        Hide();
        // Read before PackPlay.Stop, which may change the answer.
        bool tested = TestPack.Active;
        PackPlay.Stop(flow);
        // The job already in hand is not restarted: with JobIndex 4, asking for job 5 only closes
        // the sheet. After a test pack the level is started even when the number is the same.
        if (tested || job != flow.JobIndex + 1)
            flow.StartLevel(job - 1);
    }

    void PickJob()
    {
        Hide();
        Cheats.Instance?.ShowPicker();
    }

    Block CashSection()
    {
        cashField = new TextField(panel!, 9, grow: 1.4f);
        var first = CheatUiKit.Row(8, Icon("$", CheatUiKit.Gold));
        foreach (int amount in CashSteps)
            first.Add(Chip($"+{amount:N0}", () => Act(() => AddCash(amount), $"+${amount:N0}")));
        // Cash changes during play, so the field is filled again at each showing; a number typed
        // but not set is lost.
        onShow.Add(() => cashField.Value = $"{Economy.Cash}");
        return Section(Lang.Tr("Tiền", "Cash"), first, Spaced(CheatUiKit.Row(8, cashField.block,
            Chip(Lang.Tr("Đặt số tiền", "Set cash"), SetCash, CheatUiKit.Primary))));
    }

    void AddCash(int amount)
    {
        Economy.Add(amount, Economy.Cheat, null);
        DrawCash();
    }

    void SetCash()
    {
        // Zero is accepted; an empty field or a negative number is not.
        if (cashField.Number is not { } amount || amount < 0)
        {
            ShowToast(Lang.Tr("Nhập số tiền, ví dụ 500000", "Type an amount, e.g. 500000"));
            return;
        }
        Act(() =>
        {
            Economy.Set(amount);
            DrawCash();
        }, $"${amount:N0}");
    }

    /// <summary>
    /// Without a running game the HUD call is skipped, but the field and the subtitle are still
    /// redrawn.
    /// </summary>
    void DrawCash()
    {
        Flow?.game.Hud?.SetCash(Economy.Cash);
        cashField.Value = $"{Economy.Cash}";
        DrawSubtitle();
    }

    /// <summary>
    /// The tick appears only when the action has run to its end. An exception is logged and shown
    /// as a toast instead of leaving the tap handler.
    /// </summary>
    void Act(Action action, string message)
    {
        try
        {
            action();
            ShowToast("✓  " + message);
        }
        catch (Exception fault)
        {
            Log.Error("[cheat] it failed", fault);
            ShowToast("Lỗi: " + fault.Message);
        }
    }

    Block ToolsSection()
    {
        pinChip = Chip(PinText, () => SetPinned(!pinned));
        onShow.Add(() => pinChip.Text = PinText);
        return Section(Lang.Tr("Công cụ", "Tools"), CheatUiKit.Row(8,
            Chip(
                Lang.Tr("AUTO: chơi tiếp job này", "AUTO: play this job on"), RunAuto, CheatUiKit.Tinted(CheatUiKit.Gold), CheatUiKit.Gold),
            pinChip), SpeedRow());
    }

    void RunAuto()
    {
        if (Auto is not { } auto)
            return;
        // CanBegin matters only for a start; while the player is running, the same button goes on
        // to Toggle and stops it.
        if (!auto.Running && !auto.CanBegin)
        {
            ShowToast(Lang.Tr("Chưa có job nào trên bàn", "No job on the bench yet"));
            return;
        }
        Hide();
        auto.Toggle();
    }

    Block SpeedRow()
    {
        // Given an empty array first because the tap handler below reaches this variable through
        // MarkSpeed before the real chips are assigned.
        Block[] chips = [];
        chips = Chips(Cheats.Speeds, speed => $"x{speed}", speed =>
        {
            Cheats.Instance?.PickSpeed(speed);
            MarkSpeed();
        });
        onShow.Add(MarkSpeed);
        return Spaced(CheatUiKit.Row(8, chips));

        void MarkSpeed() => Mark(chips, Cheats.Speeds, speed => speed == Cheats.AutoSpeed);
    }

    Block MarksSection()
    {
        markField = new TextField(panel!, 4, grow: 1.4f);
        onShow.Add(() => markField.Value = $"{NextMark()}");
        return Section(Lang.Tr("Hàng mới về", "New in the shop"),
            CheatUiKit.Row(8, Chip("−", () => StepMark(-1)), markField.block, Chip("+", () => StepMark(1))),
            Spaced(CheatUiKit.Row(8, Chip(Lang.Tr("Xem ngay", "See now"), SeeMark, CheatUiKit.Primary),
                Chip(Lang.Tr("Chơi màn này", "Play its level"), PlayMark))),
            Note(Lang.Tr(
                "Xem ngay: hiện bảng rồi vào cửa hàng xem nhãn NEW, không đổi tiến độ. Chơi màn này: tới đúng màn đó, thắng là ra bảng.",
                "See now: the note, then the NEW tags in the shop; the progress stays. Play its level: that level, win it for the note.")));
    }

    /// <summary>The next job number, from 1, at which the shop gets something new; else the last such; 0 for none.</summary>
    static int NextMark()
    {
        var marks = Cosmetics.Marks();
        int job = Math.Max(0, Save.Data.job);
        // Counts on the marks being in rising order. With marks 3, 7 and 12, job 7 gives 12, and
        // so does job 12, through the fallback. Find returns 0 when nothing matches, which the
        // pattern turns down.
        return marks.Find(mark => mark > job) is > 0 and var next ? next : marks.LastOrDefault();
    }

    void StepMark(int delta)
    {
        var marks = Cosmetics.Marks();
        // Must come before the search: MinBy throws on an empty list of numbers.
        if (marks.Count == 0)
            return;
        // Steps from the mark nearest to the typed number. With marks 3, 7 and 12, typing 8 and
        // pressing + goes from 7 to 12; a tie takes the earlier mark, and the ends hold.
        int typed = markField.Number ?? 0, nearest = marks.IndexOf(marks.MinBy(mark => Math.Abs(mark - typed)));
        markField.Value = $"{marks[Math.Clamp(nearest + delta, 0, marks.Count - 1)]}";
    }

    /// <summary>0, after saying which marks there are, when it is none.</summary>
    int TypedMark()
    {
        var marks = Cosmetics.Marks();
        if (markField.Number is { } typed && marks.Contains(typed))
            return typed;
        ShowToast(marks is [var first, var second, ..]
            ? string.Format(Lang.Tr("Mốc là {0}, {1} … {2}", "The marks are {0}, {1} … {2}"), first, second, marks[^1])
            : Lang.Tr("Chưa có mốc nào", "No marks"));
        // The toast has already explained the refusal, so callers just stop on 0.
        return 0;
    }

    void SeeMark()
    {
        int mark = TypedMark();
        if (mark == 0 || Flow is not { } flow)
            return;
        // A returned text is the reason the preview could not be shown; null means it is up, and
        // the sheet gets out of its way.
        if (flow.JobEnd.PreviewNewIn(mark) is { } why)
            ShowToast(why);
        else
            Hide();
    }

    void PlayMark()
    {
        // A mark is itself a job number from 1, so PlayAt takes it as it is.
        if (TypedMark() is > 0 and var mark)
            PlayAt(mark);
    }
}
