/*
 * Cuts the first frames into stages, each passed to Mark, which notes the time since the mark
 * before. WatchFrames makes a node with two components, one at a very low order and one at a very
 * high one, and hooks three drawing events; a stage is what lies between two such points. A
 * routine counts the frames until FramesMarked turns false, then unhooks the events and destroys
 * the node.
 */
using System.Collections;

namespace Velmora.Base;

// The stages of the first frames.
public static partial class BootMarks
{
    static bool lateDone, counted, framesOver;

    static BootMarks() => App.Stopped += Clear;

    /// <summary>The number of the frame that is being marked, from 0.</summary>
    public static int Frames { get; private set; }

    public static bool FramesMarked => !Done && !framesOver;

    /// <summary>No more stages of frames; steps still leave their marks.</summary>
    public static void FramesOver() => framesOver = true;

    static void WatchFrames()
    {
        var node = new Node("Boot marks");
        node.Add<BootMarksFirst>();
        node.Add<BootMarksLast>();
        App.BeforeDraw += BeforeCanvases;
        Display.Preparing += RenderBegins;
        App.AfterDraw += RenderEnds;
    }

    /// <summary>
    /// Runs from Dump as well as from the routine's end. Removing a handler that is already gone
    /// does nothing, so either may come first.
    /// </summary>
    static void LeaveFrames()
    {
        App.BeforeDraw -= BeforeCanvases;
        Display.Preparing -= RenderBegins;
        App.AfterDraw -= RenderEnds;
    }

    static void Stage(string name)
    {
        if (FramesMarked)
            Mark($"f{Frames}: {name}");
    }

    static void LateDone() => lateDone = true;

    static void FrameEnded()
    {
        // Cleared at the frame's end, so that a picture drawn before the next late tick isn't
        // marked as the frame's render.
        lateDone = false;
        Frames++;
    }

    static void BeforeCanvases()
    {
        if (!FramesMarked)
            return;
        Stage("up to the canvases");
        if (!counted)
        {
            counted = true;
            LogCensus();
            // Takes the cost of the census out of the layout stage that follows.
            Mark("(the census of canvases)");
        }

        // The drawing would make these meshes anyway; made here, their time can be told from its own.
        if (!App.Headless)
            Canvas.PrepareAll();
        Stage("canvases' layout and meshes");
    }

    /// <summary>A picture can be asked for at any moment; only the one after the scripts is the frame's.</summary>
    static void RenderBegins()
    {
        if (lateDone)
            Stage("up to the render");
    }

    static void RenderEnds() => Stage($"render ({Scene.All<Camera>().Count(camera => camera.Active)} cameras)");

    static void LogCensus()
    {
        // A canvas with another above it is left out, so nested ones neither get an entry nor add
        // to the count.
        var roots = Scene.All<Canvas>().Where(canvas => canvas.Active && canvas.Node.Parent?.GetAbove<Canvas>() == null).ToList();
        var entries = roots.Select(canvas =>
            $" {canvas.Node.Name} (order {canvas.SortOrder}: {canvas.Graphics.Count()} graphics, " +
            $"{canvas.Graphics.OfType<Label>().Count()} texts);");
        Log.Info($"[boot] the first frame's canvases (on):{string.Concat(entries)} {roots.Count} canvases");
    }

    sealed class BootMarksFirst : Component
    {
        public override int Order => -32000;

        protected override void OnStarted() => Mark("(Starts begin)");

        protected override void OnTick()
        {
            Stage("Starts / between frames");
            // Once marking is over, this component turns itself off on its next tick.
            Enabled = FramesMarked;
        }
    }

    sealed class BootMarksLast : Component
    {
        public override int Order => 32000;

        protected override void OnStarted() => StartRoutine(EndFrames());

        protected override void OnLateTick()
        {
            Stage("Updates");
            LateDone();
        }

        IEnumerator EndFrames()
        {
            Mark("other Starts");
            while (FramesMarked)
            {
                // The condition is read again only after the frame's end, so the frame in which
                // marking stops is still counted, though its stages leave no marks.
                yield return Wait.EndOfFrame;
                Stage("up to the frame's end");
                FrameEnded();
            }
            LeaveFrames();
            Node.Destroy();
        }
    }
}
