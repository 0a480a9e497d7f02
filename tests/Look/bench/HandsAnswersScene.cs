using GameTests;
using Testing;

namespace Look;

/// <summary>What the bench answers to a mouse that takes hold of the wrong thing, each before and after.</summary>
sealed class HandsAnswersScene : Exhibit
{
    Level level = null!;

    protected override void Show()
    {
        Rebuild("cottoncandy");
        while (level.Hints.HintPart() is { screw: false, inDevice: false } next)
            Install(next.Id);
        AddToStrip();
        var screw = level.Hints.HintPart()!;
        if (level.parts.Find(part => part is { screw: false, inDevice: false }) is { } early)
            Carry("early", early.Id, level.world.Project(level.device.Position));
        var dish = level.world.Project(level.Mat.DeskXf(screw).pos);
        Drag("screw", dish + new Vector2(-8, 3), level.world.Project(level.Marks.Ghosts.HoleAt(screw)) + new Vector2(14, 10) - dish);
        Click("dish", dish + new Vector2(-6, 12));
        Click("hole", level.world.Project(level.Marks.Ghosts.HoleAt(level.Screwdriver.HolesToFill()[0].part)));
    }

    void Rebuild(string key, params string[] putIn)
    {
        Open(key);
        var tear = level.Shortcuts.CheatSkipTear();
        Rig.Until(() => tear.IsCompleted && level.Order.tearDone && !level.AnyBusy);
        while (!level.Assembling)
        {
            var skip = level.Shortcuts.CheatSkipStep();
            Rig.Until(() => skip.IsCompleted);
        }
        Rig.Seconds(2);
        Install(putIn);
        Rig.Seconds(2);
    }

    void Install(params string[] ids)
    {
        foreach (string id in ids)
        {
            var fitting = level.Moves.Install(level.byId[id]);
            Rig.Until(() => fitting.IsCompleted);
        }
        Rig.Until(() => !level.AnyBusy);
        Rig.Seconds(1);
    }

    void Carry(string label, string id, Vector2 to)
    {
        var from = level.Picking.GrabPoint(level.byId[id]);
        Drag(label, from, to - from);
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
        for (int i = 0; i < 4; i++)
        {
            Rig.Seconds(0.3);
            AddToStrip();
        }
        After(label);
    }

    void Drag(string label, Vector2 at, Vector2 way)
    {
        Console.WriteLine($"{label}: at {at} is {level.Picking.PickPart(at)}");
        Move(at);
        AddToStrip();
        Button(pressed: true);
        for (int step = 1; step <= 20; step++)
        {
            Move(at + step * way / 20);
            if (step == 12)
                AddToStrip();
        }
        AddToStrip();
        Button(pressed: false);
        Rig.Seconds(0.35);
        AddToStrip();
        Rig.Seconds(0.35);
        AddToStrip();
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
