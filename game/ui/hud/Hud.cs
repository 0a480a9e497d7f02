namespace Velmora.Gameplay;

/// <summary>What lies over the bench during a job: ticket, cash, headline, badges, and the ring and bar at the finger.</summary>
public sealed class Hud(BenchWorld world, BenchAssets assets, Node? parent)
{
    public enum Check { Todo, On, Done }

    public readonly (Check state, int done, int total, bool hidden)[] checks = new (Check, int, int, bool)[5];
    public readonly (BenchWorld, BenchAssets, Node?) given = (world, assets, parent);
    public bool stepReady, BadgeBlink;

    public bool TutLineOn => false;

    /// <summary>The headline that was shown last.</summary>
    public string HeadlineText { get; private set; } = "";

    public static float TaskBadgeSize(string icon) => icon switch { "sponge" => 74, "brush" => 71, _ => 72 };

    public void Layout() { }

    public void Tick(float dt) { }

    public void SetJob(string name) => stepReady = false;

    public void SetCash(int cash) { }

    public void CountCash(int cash) { }

    public void SetWant(bool open, bool sticker, Colour? paint) { }

    public void SetCheck(int step, Check state, int done, int total, bool hidden) => checks[step] = (state, done, total, hidden);

    public void Headline(string text, float seconds) => HeadlineText = text;

    public void TutLine(string text, float seconds, float top) { }

    public bool TutLineKeep(string text, float seconds) => false;

    public void TutLineOff(string? text) { }

    public void TutLineAt(float top) { }

    public void Ring(float x, float y, float? k) { }

    public void PryBar(float x, float y, float? k, float rock) { }

    public void BeginBadges() { }

    public void Badge(string key, float x, float y, string icon, string kind, Vector2? anchor, List<string> more) { }

    public void EndBadges() { }
}
