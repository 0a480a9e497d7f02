namespace Velmora.UI;

/// <summary>What lies over the bench during a job: the ticket, the cash, the headline, the badges, and the marks at the finger.</summary>
public sealed class Hud
{
    public enum Check { Todo, On, Done }

    const int Order = 10;

    public readonly UiLayer layer;
    public readonly Ticket ticket;
    public readonly CashCounter cash;
    public readonly TaskBadges badges;
    public readonly Notice headline;

    /// <summary>The job has begun: from now on a finished step chimes.</summary>
    public bool stepReady;
    public bool BadgeBlink;

    /// <summary>Hears the number of each step as it is finished.</summary>
    public Action<int>? onStepDone;

    readonly BenchWorld world;
    readonly FingerMarks marks;

    /// <summary>The headline that is a lesson's line, while it is one.</summary>
    string? tutText;

    public Hud(BenchWorld world, BenchAssets assets, Node? parent)
    {
        this.world = world;
        layer = new UiLayer("HUD", Order, parent);
        badges = new TaskBadges(layer);
        ticket = new Ticket(layer);
        cash = new CashCounter(layer);
        headline = new Notice("headline", layer, css: 19);
        marks = new FingerMarks(layer);
    }

    public bool TutLineOn => tutText != null && headline.Shown;

    /// <summary>The room that a badge takes, in stage units.</summary>
    public static float TaskBadgeSize(string icon) => icon switch { "sponge" => 74, "brush" => 71, _ => 72 };

    public void Layout()
    {
        UiKit.LayoutAll();
        ticket.Layout(world.safeTop);
        cash.Layout(world.safeTop);
    }

    public void Tick(float dt)
    {
        Layout();
        ticket.Tick(dt);
        cash.Tick(dt);
        badges.Tick(dt);
        headline.Tick(dt);
    }

    public void SetJob(string name)
    {
        stepReady = false;
        ticket.Begin(name);
        badges.Clear();
        headline.Hide();
        Ring(0, 0, null);
        PryBar(0, 0, null, 0);
    }

    public void SetName(string name) => ticket.SetName(name);

    public void SetCheck(int step, Check state, int done, int total, bool hidden)
    {
        var finished = state == Check.Done && ticket.checks[step].state != Check.Done && !hidden;
        ticket.SetCheck(step, (state, done, total, hidden));
        if (!finished || !stepReady)
            return;
        GameAudio.Play("phase");
        onStepDone?.Invoke(step);
    }

    /// <summary>The mark for an open wish of paint or stickers. The ticket has none yet.</summary>
    public void SetWant(bool open, bool sticker, Colour? paint) { }

    public void SetCash(int amount) => cash.Set(amount);

    public void CountCash(int amount) => cash.CountTo(amount);

    public void Headline(string text, float seconds)
    {
        tutText = null;
        headline.Show(text, seconds, top: world.topInset + 10);
    }

    /// <summary>A lesson's line, with its gestures coloured. It always stands at the top.</summary>
    public void TutLine(string text, float seconds, float top)
    {
        Headline(UiKit.HintRich(text)!, seconds);
        tutText = text;
    }

    public void TutLineAt(float top) { }

    /// <summary>Keeps this line up for at least so much longer; false when it isn't up.</summary>
    public bool TutLineKeep(string text, float seconds)
    {
        var up = TutLineOn && tutText == text;
        if (up)
            headline.Keep(seconds);
        return up;
    }

    /// <summary>Takes this line off, or without a text whichever is up.</summary>
    public void TutLineOff(string? text)
    {
        if (TutLineOn && (text ?? tutText) == tutText)
            headline.Hide();
    }

    /// <summary>The ring of a press-and-hold, filled to k; no k hides it.</summary>
    public void Ring(float x, float y, float? k) => marks.Ring(x, y, k);

    /// <summary>The bar beside a prying screwdriver, filled to k; no k hides it.</summary>
    public void PryBar(float x, float y, float? k, float rock) => marks.PryBar(x, y, k, rock);

    /// <summary>Badges that aren't drawn between this and <see cref="EndBadges"/> go.</summary>
    public void BeginBadges() => badges.Begin();

    public void Badge(string key, float x, float y, string icon, string kind, Vector2? anchor, List<string> more) =>
        badges.Draw(key, new Vector2(x, y), icon, repair: kind == "broken", anchor, more);

    public void EndBadges() => badges.End();
}
