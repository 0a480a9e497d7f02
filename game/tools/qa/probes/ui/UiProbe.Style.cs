/*
 * Records how devices stand at styling, and what the flat shadows are made of. Style takes a list
 * of jobs to the styling phase one after the other and writes a line of JSON and a picture for
 * each. Planar works on one job and calls PlanarDump twice, with the device on the bench and again
 * after parts were taken out.
 */
using System.Collections;

namespace Velmora.Tools;

// How each device stands when it comes to be styled, and the flat shadows of the cheaper tiers.
public sealed partial class UiProbe
{
    /// <summary>
    /// Screws are taken out too but not counted, so the removals can exceed this.
    /// </summary>
    const int PartsForMat = 10;

    /// <summary>In the device files' space, whose x runs the other way.</summary>
    static string Three(Quaternion q) => $"[{q.X:0.0000}, {-q.Y:0.0000}, {-q.Z:0.0000}, {q.W:0.0000}]";

    IEnumerator Style()
    {
        // Without the switch the jobs are 1 to 10, or up to the last one where there are fewer.
        foreach (int job in JobsAfter("-stylejobs", Enumerable.Range(1, Math.Min(10, GameFlow.JobCount))))
        {
            // Job numbers start at 1 and JobIndex at 0. A job that is already loaded is not
            // started again.
            if (job != flow.JobIndex + 1 || flow.Level == null)
                yield return StartJob(job);
            yield return BenchReady();
            var level = Level;
            yield return SkipTo("work");
            yield return Frames(36);
            // Half a turn about the camera's forward axis, made before the build and style phases,
            // so that the logged pose shows what styling makes of a device left upside down.
            if (Switches.Has("-styleflip"))
                level.device.Rotation = Quaternion.CreateFromAxisAngle(flow.World.cam.Node.Forward, MathF.PI) * level.device.Rotation;
            yield return SkipTo("build");
            yield return SkipTo("style");
            yield return Frames(96);
            var part = level.Styling.stylePart;
            // Doubled braces print as single ones. With no part to style, its three fields come
            // out as empty strings.
            Log($"{{\"job\":{job},\"key\":\"{level.data.key}\",\"phase\":\"{level.phase}\",\"q\":{Three(level.device.LocalRotation)}," +
                $"\"part\":\"{part}\",\"paintFace\":\"{part?.style.paintFace}\",\"stickerFace\":\"{part?.style.stickerFace}\"}}");
            yield return ShotWhenDrawn($"job{job:00}_{level.data.key}_style");
        }
    }

    IEnumerator Planar()
    {
        yield return JobOnBench();
        yield return Frames(90);
        var level = Level;
        string tag = $"job{level.index + 1:00}_{Screen.Width}x{Screen.Height}_{Quality.Tier}_{Drawer}";
        Log($"{tag}: {level.data.key}");
        yield return PlanarDump(tag + "_bench");
        yield return ShotWhenDrawn($"planar_{tag}_bench");
        // Ends at the count or when there is nothing more to take out. Ten parts held by four
        // screws make fourteen removals.
        for (int taken = 0; taken < PartsForMat && Autoplay.NextOut(level) is { } part; taken += part.screw ? 0 : 1)
            yield return Finished(level.Queries.AutoRemove(part), $"taking out {part}");
        yield return Frames(60);
        yield return PlanarDump(tag + "_mat");
        yield return ShotWhenDrawn($"planar_{tag}_mat");
    }

    /// <summary>The casters as text, and the mask as a grey picture. Tiers with real shadow maps have none.</summary>
    IEnumerator PlanarDump(string tag)
    {
        Display.Draw();
        // Written before the mask is looked for, so tiers without a mask still leave this list.
        File.WriteAllText(Path.Join(dir, $"planar_{tag}_casters.txt"), PlanarShadows.DumpCasters());
        yield return Frames(3);
        if (PlanarShadows.MaskNow is not { } mask)
            yield break;
        Texture picture = mask.Read(), grey = new(picture.Width, picture.Height, TextureFormat.Rgba8);
        for (int y = 0; y < grey.Height; y++)
        {
            // The mask's value is read from red and spread over three channels: 0.25 becomes
            // (0.25, 0.25, 0.25). The product scales alpha as well, so that is set back to 1.
            for (int x = 0; x < grey.Width; x++)
                grey.SetPixel(x, y, (Colour.White * picture.GetPixel(x, y).R).WithAlpha(1));
        }
        SavePicture(grey, $"planar_{tag}_mask");
        Log($"planar mask {tag}: {mask.Width}x{mask.Height} {mask.Format}");
        // Both textures are released by hand, after the picture is saved and no longer needed.
        picture.Destroy();
        grey.Destroy();
    }
}
