namespace Velmora.MiniGames.Manifold;

/// <summary>
/// The number locks: a keypad, a rotary phone, a door code lock, a suitcase or a safe, set in a steel door whose shutter opens when
/// the last pin drops. This file starts a board and holds the rules of all but the safe's dial.
/// </summary>
public sealed partial class ManifoldGame : MiniGame
{
    const float PRESS = 0.14f;

    /// <summary>Seconds after the win at which the latch snaps and the shutter starts, and how long that takes.</summary>
    const float LatchAt = 0.3f, OpenAt = 0.5f, OPEN = 0.8f;

    const int LockSteps = 3;

    /// <summary>While set, no lock sounds or vibrates.</summary>
    public static bool quiet;

    internal Def B = new();

    /// <summary>The steps to the win, a pin each, and how many are done in order mode and on the door lock.</summary>
    internal int count, next, step;

    internal readonly List<int> typed = [];
    internal int[] wheel = [];
    internal bool coverOpen;

    /// <summary>What is left of the lock-out, and of the time until a failed entry is cleared (below 0: none is).</summary>
    internal float lockT, clearAt = -1;

    readonly KeptText<(Dev Dev, Mode Mode, int Done, int Count)> status = new(now => now.Mode switch
    {
        Mode.Order when now.Dev == Dev.Pad => L.T("Mini.Manifold/P0_P1_Pins", "{[p0]}/{[p1]} pins", now.Done, now.Count),
        Mode.Order => L.Tr("mở {[p0]}/{[p1]} chốt", "{[p0]}/{[p1]} bolts open", now.Done, now.Count),
        Mode.Code => L.Tr("{[p0]}/{[p1]} số", "{[p0]}/{[p1]} digits", now.Done, now.Count),
        Mode.Lock => L.Tr("bước {[p0]}/3", "step {[p0]}/3", Math.Min(now.Done + 1, LockSteps)),
        _ => L.Tr("{[p0]}/3 số", "{[p0]}/3 numbers", now.Done),
    });

    /// <summary>The door lock's last whole entry, which the display keeps for a moment.</summary>
    readonly List<int> shown = [];

    readonly float[] freeT = new float[10], setT = new float[6];

    bool teach, latchSnd, openSnd;
    int wrongs, stepWrongs, wrongAt = -1, backKey = -1;
    float[] pressT = [], pin = [], pinV = [], popT = [], clickT = [];
    float wrongT, backT, redT, okT, btnT, winT, beep2T = -1;

    public override string Key => "manifold";

    public override string Title => L.T("Mini.Manifold/Unlock_The_Keypad", "Unlock the keypad");

    public override string? BoardStatus =>
        !Loaded ? null
        : mode == Mode.Vali ? (Won ? L.Tr("MỞ!", "OPEN!") : null)
        : status.For((dev, mode, mode == Mode.Code ? typed.Count : StepsDone, count));

    public override float WinExtra => 0.5f;

    public int BoardNo => B.no;

    public bool OldPad => Loaded && dev == Dev.Pad && mode == Mode.Order;

    bool Loaded => B.no > 0;

    Dev dev => B.dev;

    Mode mode => B.mode;

    int[] keys => B.keys;

    int[] order => B.order;

    /// <summary>A code and a suitcase are all or nothing.</summary>
    int StepsDone => mode switch { Mode.Order => next, Mode.Lock => step, Mode.Safe => turns.Count, _ => 0 };

    /// <summary>The code that is being typed or dialled.</summary>
    int[] Wanted => mode == Mode.Lock && step == 0 ? B.admin : B.code;

    bool AllRight => dev == Dev.Vali && FirstWrongWheel() < 0;

    bool TypedRight => Wanted.AsSpan().StartsWith(typed.AsSpan());

    bool Clearing => clearAt >= 0;

    /// <summary>A failure's lock-out or its clearing isn't over yet.</summary>
    bool Stalled => lockT > 0 || Clearing;

    public override float Progress() => Won ? 1 : (float)StepsDone / Math.Max(count, 1);

    public override void Start(int job, int variant) => Start(BOARDS.Numbered(PickBoard(job, variant)), job);

    internal void Start(Def board, int job)
    {
        (B, teach) = (board, job == Tiers.TEACH);
        card.Close();
        Reset();
        string? firstTag = null;
        if (B is { isNew: true, newLine: { } newLine } && SeenNew.Add(B.no))
        {
            ShowIntro(DevBox, RuleCard.New, newLine);
            firstTag = NewKey(B);
        }
        else if (teach && B.goalLine is { } goalLine)
        {
            ShowIntro(DevBox, RuleCard.Goal, goalLine);
        }
        LessonStart(firstTag);
    }

    static string Tr((string Vi, string En) pair) => L.Tr(pair.Vi, pair.En);

    static int Wrap(int value, int round) => (value % round + round) % round;

    static string Spaced(IEnumerable<int> numbers) => string.Join(' ', numbers);

    static void Snd(string name, float volume = 1, float pitch = 1)
    {
        if (!quiet)
            MiniAudio.Play(name, volume, pitch);
    }

    static void Buzz(int ms)
    {
        if (!quiet)
            MiniHaptics.Vibrate(ms);
    }

    void Say(string text) => Flash(text, true);

    void Reset()
    {
        count = mode switch { Mode.Order => order.Length, Mode.Lock => LockSteps, _ => B.code.Length };
        Lay();
        slot = B.slot is [] ? [.. Enumerable.Range(0, keys.Length)] : [.. B.slot];
        at = Array.ConvertAll(slot, SlotPos);
        (pin, pinV, popT, pressT) = (new float[count], new float[count], new float[count], new float[keys.Length]);
        wheel = [.. B.start];
        (clickT, past) = (new float[wheel.Length], new float[wheel.Length]);
        Array.Clear(freeT);
        Array.Clear(setT);
        typed.Clear();
        shown.Clear();
        (next, step, wrongs, stepWrongs, wrongAt, backKey) = (0, 0, 0, 0, -1, -1);
        (wrongT, backT, redT, okT, btnT, lockT, clearAt, beep2T) = (0, 0, 0, 0, 0, 0, -1, -1);
        (coverOpen, coverU, wdrag, clicks) = (false, 0, -1, default);
        (Won, winT, latchSnd, openSnd, demoSteps) = (false, 0, false, false, null);
        ResetPhone();
        ResetSafe();
        DropLessons();
        KeepTexts();
    }

    bool Done(int key) => mode == Mode.Order && order.AsSpan(0, next).Contains(key);

    void PressOrder(int key)
    {
        if (Won || Done(key))
            return;
        pressT[key] = PRESS;
        if (key != order[next])
        {
            Slip(key);
            return;
        }
        Snd("tap");
        Snd("beep", 1, 0.8f + 1.2f * next / Math.Max(count - 1, 1));
        Buzz(8);
        if (++next == count)
            Win();
    }

    /// <summary>A wrong key costs the last pin.</summary>
    void Slip(int key)
    {
        (wrongAt, wrongT) = (key, 0.5f);
        Snd("error");
        Buzz(30);
        if (next == 0)
        {
            Say(L.T("Mini.Manifold/Wrong_Number_Find_The_Smallest_3", "Wrong number: find the smallest"));
            return;
        }
        next--;
        (backKey, backT, popT[next]) = (order[next], 0.6f, 0.6f);
        Say(L.T("Mini.Manifold/Wrong_Number_1_Pin_Popped", "Wrong number: 1 pin popped up"));
    }

    void FreeHole(int digit)
    {
        int place = Array.IndexOf(order, digit);
        if (place < 0)
        {
            Say(L.Tr("Số này không kẹt", "This one isn't stuck"));
        }
        else if (place > next)
        {
            Say(L.Tr("Nhả số nhỏ trước", "Free the smaller first"));
        }
        else if (place == next)
        {
            freeT[digit] = FreeFor;
            if (++next == count)
                Win();
        }
    }

    void Enter(int digit)
    {
        if (Won || Locked() || Clearing)
            return;
        typed.Add(digit);
        if (typed.Count == count)
            Check(TypedRight);
    }

    void Check(bool right)
    {
        if (right)
        {
            Win();
            return;
        }
        (redT, clearAt) = (0.9f, 0.5f);
        int seconds = LockOut();
        Snd("error");
        Buzz(40);
        Say(dev == Dev.Phone
            ? L.Tr("Nhầm số · chờ {[p0]} giây", "Wrong number · wait {[p0]} s", seconds)
            : L.Tr("Sai mã · chờ {[p0]} giây", "Wrong code · wait {[p0]} s", seconds));
    }

    /// <summary>Each failure locks the player out a little longer. Gives the seconds to announce.</summary>
    int LockOut()
    {
        lockT = 2 + 0.5f * Math.Min(wrongs++, 3);
        return (int)MathF.Round(lockT);
    }

    /// <summary>Also tells the player so.</summary>
    bool Locked()
    {
        if (lockT > 0)
            Say(L.Tr("Đang khóa · chờ", "Locked · wait"));
        return lockT > 0;
    }

    void LockKey(int digit)
    {
        if (Won)
            return;
        if (typed.Count == 0)
            (redT, okT) = (0, 0);
        typed.Add(digit);
        Snd("tap");
        if (typed.Count < Wanted.Length)
            return;

        bool right = TypedRight;
        shown.Clear();
        shown.AddRange(typed);
        typed.Clear();
        if (!right)
        {
            RefuseStep();
            return;
        }
        (setT[step], okT, beep2T) = (0.6f, 0.7f, 0.09f);
        Snd("beep", 1, 1.5f);
        Buzz(10);
        if (++step == LockSteps)
            Win();
    }

    void RefuseStep()
    {
        stepWrongs += step == 0 ? 1 : 0;
        (redT, popT[step]) = (0.9f, 0.9f);
        Snd("error");
        Buzz(40);
        Say(step switch
        {
            0 when stepWrongs < 2 || coverOpen => L.Tr("Sai mã chủ", "Wrong admin code"),
            0 => L.Tr("Mã chủ: xem nắp pin", "Admin code: see the battery lid"),
            1 => L.Tr("Mã mới theo phiếu", "New code as on the ticket"),
            _ => L.Tr("Chưa khớp · nhập lại", "No match · type again"),
        });
    }

    void PressOpen()
    {
        btnT = 0.25f;
        Snd("tap");
        if (Locked())
            return;
        Check(AllRight);
        // The wheels keep their digits.
        clearAt = -1;
    }

    void Win()
    {
        (Won, winT) = (true, 0);
        Snd("switch");
        Buzz(20);
    }

    void WinSounds()
    {
        if (!latchSnd && winT > LatchAt)
            Snd("snap");
        if (!openSnd && winT > OpenAt)
            Snd("lift");
        (latchSnd, openSnd) = (winT > LatchAt, winT > OpenAt);
    }
}
