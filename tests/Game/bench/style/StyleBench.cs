using Testing;

namespace GameTests;

/// <summary>A job in its style step, and a hand to work there. For use inside <c>Rig.Run</c>.</summary>
static class StyleBench
{
    public const int PaintJob = 1, StickerJob = 4;

    /// <summary>Read from the shipped records, so that a new wish is taken in by itself. Not for use inside a run.</summary>
    public static List<int> JobsWithWishes(bool stickersToo = true)
    {
        List<int> jobs = [];
        Rig.Run(() => jobs.AddRange(Enumerable.Range(0, GameLevels.Count).Where(job => HasWishes(GameLevels.KeyAt(job)!))));
        return jobs;

        // Without its model, which takes far longer to load.
        bool HasWishes(string key) => DeviceLoader.ReadStreaming($"{DeviceLoader.ModelDir}/{key}.json") is { } record
            ? DeviceData.Parse(Packing.Text(record)).game is var wishes && (wishes?.paint?.Count > 0 || (stickersToo && wishes?.sticker?.Count > 0))
            : RecipeStore.Find(key)?.job is var asked && (asked?.paint?.Count > 0 || (stickersToo && asked?.sticker?.Count > 0));
    }

    /// <summary>The game as it ships.</summary>
    public static Level Open(int job)
    {
        Save.Data.job = job;
        App.RunSteps(Startup.Steps);
        Rig.UntilWorkersDo(() => BenchGame.Instance?.Level != null);
        return BenchGame.Instance!.Level!.ToStyleStep();
    }

    /// <summary>Skips all work before it, and waits until the device has settled above the card.</summary>
    public static Level ToStyleStep(this Level level)
    {
        Rig.Until(() =>
        {
            if (level.phase == Phase.Work)
                _ = level.Shortcuts.CheatSkipStep();
            return level.phase != Phase.Work && !level.Shortcuts.SkippingStep && Dock.ui!.StyleStepShown && !level.Styling.StyleBusy;
        }, seconds: 240);
        Rig.Seconds(1.5);
        return level;
    }

    public static Fingertip Grab(Vector2? at, bool mouse = true)
    {
        var hand = new Fingertip(mouse);
        hand.Press(BenchGame.Instance!.World.ToScreen(at!.Value)).MoveNext();
        Rig.Frames();
        return hand;
    }

    public static void Release(this Fingertip hand)
    {
        hand.LetGo();
        Rig.Frames();
    }

    public static void Click(Vector2? at) => Grab(at).Release();

    /// <summary>Taps a swatch, the wanted one unless told otherwise, and takes the brush.</summary>
    public static Fingertip Dip(this Level level, int? paint = null, bool mouse = true)
    {
        Click(Dock.ui!.SwatchCentre(paint ?? level.Styling.paintWantIx));
        Rig.Until(() => level.Cleaning.Pose.ToolScreen() != null);
        Rig.Seconds(0.6);
        return Grab(level.Cleaning.Pose.ToolScreen(), mouse);
    }

    /// <summary>A calm pass to and fro over what is in view.</summary>
    public static void BrushOver(this Level level)
    {
        const int Rows = 9;
        var coat = level.Styling.stylePart!.style.coat!;
        var box = level.StageRectOf(coat.meshes.Select(mesh => mesh.Bounds).Aggregate((all, each) => all.With(each)));
        var hand = level.Dip();
        for (int row = 0; row < Rows; row++)
        {
            float y = box.Y + box.Height * (row + 0.5f) / Rows, side = row % 2 == 0 ? 0.52f : -0.52f;
            hand.Sweep(new Vector2(box.Centre.X - side * box.Width, y), 4);
            hand.Sweep(new Vector2(box.Centre.X + side * box.Width, y), 24);
        }
        hand.Release();
        Rig.Seconds(0.5);
    }

    /// <summary>Level strokes over what shows of one of the device's parts, from its front and its back.</summary>
    public static void BrushOnly(this Level level, Part part, int paint)
    {
        const int Rows = 7, Steps = 24;
        level.Dip(paint).Release();
        for (int view = 0; view < 2; view++)
        {
            Rig.Seconds(1);
            var box = level.StageRectOf(Level.WorldBounds(part));
            for (int row = 0; row < Rows; row++)
            {
                var onPart = Enumerable.Range(0, Steps).Select(i => box.Min + box.Size * new Vector2((i + 0.5f) / Steps, (row + 0.5f) / Rows))
                    .SkipWhile(at => level.Picking.PickPart(at) != part).TakeWhile(at => level.Picking.PickPart(at) == part).ToList();
                if (onPart.Count == 0)
                    continue;
                var hand = Grab(onPart[0]);
                hand.Sweep(onPart[^1], 10);
                hand.Release();
            }
            level.device.Rotation = Maths.AngleAxis(180, level.device.DirectionToWorld(level.View.Top)) * level.device.Rotation;
        }
    }

    /// <summary>A place on the style part: -1 to 1 across its box on the stage, y down.</summary>
    public static Vector2 OnStylePart(this Level level, float x, float y)
    {
        var box = level.StageRectOf(Level.WorldBounds(level.Styling.stylePart!));
        return box.Centre + box.Size / 2 * new Vector2(x, y);
    }

    /// <summary>Carries a sticker of the card to a stage point, and still holds it.</summary>
    public static Fingertip Carry(int sticker, Vector2 to, bool mouse = true)
    {
        var hand = Grab(Dock.ui!.StickerCentre(sticker), mouse);
        hand.MoveTo(BenchGame.Instance!.World.ToScreen(to - Sticking.StickerOffset));
        Rig.Frames(2);
        return hand;
    }

    /// <summary>The stage point of the device, nearest to the given one, where a sticker would hold or would not, nor a pixel beside it.</summary>
    public static Vector2 StickerSpot(this Level level, Vector2 near, bool holds = true)
    {
        return Enumerable.Range(0, 41 * 41).Select(i => near + 6 * new Vector2(i % 41 - 20, i / 41 - 20))
            .OrderBy(at => Vector2.Distance(at, near)).First(at => Is(at) && Is(at + Vector2.One) && Is(at - Vector2.One));

        bool Is(Vector2 at) => level.Styling.Sticking.StickerProbe(at.X, at.Y - Sticking.StickerOffset.Y) == (holds, true);
    }

    /// <summary>Lets the scripted player go on until the condition holds.</summary>
    public static void PlayUntil(this Level level, Func<bool> enough, bool mouse = true)
    {
        var player = new ScriptedPlayer(level, new Fingertip(mouse));
        var playing = Routines.Start(player.Play(enough));
        Rig.Until(() => playing.Done, seconds: 600);
        if (player.Failure != null)
            throw new InvalidOperationException(player.Failure);
    }
}
