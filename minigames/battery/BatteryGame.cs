/*
 * Keeps the batteries twice: cont says which one lies in which slot, for drawing and touch, and
 * state lists their codes for the rules and the solver. A touch goes through Down, Move and Up to
 * Tap or Play; Play checks the rules, records the step and calls Shift. Shift changes cont,
 * rebuilds state from it and ends in After, which updates lamps, win and stuck. Undo and the demo
 * call Shift directly, without the rule check. Load must come first, since it builds the slots and
 * fills both forms.
 */
namespace Velmora.MiniGames.Battery;

/// <summary>
/// The battery puzzle: fill each holder with one type of battery, every minus end on its spring. Batteries are dragged between holders
/// and a spare tray, and turned only in the tray. This file takes the touches, makes the moves and says what they led to.
/// </summary>
public sealed partial class BatteryGame : TieredGame
{
    sealed class Bat(int code)
    {
        public int Code = code;

        /// <summary>Where its flight to its slot began.</summary>
        public Pt From;

        /// <summary>How far it has flown and turned; 1 at rest.</summary>
        public float FlyT = 1, TurnT = 1;

        public int Type => Batt.TypeOf(Code);
    }

    /// <param name="Lift">How far above the pointer the battery floats.</param>
    sealed record Press(Slot Slot, Pt Start, float Lift)
    {
        /// <summary>
        /// The farthest distance from the start so far. It never falls, so a battery carried out
        /// and brought back is still a drag, not a tap.
        /// </summary>
        float strayed;

        public Pt At { get; private set; } = Start;

        public bool Drag => strayed > TapReach;

        /// <summary>
        /// Judged by the slop that Input gives, so it need not be the exact opposite of Drag.
        /// </summary>
        public bool Tapped => strayed <= Input.ClickSlop(TapReach);

        public Pt Floating => At.Moved(0, -Lift);

        public void Follow(Pt p) => (At, strayed) = (p, MathF.Max(strayed, p.DistanceTo(Start)));
    }

    /// <summary>A battery from one slot to another; a turn when they are the same.</summary>
    public readonly record struct Step(Slot From, Slot To)
    {
        public bool Turn => From == To;
    }

    /// <summary>
    /// Seconds for a flight and for a turn; Tick divides by them.
    /// </summary>
    const float FLY = 0.32f, TURN = 0.32f;
    const float TouchLift = 30;
    const float TapReach = 8;

    /// <summary>
    /// A slot without an entry is free. Change it through Shift, or state falls out of step.
    /// </summary>
    readonly Dictionary<Slot, Bat> cont = [];
    /// <summary>
    /// Holds moves within one list too, which Moves leaves out, so that Undo can take back whatever
    /// the player did.
    /// </summary>
    readonly Stack<Step> hist = [];
    readonly KeptText<(int Lit, int Lamps)> status = new(now => L.Tr("đèn {[p0]}/{[p1]}", "lamps {[p0]}/{[p1]}", now.Lit, now.Lamps));
    Deck deck = DECK[0];

    /// <summary>The batteries as the rules see them.</summary>
    List<int>[] state = [];

    Press? press;
    QuickClicks clicks;
    bool undoDown;

    /// <summary>For each holder: its lamp is lit; the player has been told that a battery in it is backwards.</summary>
    bool[] litSet = [], warned = [];

    float time;
    /// <summary>
    /// Set in the demo as well, where Won must wait: Demo copies this into Won when it ends.
    /// </summary>
    bool allLit;

    public int BoardNo { get; set; }

    public Deck CurrentDeck => deck;

    /// <summary>
    /// Undo doesn't lower this; it counts in Undos instead.
    /// </summary>
    public int Moves { get; private set; }

    public int Undos { get; private set; }

    /// <summary>No win can be reached from here.</summary>
    public bool Dead { get; private set; }

    public int Steps => hist.Count;

    public bool CanUndo => hist.Count > 0;

    public int LitCount => litSet.AsSpan().Count(true);

    public override string Key => "battery";

    public override string Title => L.Tr("Lắp pin", "Fit the batteries");

    public override string BoardStatus => Dead ? L.Tr("kẹt!", "stuck!") : status.For((LitCount, HN));

    public override float HintDY => Board.CaseHintDY;

    public override float HintWidth => Board.CaseHintWidth;

    public override float Progress() => Won ? 1 : (float)LitCount / HN;

    public override void Start(int job, int variant)
    {
        BoardNo = BoardFor(job, variant);
        var board = BoardData(BoardNo);
        // Only a board numbered beyond BoardCount is remembered here, and its table of distances
        // is let go once another board starts. Boards up to BoardCount keep theirs.
        if (lastMore != board)
            lastMore?.dist = null;
        lastMore = BoardNo > BoardCount ? board : null;
        Load(board);
    }

    public void Load(Deck b)
    {
        (deck, state) = (b, b.StartState());
        StartAnalysis(b);
        // Must come before the batteries are placed, because it builds the slots that they are
        // matched to.
        Layout();
        cont.Clear();
        foreach ((int list, int[] codes) in b.start.Index())
        {
            // Slots and codes of a list are paired in order, and slots left over stay free. With 3
            // holders the tray is slot column 3, so CoreOf gives list 6, the last one.
            foreach ((var slot, int code) in slots.Where(slot => CoreOf(slot) == list).Zip(codes))
                cont[slot] = new Bat(code);
        }
        note.Clear();
        (press, undoDown, Won, allLit, Dead, Moves, Undos, time) = (null, false, false, false, false, 0, 0, 0);
        hist.Clear();
        sparks.Clear();
        (litSet, warned) = ([.. Enumerable.Range(0, HN).Select(h => Batt.Lit(b, state, h))], new bool[HN]);
        // Needs deck and BoardNo already set, as they decide whether the teaching hand is on.
        ResetGuides();
    }

    public override void Tick(float dt, float t)
    {
        time += dt;
        note.Tick(dt);
        clicks.Tick(dt);
        // Only fields of the Bat objects change, not the dictionary, so this is allowed while
        // looping over it.
        foreach (var battery in cont.Values)
            (battery.FlyT, battery.TurnT) = (MathF.Min(1, battery.FlyT + dt / FLY), MathF.Min(1, battery.TurnT + dt / TURN));
        TickSparks(dt);
        TutTick(dt);
    }

    public override void Down(Pt p)
    {
        // Touches come in stage units; the board's own lie DY higher.
        p = p.Moved(0, -DY);
        TutHide();
        // This only arms the button. Up undoes if the finger is still on it, so sliding off
        // cancels.
        undoDown = InUndo(p);
        if (undoDown || Won || Playing || press != null)
            return;
        if (BatteryAt(p) is { } slot)
            press = new(slot, p, Input.Lift(TouchLift));
        else if (Enumerable.Range(0, HN).Any(lamp => LampPos(lamp).DistanceTo(p) < 18))
            Say(L.Tr("Đèn sáng khi ngăn đầy pin giống nhau, đầu − tì vào lò xo",
                "A lamp lights: holder full of matching batteries, − ends on springs"));
    }

    public override void Move(Pt p)
    {
        if (press == null)
            return;
        // Read before Follow, so that the lift sound plays once, at the moment the touch becomes a
        // drag.
        bool lay = !press.Drag;
        press.Follow(p.Moved(0, -DY));
        if (lay && press.Drag)
            MiniAudio.Play("lift");
    }

    public override void Up(Pt p)
    {
        p = p.Moved(0, -DY);
        if (undoDown && InUndo(p))
            Undo();
        undoDown = false;
        if (press == null)
            return;

        // The release point may differ from the last Move, so it is taken in before anything is
        // decided.
        press.Follow(p);
        // A tap is ruled out first, then a free slot near the floating battery is tried. If the
        // nearest is its own slot, or none is in reach, it goes back: with an error when it hangs
        // over another battery, else with a soft tap.
        if (press.Tapped)
            Tap(press.Slot);
        else if (DropAt(press.Floating, press.Slot) is { } slot && slot != press.Slot)
            Play(new(press.Slot, slot));
        else if (IsTaken(press.Floating))
            Refuse(L.Tr("Chỗ này có pin rồi: kéo pin đó ra trước", "A battery lies there already: take it out first"));
        else
            MiniAudio.Play("tap");
        // Cleared last, because IsTaken and Shift still read it; Shift starts the flight from
        // where the hand held the battery.
        press = null;
    }

    public void Undo()
    {
        if (Won || Playing || !hist.TryPop(out var last))
            return;
        // The swapped step is its own inverse: a move goes back, and a turn, having equal ends,
        // flips the battery again.
        Shift(new(last.To, last.From));
        Undos++;
        MiniAudio.Play("tap");
    }

    static void Sfx(string name, float pitch, int vibration)
    {
        MiniAudio.Play(name, 1, pitch);
        MiniHaptics.Vibrate(vibration);
    }

    void Tap(Slot slot)
    {
        if (slot.c == HN)
        {
            // A quick repeat on the same spot is dropped, so that it doesn't turn the battery
            // straight back.
            if (!clicks.Again(slot.k))
                Play(new(slot, slot));
            return;
        }
        Say(L.Tr("Lò xo giữ pin, không quay được: kéo ra khay tạm rồi chạm để quay",
            "The spring holds it: drag it to the spare tray and tap to turn it"));
        MiniAudio.Play("tap");
    }

    void Refuse(string why)
    {
        Say(why, bad: true);
        Sfx("error", 1, 15);
    }

    /// <summary>Another battery than the dragged one lies there.</summary>
    bool IsTaken(Pt p) => BatteryAt(p) is { } slot && slot != press!.Slot;

    /// <summary>A player's move, by the rules. True when it counts: a change of place within one list doesn't.</summary>
    bool Play(Step step)
    {
        // A turn has equal ends, so it never crosses and skips the rules, as does a shuffle
        // between slots of one list.
        bool crosses = CoreOf(step.From) != CoreOf(step.To);
        if (crosses && Refusal(step) is not Why.None and var why)
        {
            Refuse(TextOf(why, step));
            return false;
        }
        hist.Push(step);
        Shift(step);
        Moves += crosses || step.Turn ? 1 : 0;
        return crosses || step.Turn;
    }

    /// <summary>
    /// The source list is passed along with the target. A battery must lie at step.From, or the
    /// lookup throws.
    /// </summary>
    Why Refusal(Step step) => CoreOf(step.From) == CoreOf(step.To)
        ? Why.None
        : Batt.Blocked(deck, state, cont[step.From].Code, CoreOf(step.To), CoreOf(step.From));

    /// <summary>"§" and a digit is drawn as a small battery of that type.</summary>
    string TextOf(Why why, Step step) => why switch
    {
        Why.Size when SizeOf(step.To.c) == 1 => L.Tr("Pin AA to quá, không vừa ngăn AAA", "An AA battery is too big for an AAA holder"),
        Why.Size => L.Tr("Pin AAA ngắn quá, không vừa ngăn AA", "An AAA battery is too short for an AA holder"),
        Why.Mixed => L.Tr(
            "Ngăn này đang có pin §{[p0]}, không lắp lẫn pin §{[p1]} vào", "This holder has §{[p0]} batteries, don't mix in §{[p1]}",
            slots.Where(slot => slot.c == step.To.c && cont.ContainsKey(slot)).Select(slot => cont[slot].Type)
                .First(type => type != cont[step.From].Type),
            cont[step.From].Type),
        Why.TrayFull => L.Tr("Khay tạm hết chỗ", "The spare tray is full"),
        _ => L.Tr("Ngăn đầy rồi", "This holder is full"),
    };

    /// <summary>Moves or turns a battery, whatever the rules say.</summary>
    void Shift(Step step)
    {
        // Counts the move as a complete touch: pressed here and released in TutHide, so that the
        // hand waits before it returns.
        pause.Press(Headway);
        TutHide();
        // Removed before it is put back, since a turn uses the same slot for both and the other
        // order would lose the battery.
        cont.Remove(step.From, out var battery);
        cont[step.To] = battery!;
        // The last bit of a code is its direction, so ^ 1 turns 6 into 7 and back while the type
        // stays 3. A flight begins at the hand after a drag, otherwise at the old slot.
        if (step.Turn)
            (battery!.TurnT, battery.Code) = (0, battery.Code ^ 1);
        else
            (battery!.FlyT, battery.From) = (0, IsDragged(step.From) ? press!.Floating : SlotPos(step.From));
        MiniAudio.Play(step.Turn ? "switch" : "place");
        // The codes are read again from cont in slot order. A lookup gives an empty sequence for a
        // list without batteries, so state keeps its length.
        var codes = slots.Where(cont.ContainsKey).ToLookup(CoreOf, slot => cont[slot].Code);
        state = [.. state.Select((_, list) => codes[list].ToList())];
        After();
    }

    bool IsDragged(Slot slot) => press is { Drag: true } && press.Slot == slot;

    /// <summary>Lamps, warnings, the win and being stuck, in rising order of what the player must hear of.</summary>
    void After()
    {
        bool newlyLit = false;
        for (int i = 0; i < HN; i++)
        {
            // Full but not lit means one type throughout with some battery backwards.
            bool lit = Batt.Lit(deck, state, i), full = Batt.FullOfOneType(deck, state, i);
            if (lit && !litSet[i])
                Sparkle(LampPos(i));
            (newlyLit, litSet[i]) = (newlyLit || (lit && !litSet[i]), lit);
            if (full && !lit && !warned[i] && !Playing)
                Say(L.Tr("Có pin bị ngược: đầu − tì vào lò xo, lò xo đổi bên mỗi hàng",
                    "A battery is backwards: − end on the spring, which swaps sides each row"));
            // Once told, the player isn't told again until this holder stops being full. The demo
            // neither warns nor uses up the warning.
            warned[i] = full && (warned[i] || (!lit && !Playing));
        }
        // Returns before the lamp and stuck messages, so nothing covers the win. In the demo Won
        // stays false here.
        if (LitCount == HN)
        {
            note.Clear();
            (allLit, Won) = (true, !Playing);
            return;
        }
        if (newlyLit && !Playing)
        {
            Say(L.Tr("Đèn sáng! {[p0]}/{[p1]}", "Lamp on! {[p0]}/{[p1]}", LitCount, HN));
            Sfx("beep", 1.5f, 20);
        }

        // A distance of 0 or more can still be won. Both -1 and a position missing from the table
        // count as stuck.
        bool stuck = DistOf(deck).GetValueOrDefault(Batt.KeyOf(deck, state), -1) < 0;
        // Said only on becoming stuck, not on each further move. Undoing to a position that can be
        // won clears Dead, so it can be said again.
        if (stuck && !Dead && !Playing)
        {
            Say(L.Tr("Kẹt rồi: không sáng hết đèn được nữa. Bấm Lùi", "Stuck: not every lamp can light now. Tap Undo"), bad: true);
            Sfx("error", 0.7f, 30);
        }
        Dead = stuck;
    }
}
