namespace Velmora.Bench;

// Where the arrow lies that asks to turn the lamp: whoever drags along it must get hold of nothing else.
public sealed partial class OldLamp
{
    /// <summary>How far the arrow's line keeps off loose parts, which a finger takes from beside them, and off the lamp.</summary>
    const float OffLoose = 36, OffLamp = 14;

    /// <summary>In stage units, and how many of such steps are tried.</summary>
    const int ArrowStep = 10, MostTried = 1000;

    /// <summary>On the bare mat, as near to the foot's lower edge as there is room; else on the foot itself, which a drag turns, too.</summary>
    Vector2 PlaceForArrow(Rect foot)
    {
        var wish = world.Project(level.device.Position) with { Y = float.Lerp(foot.Centre.Y, foot.YMax, 0.4f) };
        var keepOff = new Dictionary<(int, int), float>();
        return Enumerable.Range(0, (int)world.w / ArrowStep)
            .SelectMany(x => Enumerable.Range(0, (int)world.h / ArrowStep), static (x, y) => ArrowStep * new Vector2(x, y))
            .OrderBy(at => Vector2.DistanceSquared(at, wish)).Take(MostTried)
            .FirstOrDefault(at => LessonSigns.ArrowLine(at).All(point => IsFree(point, keepOff)), foot.Centre - new Vector2(0, 42));
    }

    bool IsFree(Vector2 at, Dictionary<(int, int), float> keepOff)
    {
        var box = new ScrBox(at.X, at.Y, at.X, at.Y).Grown(OffLamp);
        if (!level.Mat.View.PartsArea.Contains(box) || !level.Mat.View.BesideTools(box))
            return false;
        const int Around = (int)OffLoose / ArrowStep;
        var (column, row) = ((int)at.X / ArrowStep, (int)at.Y / ArrowStep);
        for (int x = column - Around; x <= column + Around + 1; x++)
        {
            for (int y = row - Around; y <= row + Around + 1; y++)
            {
                if (!keepOff.TryGetValue((x, y), out float off))
                    keepOff[(x, y)] = off = KeepOff(ArrowStep * new Vector2(x, y));
                if (Vector2.Distance(at, ArrowStep * new Vector2(x, y)) < off)
                    return false;
            }
        }
        return true;
    }

    float KeepOff(Vector2 at) => level.Picking.PickPart(at) switch
    {
        null => 0,
        { inDevice: false } => OffLoose,
        _ => OffLamp,
    };
}
