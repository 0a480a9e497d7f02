/*
 * Guides the player through a board with cards and a moving hand, and plays the board by itself.
 * StartLessons opens the goal card on the teaching job or queues the lessons asked for, and
 * TickTutorial then runs cards and hand from frame to frame. Hand, demo and automatic drags take
 * their moves from SwapsToSolve on the present inPost, so they follow whatever swaps were made
 * before. A useful Swap clears searching, which ends the hand. DemoStart must run before Demo,
 * which plays the list stored there.
 */
namespace Velmora.MiniGames.Rewire;

// The hints, the cards, the teaching hand, the demo and the automatic player's drags.
public sealed partial class RewireGame
{
    const float LESSON_GAP = 0.6f;

    /// <summary>Seconds of rest after which somebody who has found no useful swap yet is shown one, on any board.</summary>
    const float Searches = 8;

    /// <summary>This is the teaching job, and no useful swap has been made yet.</summary>
    internal bool teach;

    /// <summary>No useful swap has been made yet.</summary>
    bool searching;

    internal readonly RuleCard card = new() { Stays = 3.2f, FadesOut = true };
    internal bool handOn;
    internal int handFrom = -1, handTo = -1;

    readonly Queue<(Box Box, string Text)> lessons = [];
    TouchPause pause;
    /// <summary>
    /// handT is how far the present hand motion has run. rested grows only with no finger down and
    /// no card up, and Down sets it back to 0.
    /// </summary>
    float handT, lessonGap, rested;
    float handMove = 1;
    List<(int a, int b)> answer = [];
    int demoDone;

    public override RuleCard Card => card;

    public override string Hint => L.Tr("Đổi chỗ các đầu dây đến khi mọi đèn sáng xanh", "Swap the plugs until every light is green");

    public static string T_GOAL => L.Tr("[KÉO] dây đổi chỗ cho mọi đèn sáng xanh", "[SWAP] wires until every light is green");

    public override string BoardHint => T_GOAL;

    public static string T_ROWS => L.Tr("Có cọc ở [CẢ HAI] dãy: trên và dưới", "Posts in [BOTH] rows: top and bottom");

    public static string T_TWIN => L.Tr("Dây cùng màu: nhìn [SỌC] để phân biệt", "Same colour? Look for the [STRIPE]");

    float HandCycle => HandMotion.Cycle(handMove);

    public override float DemoStart()
    {
        card.Close();
        (demoDone, teach, searching, handOn) = (0, false, false, false);
        (dragging, held, hover) = (false, -1, -1);
        lessons.Clear();
        answer = SwapsToSolve(inPost);
        // Each swap adds 0.4, within 1 to 3: five swaps give 2, ten are held to 3.
        return Math.Clamp(0.4f * answer.Count, 1, 3);
    }

    public override void Demo(float k)
    {
        // Rounding up makes swaps early: with 4 swaps and k = 0.5, 2.1 becomes 3. Math.Min stops a
        // k near 1 from running past the list, and demoDone lets a long frame catch up without
        // repeating a swap.
        int target = Math.Min(answer.Count, (int)MathF.Ceiling(answer.Count * k * 1.05f));
        for (; demoDone < target; demoDone++)
            Swap(answer[demoDone].a, answer[demoDone].b);
    }

    public override (Pt Press, Pt Release)? NextTouch()
    {
        // The pair names the goal post first, so the drag starts at its second post. An empty list
        // fails the pattern and gives null.
        if (Won || SwapsToSolve(inPost) is not [var (to, from), ..])
            return null;
        return (Post(from), Post(to));
    }

    void StartLessons(int job)
    {
        card.Close();
        (pause, lessonGap) = (default, 0);
        lessons.Clear();
        teach = job == Tiers.TEACH;
        (searching, rested) = (true, 0);
        // NextHand gives up unless searching is set, so the flag has to be raised first.
        handOn = teach && NextHand();
        if (teach)
        {
            card.Open(BlockBox, RuleCard.Goal, T_GOAL);
            return;
        }
        LessonStart(MiniGames.RuleLesson);
        if (lessons.Count > 0)
            NextLesson();
    }

    void LessonStart(string? asked)
    {
        // Commas part the words, and case and blanks do not matter: "Rows, TWIN" asks for both
        // lessons, null for none.
        string[] words = (asked ?? "").ToLowerInvariant().Split(',', StringSplitOptions.TrimEntries);
        if (words.Contains("rows") && TwoRows)
            lessons.Enqueue((BlockBox, T_ROWS));
        if (!words.Contains("twin") || !TwinPosts(out int a, out int b))
            return;
        // Min and Max find the box whichever post is further left or higher. The margin of 24
        // gives two posts of one row a box 48 high.
        Vector2 corner = Vector2.Min(Post(a), Post(b)), size = Vector2.Max(Post(a), Post(b)) - corner;
        lessons.Enqueue((new Box(corner.X - 24, corner.Y - 24, size.X + 48, size.Y + 48), T_TWIN));
    }

    /// <summary>The posts of two wires of one colour: of a pair that is crossed, if there is one.</summary>
    bool TwinPosts(out int a, out int b)
    {
        (a, b) = (
            from i in Enumerable.Range(0, n)
            from j in Enumerable.Range(i + 1, n - i - 1)
            where wires[i].col == wires[j].col
            orderby PostOf(j) == want[i] && PostOf(i) == want[j] descending
            select (PostOf(i), PostOf(j))).FirstOrDefault((-1, -1));
        // The query falls back to -1 when no two wires share a colour.
        return a >= 0;
    }

    /// <summary>
    /// The queue must not be empty, or Dequeue throws; both callers check.
    /// </summary>
    void NextLesson()
    {
        (var box, string text) = lessons.Dequeue();
        lessonGap = 0;
        card.Open(box, RuleCard.New, text);
    }

    /// <summary>Aims the hand at the next useful swap; false when there is none to show.</summary>
    bool NextHand()
    {
        // Cleared first, so that a false result leaves no old posts behind.
        handFrom = handTo = -1;
        if (!searching || Won || SwapsToSolve(inPost) is not [var first, ..])
            return false;
        (handTo, handFrom) = first;
        (handT, handMove) = (0, Math.Clamp(Post(handFrom).DistanceTo(Post(handTo)) / 240, 0.6f, 1.6f));
        return true;
    }

    void TickTutorial(float dt)
    {
        if (Won)
            return;
        // The gap grows only while no card is up and no finger is down, because the earlier tests
        // cut the sum short.
        if (card.Up)
            card.Tick(dt);
        else if (lessons.Count > 0 && !pause.Down && (lessonGap += dt) > LESSON_GAP)
            NextLesson();
        if (!searching || pause.Down || card.Up)
            return;

        rested += dt;
        bool due = teach ? pause.BringsHand(dt, Headway) : rested > Searches;
        if (due && !handOn)
            handOn = NextHand();
        // After each full cycle the hand is aimed afresh from the present board.
        if (handOn && (handT += dt) > HandCycle)
            handOn = NextHand();
    }

    /// <summary>
    /// Call it only while handOn is set, since handFrom and handTo are -1 otherwise.
    /// </summary>
    void DrawHand(VCanvas ctx)
    {
        var hand = HandMotion.At(handT, handMove);
        hand.ShowDrag(ctx, [Vector2.Lerp(Post(handFrom), Post(handTo), Maths.Smooth(hand.Travel)), Post(handTo)], ring: 20);
    }
}
