using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>
/// The dark pill beside the ticket, where it covers no part on the mat, or under it when the words are too long for that. On a wide stage it
/// always hangs at the top, where neither the device nor any part lies. A headline fades in and out; a lesson's line does so more swiftly.
/// </summary>
public sealed class HeadlinePill
{
    const float Height = 43, Padding = 14, IconRoom = 39.1f, TextHeight = 33, Margin = 10;
    const float FadeIn = 0.2f, FadeOut = 0.6f;

    /// <summary>Of a lesson's line, and of whatever is taken off before its time.</summary>
    const float FadeSwiftly = 0.1f;

    /// <summary>A line shrinks to this share of its size to stay one line; a longer one wraps.</summary>
    const float Smallest = 0.8f;

    /// <summary>Likewise beside the ticket, where two lines are as tall as fits under the cash.</summary>
    const float SmallestBeside = 0.85f, TallestBeside = 62;

    /// <summary>From the top of a wide stage to whatever hangs there first.</summary>
    public const float FromTop = 12;

    /// <summary>On a wide stage nothing lies under a line: so far it reaches to either side of the middle, and down from the top.</summary>
    public const float Reach = 230, Bottom = FromTop + Height + 4;

    /// <summary>So much of the stage's width the mug takes on the left: a line that would lie across it is broken in two, where that fits.</summary>
    const float MugShare = 0.2f;

    static readonly Colour Ink = Colour.Hex(0xF6EAD2);

    readonly BenchWorld world;
    readonly Ticket ticket;
    readonly HudTiles tiles;
    readonly CanvasRect pill;
    readonly OpacityGroup group;
    readonly Label text;
    readonly Picture icon;
    readonly float size;
    float clock, until, shownAt, announceUntil = -1, fittedFor;
    bool beside;

    /// <summary>What it says is true as long as this holds.</summary>
    Func<bool>? holds;

    internal HeadlinePill(UiLayer layer, BenchWorld world, Ticket ticket, HudTiles tiles)
    {
        (this.world, this.ticket, this.tiles) = (world, ticket, tiles);
        pill = Paper.DarkPill.PutStretchy("headline", layer.stage, 0, 0, 10, Height);
        pill.Pivot = new Vector2(0.5f, 1);
        group = pill.Node.Add(new OpacityGroup { Opacity = 0 });
        pill.Node.Active = false;
        text = UiKit.Txt("text", pill, 19, Ink, TextAnchor.MiddleCentre, Padding, 4, 10, TextHeight, stroke: false);
        HudLayout.Calibrate(text, new JObject { ["text"] = "DRAG the screwdriver to a screw", ["w"] = 282.4f }, 19, 11);
        size = text.Size;
        icon = UiKit.Img("icon", pill, null, Padding, 4, 33.5f, TextHeight);
        icon.KeepAspect = true;
    }

    /// <summary>What has just gone still fades, but says nothing any more.</summary>
    public bool Shown { get; private set; }

    /// <summary>The stage point of a part that its line names.</summary>
    public Vector2? Named { get; set; }

    /// <summary>What it covers of the stage.</summary>
    public Rect Area => new(pill.Position.X - pill.Size.X / 2, -pill.Position.Y, pill.Size.X, pill.Size.Y);

    /// <summary>What it says, or said last.</summary>
    public string Words { get; private set; } = "";

    /// <summary>The text as it was given, while it is a lesson's line.</summary>
    public string? Lesson { get; private set; }

    /// <summary>How many lines have come up. A lesson's line that comes back is no other one.</summary>
    public int Count { get; private set; }

    /// <summary>The lesson's line that came up last.</summary>
    string? taught;

    public void Show(string? words, float seconds, bool lesson, Func<bool>? holds = null)
    {
        if (clock < announceUntil)
            return;
        Count += lesson && words == taught ? 0 : 1;
        taught = lesson ? words : taught;
        (Lesson, this.holds) = (lesson ? words : null, holds);
        (Words, icon.Sprite) = EmojiIcons.Split(words ?? "", atEndToo: false);
        icon.Node.Active = icon.Sprite != null;
        TextKit.Words(text, lesson ? UiKit.HintRich(Words) : Words);
        Fit();
        (shownAt, until) = (clock, clock + (lesson ? seconds : MathF.Max(seconds, ReadingSeconds(Words))));
        Shown = pill.Node.Active = true;
        Tick(0);
    }

    public void Announce(string? words, float seconds)
    {
        Answer(words, seconds);
        announceUntil = clock + seconds;
    }

    public void Answer(string? words, float seconds)
    {
        announceUntil = -1;
        Show(words, seconds, lesson: false);
    }

    public void Keep(float seconds) => until = MathF.Max(until, clock + seconds);

    static float ReadingSeconds(string words) => 2 + 0.06f * words.Length;

    public void Hide() => Shown = false;

    /// <summary>What was said of one thing would be read of the next. A lesson and an announcement are about more than that.</summary>
    public void MoveOn()
    {
        if (Lesson == null && clock >= announceUntil)
            Hide();
    }

    public void Tick(float dt)
    {
        clock += dt;
        if (Shown && (until < clock || holds?.Invoke() == false || CheatView.UiHidden))
            Hide();
        if (!Shown)
        {
            group.Opacity = CheatView.UiHidden ? 0 : Maths.MoveTowards(group.Opacity, 0, dt / FadeSwiftly);
            pill.Node.Active = group.Opacity > 0;
            return;
        }
        if (fittedFor != world.w)
            Fit();
        pill.Position = Place();
        group.Opacity = Lesson != null
            ? Maths.MoveTowards(group.Opacity, 1, dt / FadeSwiftly)
            : Maths.Clamp01(MathF.Min((clock - shownAt) / FadeIn, (until - clock) / FadeOut));
    }

    /// <summary>
    /// It steps down where it would cover what a lesson points at or names. In the style step it keeps close to the goal's banner, or stands in
    /// for that, and so off what is styled.
    /// </summary>
    Vector2 Place()
    {
        const float Clear = 16, HandRoom = 92, OverMat = 5, UnderGoal = 4;
        float middle = world.w / 2, x = beside && ticket.Shown ? MathF.Min(middle, ticket.Left - Margin - pill.Size.X / 2) : middle;
        float y = world.topInset + (beside ? -pill.Size.Y - OverMat : Margin);
        if (world.Wide)
            (x, y) = (middle, world.safeTop + FromTop);
        if (!ticket.Shown && Dock.ui is { GoalRect: { } goal } ui)
            y = ui.GoalSaid ? goal.Y : goal.YMax + UnderGoal;
        var usual = new Rect(x - pill.Size.X / 2, y, pill.Size.X, pill.Size.Y);
        if ((Pointer.Pointing ? Pointer.Target : Named) is { } at && usual.Grown(Clear).Contains(at))
            y = at.Y + HandRoom;
        return new Vector2(x, -y);
    }

    void Fit()
    {
        fittedFor = world.w;
        if (world.Wide)
        {
            Lay(world.w - 2 * MathF.Max(tiles.Right, world.w - ticket.Left), Smallest, mug: 0);
            return;
        }
        Lay(ticket.Left, SmallestBeside, mug: MugShare * world.w);
        if (pill.Size.Y > TallestBeside)
            Lay(ticket.Left, SmallestBeside, mug: 0);
        beside = pill.Size.Y <= TallestBeside;
        if (!beside)
            Lay(world.w, Smallest, mug: 0);
    }

    void Lay(float stageWidth, float smallest, float mug)
    {
        float left = Padding + (icon.Sprite != null ? IconRoom : 0);
        float room = stageWidth - 2 * Margin - left - Padding, clear = room - mug - 1;
        float natural = TextKit.Width(text, Words, size);
        bool broken = Words.Contains('\n');
        text.Wrap = natural * smallest > clear || broken;
        text.Size = size * (text.Wrap ? smallest : MathF.Min(clear / MathF.Max(natural, 1), 1));
        float whole = TextKit.Width(text, Words), width = MathF.Min(whole + 0.5f, room), height = TextHeight;
        if (text.Wrap)
        {
            width = TextKit.Snug(text, Words, broken ? room : MathF.Min(room, 0.95f * whole));
            height = MathF.Max(TextHeight, TextKit.Height(text, Words, width) + 6);
        }
        UiKit.Place(text, left, 4, width, height);
        pill.Size = new Vector2(left + width + Padding, height + Height - TextHeight);
    }
}
