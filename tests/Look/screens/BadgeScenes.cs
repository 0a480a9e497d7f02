/*
 * Lays out two crowded benches: one with badges and finger marks, the other with meters, tools and
 * toasts. Both set externalStart before Boot, fill the Hud with fixed values, and then add docks
 * or toasts to the bench's world, ticking each by hand.
 */
using Testing;

namespace Look;

/// <summary>Every kind of badge, strips of them, and the marks at the finger, on the empty mat.</summary>
sealed class BenchBadgesScene : Exhibit
{
    protected override void Show()
    {
        var bench = BenchScene.Build();
        bench.externalStart = true;
        bench.Boot(Screen.Width, Screen.Height);
        var hud = bench.Hud;
        hud.SetJob("Bell clock");
        hud.SetCheck(1, Hud.Check.On, 2, 5, hidden: false);
        hud.SetCash(340);
        hud.TutLine("🔧 DRAG the screwdriver to a screw", 5, 0);
        hud.Ring(330, 620, 0.65f);
        hud.PryBar(450, 620, 0.5f, 0);
        var dock = new BenchUi(null, bench.World, dockBottom: 96);
        dock.SetMeter("🧹", 0.62f);
        // One tick of a whole second, given here because this method does not hook the dock to the
        // bench's frames.
        dock.Tick(1);

        // Cuts the prefix from the front and the three characters of _pc from the end, so with a
        // prefix of "abc-" the name "abc-tape_pc" becomes "tape".
        string[] icons = [.. BadgeArt.Names.Where(name => name.EndsWith("_pc")).Select(name => name[BadgeArt.Prefix.Length..^3])];
        // Six badges fill a row: number 8 goes to x 55 + 73 * 2 = 201 and y 250 + 72 = 322.
        foreach (var (i, icon) in icons.Index())
            hud.Badge(icon, 55 + 73 * (i % 6), 250 + 72 * (i / 6), icon, null, null, null);
        hud.Badge("mixed", 140, 470, "sponge", "dirt", null, ["tape", "solder", "refinish"]);
        hud.Badge("skin", 240, 570, "skin:washgrinder:wire", "dirt", null, null);
        hud.Badge("repairs", 360, 470, "rewire", "broken", new Vector2(330, 540), ["radio"]);
        hud.Badge("led", 110, 570, "brush", "dirt", new Vector2(70, 630), ["sand"]);
        Rig.Seconds(0.4);
    }
}

/// <summary>The meter with each tool, the row of tools, and toasts.</summary>
sealed class BenchDockScene : Exhibit
{
    protected override void Show()
    {
        var bench = BenchScene.Build();
        bench.externalStart = true;
        bench.Boot(Screen.Width, Screen.Height);
        bench.Hud.SetJob("Grandmother's kitchen radio");
        bench.Hud.SetCheck(3, Hud.Check.Done, 5, 5, hidden: false);
        bench.Hud.SetCash(1234500);
        foreach (var (i, label) in new[] { "🧽", "💨", "🌀", "🔪", "🪥", "🔫", "🥫", "🧱", "🎨" }.Index())
        {
            // A dock for each label lets the meters stand together, the first at 10 and the next
            // at 120, 174 and so on.
            var dock = new BenchUi(null, bench.World, dockBottom: i == 0 ? 10 : 66 + 54 * i);
            // The nine meters run from 0 / 8, empty, to 8 / 8, full.
            dock.SetMeter(label, i / 8f);
            dock.ShowCleanTools(i == 0 ? CleanTool.Sponge : null, null, () => { });
            dock.Tick(1);
        }
        (int, string)[] toasts = [(150, "Spotless! ✨"), (200, "🎯 Find a flat spot, away from the edges and from the other stickers")];
        foreach (var (top, words) in toasts)
        {
            var toast = new BenchToast(null, bench.World);
            toast.Show(words, 5000, top);
            toast.Tick(1);
        }
    }
}
