namespace Velmora.Bench;

// While the window's edge is dragged, the parts only slide along with the stage. Once that stands still, or somebody needs the mat, they are
// laid out from where they lay before.
public sealed partial class Mat
{
    /// <summary>Seconds for which the stage must stand still, and for which the device may cover a part that slides.</summary>
    const float Moment = 0.2f;

    /// <summary>The parts that slide; null while all is laid out.</summary>
    List<Sliding>? sliding;

    /// <summary>The stage and the dish from which they slide.</summary>
    (Vector2 stage, Vector3? dishAt, float dishR) before;

    double stageChangedAt, allShownAt;

    public bool Slides => sliding != null;

    /// <summary>Called before the stage changes its size.</summary>
    public void BeginSlide()
    {
        if (Slides || !MaySlide || deskOrder.TrueForAll(static part => part.spot == null))
            return;
        (before, allShownAt) = ((new Vector2(world.w, world.h), dishAt, dishR), Engine.Clock.UnscaledTime);
        sliding = deskOrder.FindAll(static part => part.spot != null).ConvertAll(part =>
        {
            var (foot, box) = (View.ScreenBox(part.spot!.x, part.spot.z, 0, 0, 0), View.ScreenBox(part.spot));
            return new Sliding(part, part.spot.Clone(), new Vector2(foot.x0, foot.y0), box.Width) { Now = part.spot };
        });
    }

    /// <summary>The stage has another size. False when the mat must be laid out for it at once.</summary>
    public bool SlideAlong()
    {
        if (!Slides || !MaySlide)
            return false;
        stageChangedAt = Engine.Clock.UnscaledTime;
        PutBack();
        FollowDish();
        ResizeScrews();
        foreach (var each in sliding!)
            each.Now = each.Part.spot = each.Part.screw ? each.Part.spot : Slid(each);
        return true;
    }

    /// <summary>It is time to lay the mat out.</summary>
    public bool SlideEnds()
    {
        double now = Engine.Clock.UnscaledTime;
        if (!Slides || !MaySlide || now - stageChangedAt >= Moment)
            return Slides;
        if (now - allShownAt < Moment)
            return false;
        allShownAt = now;
        return Places.UnderEdge(deskOrder.Where(LiesOnMat)).Count > 0;
    }

    bool MaySlide => level.phase == Phase.Work && !level.AnyBusy && !level.Hands.Touching;

    /// <summary>All lies as it did before, but for what somebody has moved since.</summary>
    void PutBack()
    {
        if (!Slides)
            return;
        sliding!.RemoveAll(static each => each.Part.spot != each.Now);
        sliding.ForEach(static each => each.Part.spot = each.Was.Clone());
        (_, dishAt, dishR) = before;
    }

    /// <summary>At the same place of the new stage, and small enough to hide no more of the others than before.</summary>
    Spot Slid(Sliding each)
    {
        var (was, grown) = (each.Was, new Vector2(world.w, world.h) / before.stage);
        var (x, z) = View.ShowingAt(each.Foot.X * grown.X, each.Foot.Y * grown.Y, BenchWorld.DeskTop);
        var print = UsualFootprint(each.Part, 0).Squeezed(was.Squeeze);
        float width = each.Width * MathF.Min(1, MathF.Min(grown.X, grown.Y));
        print = print.Squeezed(width / View.ScreenBox(print.SpotAt(x, z, was.yaw, was.y)).Width);
        return print.SpotAt(x, z, was.yaw, was.y * print.r / was.r);
    }

    /// <param name="Foot">Where its middle stood on the stage.</param>
    /// <param name="Width">Its width there.</param>
    sealed record Sliding(Part Part, Spot Was, Vector2 Foot, float Width)
    {
        /// <summary>Where it lies meanwhile.</summary>
        public Spot? Now { get; set; }
    }
}
