namespace Velmora.Bench;

// Where paint is still missing, and how a player who pauses or brushes in vain is shown the way there.
public sealed partial class Styling
{
    /// <summary>The player's seconds since the hand was last busy, and those of brushing since it last gave anything another colour.</summary>
    float restsFor, inVain;
    int recolouredThen;

    /// <summary>The player was told that the rest lies on another side, and has neither turned there nor found work here since.</summary>
    bool toldToTurn;

    /// <summary>Where on the stage bare samples can be brushed.</summary>
    public List<Vector2> DryScreenPoints()
    {
        if (stylePart?.style.coat is not { } coat)
            return [];
        var dry = coat.part == null ? coat.Dry() : coat.DryOn(side => SideToCam(side) > InView).FindAll(point => InSight(coat, point));
        return dry.ConvertAll(world.Project);
    }

    /// <param name="facing">How much the surface there looks at the camera at least, from 0 to 1.</param>
    bool InSight(PaintCoat coat, Vector3 point, float facing = 0)
    {
        var eye = world.cam.Node.Position;
        return !Rays.Nearest(new Ray(eye, point - eye), out var hit, Vector3.Distance(eye, point) + 0.02f * world.radius)
            || (coat.meshes.Contains(RendererOf(hit)!) && Vector3.Distance(hit.Point, point) <= 0.05f * world.radius
                && Vector3.Dot(level.NormalToCamera(hit), (eye - hit.Point).Normalised) >= facing);
    }

    /// <summary>A rounded side also shows where the box round it looks away.</summary>
    bool MayShow(string side) => SideToCam(side) > -0.35f;

    /// <summary>What is bare on a side that the player has before him is hidden there, and shows aslant from another.</summary>
    string SideToShow(PaintCoat coat) => coat.BarestOf(side => SideToCam(side) < InView) ?? coat.MostDrySide();

    public void AutoTurnToDry()
    {
        if (stylePart?.style.coat is { } coat && !coatFinishing && !level.Lock.InputLocked)
            _ = TurnToSide(SideToShow(coat), 0.5f);
    }

    /// <summary>The drag that brings round the side with the most bare spots, in stage units: for who was told of it, and rests.</summary>
    public Vector2? DragToBare()
    {
        const float Calm = 0.8f;
        return toldToTurn && restsFor >= Calm && !paintCanDone && PaintLoaded()
            ? level.View.DragFor(SideInWorld(SideToShow(WetCoat!))) : null;
    }

    /// <summary>The job's clock lags behind where pictures are slow, and nobody waits by that.</summary>
    void TickRest()
    {
        const float LongestFrame = 0.5f, LooksAfter = 0.9f;
        float seconds = MathF.Min(Clock.UnscaledDelta, LongestFrame);
        bool rested = restsFor >= LooksAfter;
        restsFor = level.Hands.Touching || level.View.TurnsByHand ? 0 : restsFor + seconds;
        // Turned, the device shows another side there.
        if (level.View.TurnsByHand)
            brushed = null;
        // By now the paint has crept as far as it will; and turned round, the part may show that only specks were left.
        if (!rested && restsFor >= LooksAfter && !paintCanDone)
        {
            PaintLiftFinish();
            brushed = null;
        }
        inVain = level.View.TurnsByHand ? 0 : level.Hands.toolHeld ? inVain + seconds : inVain;
    }

    void WatchBare(PaintCoat coat)
    {
        const float PauseSeconds = 2.5f, VainSeconds = 3;
        if (coat.Recoloured != recolouredThen)
            (recolouredThen, inVain, toldToTurn) = (coat.Recoloured, 0, false);
        if (paintPick < 0 || paintCanDone)
            return;
        if (toldToTurn)
        {
            toldToTurn = NothingHere(coat);
        }
        else if (inVain >= VainSeconds)
        {
            inVain = 0;
            TellToTurn(coat);
        }
        else if (!paintSpotsShown && restsFor >= PauseSeconds)
        {
            paintSpotsShown = true;
            TellToTurn(coat);
            _ = PaintSpotHint(coat);
        }
    }

    /// <summary>Nobody is sent away while the eye still finds bare places here, nor told so any longer once it does.</summary>
    void TellToTurn(PaintCoat coat)
    {
        toldToTurn = NothingHere(coat) && !coat.BareInSight(RayAt, OnStage(coat), FleckStep).Exists(patch => patch.Count > FleckCells);
        if (toldToTurn)
            hud.Headline(Lang.T("Paint/Another_Side_Still_Needs_Paint", "Another side still needs paint"), 2.4f, () => toldToTurn);
    }

    /// <summary>Stage units between two looks for flecks, and how many of them one spans at most.</summary>
    const float FleckStep = 6;
    const int FleckCells = 10;

    Ray RayAt(Vector2 at) => world.RayAt(at.X, at.Y);

    Rect OnStage(PaintCoat coat) => level.StageRectOf(coat.meshes.Select(mesh => mesh.Bounds).Aggregate((all, each) => all.With(each)));

    /// <summary>What is too small to be aimed at takes the paint round it once a stroke has passed.</summary>
    void CloseFlecks(PaintCoat coat)
    {
        const float Beside = 40;
        if (brushed is not { } crossed)
            return;
        foreach (var patch in coat.BareInSight(RayAt, crossed.Grown(Beside).Within(OnStage(coat)), FleckStep))
        {
            if (patch.Count <= FleckCells)
                coat.Close(patch);
        }
    }

    /// <summary>The coat may go over several parts.</summary>
    public bool TakesPaint(Part part) => WetCoat is { } coat && part.renderers.Exists(coat.Mine);

    /// <summary>On or just beside what takes paint, or on a screw, a dial or a cord that has it round much of itself.</summary>
    public bool LiesAmidWork(Vector2 at)
    {
        const int Ways = 16, Much = 5;
        const float Near = 45, Far = 95;
        return level.Picking.OnOrNear(TakesPaint, at) || (level.Picking.PickPart(at) != null
            && Enumerable.Range(0, Ways).Select(i => level.View.zoom * Maths.Direction(i * MathF.Tau / Ways)).Count(way => Takes(Near * way) || Takes(Far * way)) >= Much);

        bool Takes(Vector2 aside) => level.Picking.PickPart(at + aside) is { } part && TakesPaint(part);
    }

    /// <summary>Some of it is still to be painted, be it on another side, or has another colour than the asked one that is on the brush.</summary>
    public bool WantsPaint => WetCoat is { } coat && (!paintCanDone || !NothingHere(coat, GoesOver));

    /// <summary>Some of it is to be painted on this side, and nobody has just been told to turn to another.</summary>
    public bool WantsPaintHere => !toldToTurn && WetCoat is { } coat && !NothingHere(coat, GoesOver);

    /// <summary>The player knows that it is another side which still needs paint.</summary>
    public bool Told => toldToTurn;

    /// <summary>Between these two points of the stage, or so near, the brush would find something to paint.</summary>
    public bool BareWithin(Vector2 from, Vector2 to, float reach)
    {
        return WetCoat is { } coat && (coat.DryOn(MayShow, GoesOver).Exists(point => IsNear(world.Project(point)) && InSight(coat, point))
            || coat.BareInSight(RayAt, new Rect(Vector2.Min(from, to), Vector2.Abs(to - from)).Grown(reach), FleckStep).Count > 0);

        bool IsNear(Vector2 at)
        {
            float gone = Maths.Clamp01(Vector2.Dot(at - from, to - from) / MathF.Max((to - from).LengthSquared(), 1e-6f));
            return Vector2.Distance(at, Vector2.Lerp(from, to, gone)) < reach;
        }
    }

    /// <summary>With the asked colour on it, the brush is for any other, too.</summary>
    bool GoesOver(int paint) => MeetsWish(paintPick) && !MeetsWish(paint);

    /// <summary>Nothing bare lies plainly in view, and hardly any of it can be seen from here, such as a rim from its edge.</summary>
    /// <param name="orHas">Paints that count as bare.</param>
    bool NothingHere(PaintCoat coat, Func<int, bool>? orHas = null)
    {
        const int Looks = 40;
        const float Faces = 0.35f, FacesPlainly = 0.6f, HardlyAny = 0.05f, Few = 0.0075f, Specks = 0.003f;
        var near = coat.DryOn(MayShow, orHas);
        int every = near.Count / Looks + 1;
        var seen = near.Where((_, i) => i % every == 0).Where(point => InSight(coat, point, Faces)).ToList();
        return every * seen.Count <= MathF.Max(HardlyAny * coat.DryOn(_ => true, orHas).Count, Few * coat.SampleCount)
            && every * seen.Count(point => InSight(coat, point, FacesPlainly)) <= Specks * coat.SampleCount;
    }

    /// <summary>Some bare spots twinkle, twice; those that can be seen, if there are any.</summary>
    async TweenTask PaintSpotHint(PaintCoat coat)
    {
        Twinkle();
        await tw.Wait(0.7f);
        if (InStep && !paintCanDone && level.time - paintLastStrokeAt >= 3)
            Twinkle();

        void Twinkle()
        {
            var dry = coat.DryOn(MayShow).FindAll(point => InSight(coat, point, facing: 0.35f));
            dry = dry.Count > 0 ? dry : coat.Dry();
            for (int i = 0; i < Math.Min(dry.Count, 7); i++)
                WorldFx.Sparkle(dry[(i * 7919 + dry.Count / 3) % dry.Count], new Colour(1, 0.97f, 0.85f), 1, 0.04f * world.radius);
        }
    }
}
