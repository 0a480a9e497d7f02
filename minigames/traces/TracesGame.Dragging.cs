/*
 * Turns touches into changes of paths, where a trace's last cell is its growing head. Down chooses
 * the wire and sets cur, without which Move does nothing; Move then calls StepToward until the
 * head reaches the finger's cell or can't go on, and Up lets go and tests for the win. A step is
 * first judged by Why and then made by Enter, which may shorten another wire's trace.
 */
namespace Velmora.MiniGames.Traces;

// Growing, backing up and cutting traces, cell by cell.
public sealed partial class TracesGame
{
    /// <summary>
    /// Limits the work of one Move; the next one carries on from the head.
    /// </summary>
    const int StepsAMove = 12;

    /// <summary>The wire being drawn; -1 for none.</summary>
    int cur = -1;

    Pt finger;

    /// <summary>A check is playing it, and nobody is to hear that.</summary>
    bool quiet;

    /// <summary>The cell that was last refused, which isn't refused again until the trace has moved; -1 for none.</summary>
    int bumped = -1;

    static string F_CHIP => L.Tr("Không qua chip được", "Can't pass a chip");

    static string F_SCREW => L.Tr("Không qua lỗ ốc được", "Can't pass a screw");

    static string F_PIN => L.Tr("Chân này khác màu", "Wrong colour pin");

    static string F_PAD => L.Tr("Điểm đo màu khác", "Another wire's pad");

    static string F_SELF => L.Tr("Dây không tự chéo", "A wire can't cross itself");

    static string F_STRAIGHT => L.Tr("Qua cầu: đi thẳng", "Go straight over it");

    static string F_MISSED => L.Tr("Chưa qua vòng cùng màu", "Missed its ring");

    static string F_START => L.Tr("Kéo từ 1 chân có màu", "Drag from a pin");

    public override void Down(Pt p)
    {
        if (Won)
            return;
        CardShown(card.TakesTouch());
        handOn = false;
        pause.Press(Joined);
        int cell = CellAt(p);
        if (cell < 0)
            return;

        (finger, bumped, cur) = (p, -1, PinOf(cell));
        // Either pin of a wire starts it afresh, dropping what was drawn before.
        if (cur >= 0)
        {
            paths[cur] = [cell];
            Sound("tap", 8);
            return;
        }
        // Away from a pin, touching a trace takes it up at that cell and drops the rest.
        cur = UserOf(cell, Lane.Any);
        if (cur >= 0)
            BackUpTo(cell);
        else if (!obstAt.ContainsKey(cell))
            Flash(F_START, true);
    }

    public override void Move(Pt p)
    {
        if (cur < 0 || Won)
            return;
        finger = p;
        int cell = CellAt(p), steps = 0;
        while (cell >= 0 && steps < StepsAMove && StepToward(cell))
            steps++;
    }

    public override void Up(Pt p)
    {
        cur = -1;
        pause.Release();
        // Without the length test a game with no wires would count as won, as 0 equals 0.
        Won |= sol.Length > 0 && Joined == sol.Length;
    }

    void Sound(string name, int vibration = 0)
    {
        if (quiet)
            return;
        MiniAudio.Play(name);
        if (vibration > 0)
            MiniHaptics.Vibrate(vibration);
    }

    /// <summary>Along the longer way first; true when the trace grew.</summary>
    bool StepToward(int c)
    {
        var trace = paths[cur];
        int head = trace[^1];
        if (c == head)
            return false;
        // This comes before the Done test, so that a joined trace can still be pulled back.
        if (BackUpTo(c))
        {
            bumped = -1;
            return false;
        }
        if (Done(cur))
            return false;

        int dx = XY(c).x - XY(head).x, dy = XY(c).y - XY(head).y;
        // With n = 5, head 6 and finger cell 13, dx is 2 and dy is 1, so the steps are 1 and then
        // 5: cell 7 is tried before 11. A tie goes sideways first.
        int[] steps = Math.Abs(dx) < Math.Abs(dy) ? [n * Math.Sign(dy), Math.Sign(dx)] : [Math.Sign(dx), n * Math.Sign(dy)];
        if (head == J && trace.Count >= 2)
        {
            // On the jumper only the last direction may go on. ahead counts the cells to the
            // finger that way: 0 means it is purely to the side and earns a warning, below 0 it is
            // behind and nothing happens.
            int onwards = head - trace[^2], ahead = Math.Sign(onwards) * (Math.Abs(onwards) == 1 ? dx : dy);
            if (ahead == 0)
                Warn(J, F_STRAIGHT);
            if (ahead < 1)
                return false;
            steps = [onwards];
        }
        foreach (int step in steps)
        {
            // Steps lead towards a cell of the grid, so they can't leave it. A zero step would
            // stay on the head.
            if (step != 0 && Why(head + step) == null)
                return Enter(head + step, horiz: Math.Abs(step) == 1);
        }
        // The longer way is never zero here, because c differs from head, so it has a refusal to
        // show.
        Warn(head + steps[0], Why(head + steps[0])!);
        return false;
    }

    bool Enter(int c, bool horiz)
    {
        // Running into its own trace shortens the wire to that cell instead of crossing it.
        if (BackUpTo(c))
            return false;
        // The lane matters on the jumper: a wire crossing the other way is left whole.
        if (UserOf(c, horiz ? Lane.H : Lane.V) is >= 0 and var other)
            Cut(other, c);
        paths[cur].Add(c);
        bumped = -1;
        Sound("tick");
        if (Done(cur))
            Sound("snap", 15);
        if (Done(cur) && !PadsOk(cur))
            Flash(F_MISSED, false);
        return true;
    }

    /// <summary>Drops what comes after this cell; false when the cell isn't on the trace being drawn.</summary>
    bool BackUpTo(int cell)
    {
        // IndexOf gives -1 for a missing cell, which makes kept 0; a cell at index 2 keeps 3
        // cells.
        int kept = paths[cur].IndexOf(cell) + 1;
        if (kept > 0)
            paths[cur].RemoveRange(kept, paths[cur].Count - kept);
        return kept > 0;
    }

    /// <summary>
    /// Removes c itself and all after it. Why has refused other wires' pins by then, so the pin
    /// that o starts from remains.
    /// </summary>
    void Cut(int o, int c)
    {
        paths[o] = paths[o][..paths[o].IndexOf(c)];
        Sound("tap", 8);
    }

    /// <summary>Why the wire being drawn may not enter the cell; null when it may.</summary>
    string? Why(int c)
    {
        if (obstAt.TryGetValue(c, out int piece))
            return pieces[piece].Kind == "chip" ? F_CHIP : F_SCREW;
        if (PinOf(c) is >= 0 and var owner && owner != cur)
            return F_PIN;
        // A cell without a pad falls back to cur and so passes.
        if (padAt.GetValueOrDefault(c, cur) != cur)
            return F_PAD;
        return c == J && paths[cur].Contains(J) ? F_SELF : null;
    }

    void Warn(int c, string text)
    {
        // Move runs again and again while the finger pushes at the same cell, and would repeat the
        // message each time.
        if (c == bumped)
            return;
        bumped = c;
        Flash(text, true);
        MiniHaptics.Vibrate(10);
    }
}
