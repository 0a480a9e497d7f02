using GameTests;
using Testing;

namespace Look;

/// <summary>What the bench answers to a mouse that takes hold of the wrong thing, each before and after.</summary>
sealed class HandsAnswersScene : Exhibit
{
    Level level = null!;

    protected override void Show()
    {
        Open("gachapon", "roof", "capsules", "lantern");
        Drag("boat", new(215, 572), new(-100, 40));
        Click("boat-click", new(215, 572));
        Drag("wheel", WheelHole(), new(-120, 60));
        Rig.Seconds(3);
        Open("gachapon", "roof", "capsules", "lantern", "wheel", "s0", "s1", "s2", "gallery", "helm");
        Drag("slide", new(200, 440), new(-100, 40));
        Click("tower", new(237, 330));

        Open("gamingpc", "filter", "front", "s0", "s1", "s2", "s3", "glass", "cat");
        Click("cables", new(339, 493));
        Drag("cables-drag", new(339, 493), new(0, 120));
        Open("gamingpc", "filter", "front", "s0", "s1", "s2", "s3", "glass", "cat");
        level.Refusals.Resist(level.byId["heatsink"], level.byId["cooler"]);
        After("fan");
        Open("gamingpc");
        level.Refusals.Resist(level.byId["cat"], level.byId["glass"]);
        After("cat1");
        TakeOut("filter");
        After("cat2");
        TakeOut("s0", "s1", "s2", "s3");
        After("cat3");
        TakeOut("glass");
        After("cat4");

        Open("oldlamp", "bulb", "ring", "shade", "s0");
        level.Refusals.Resist(level.byId["wing"], level.byId["head"]);
        After("wing");
        Open("yellowphone", "handset", "cord", "s0", "s1", "s2", "s3");
        level.Refusals.Resist(level.byId["shell"], level.byId["dial"]);
        After("shell");
        TakeOut("wheel");
        After("disc");
    }

    Vector2 WheelHole()
    {
        var wheel = level.byId["wheel"];
        var outline = level.StageRectOf(Level.WorldBounds(wheel));
        for (int i = 0; i < 900; i++)
        {
            var at = outline.Min + outline.Size * new Vector2(0.2f + i % 30 * 0.02f, 0.2f + i / 30 * 0.02f);
            if (level.Picking.PickPart(at)?.Id == "gallery" && level.Picking.RingAround(level.byId["gallery"], at) == wheel)
                return at;
        }
        Console.WriteLine("no hole");
        return outline.Centre;
    }

    void Open(string key, params string[] takenOut)
    {
        level = MatBench.Open(key, (int)(475 * Scale), (int)(844 * Scale));
        level.Hints.onDriverTip = level.Hints.PointOut;
        Rig.Seconds(1);
        TakeOut(takenOut);
        Rig.Seconds(1);
    }

    void TakeOut(params string[] ids)
    {
        foreach (string id in ids)
        {
            var removal = level.Moves.Remove(level.byId[id]);
            Rig.Until(() => removal.IsCompleted);
        }
        Rig.Until(() => !level.AnyBusy);
    }

    void Move(Vector2 at)
    {
        Input.ReportMouseMove(level.world.ToScreen(at));
        Rig.Seconds(0.02);
    }

    void Button(bool pressed)
    {
        Input.ReportMouseButton(MouseButton.Left, pressed);
        Rig.Frames();
    }

    void Click(string label, Vector2 at)
    {
        Console.WriteLine($"{label}: at {at} is {level.Picking.PickPart(at)}");
        Move(at);
        AddToStrip();
        Button(pressed: true);
        Button(pressed: false);
        After(label);
    }

    void Drag(string label, Vector2 at, Vector2 way)
    {
        Console.WriteLine($"{label}: at {at} is {level.Picking.PickPart(at)}");
        Move(at);
        AddToStrip();
        Button(pressed: true);
        for (int step = 1; step <= 20; step++)
            Move(at + step * way / 20);
        AddToStrip();
        Button(pressed: false);
        After(label);
    }

    void After(string label)
    {
        Rig.Seconds(1.6);
        AddToStrip();
        Console.WriteLine($"{label}: '{level.hud.headline.Words}', out {string.Join(',', level.parts.Where(static part => !part.inDevice))}, glowing {string.Join(',', level.parts.Where(static part => part.renderers.Exists(renderer => renderer.Overrides.IsSet(Cues.EmissiveId))))}");
        SaveStrip(label);
        Rig.Seconds(3);
    }
}
