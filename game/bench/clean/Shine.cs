namespace Velmora.Bench;

/// <summary>The bands of light that cross a thing from the upper left when it has become new again.</summary>
public sealed class Shine(Level level) : CleaningTopic(level)
{
    const string TwinName = "sweep twin";
    const float RESTORE_GLOW = 0.9f;
    const float BandShare = 0.18f, RebuildBandShare = 0.16f, RebuildSeconds = 1.1f;
    const int MostTwins = 40, MostRebuildTwins = 12;

    /// <summary>The kinds of surface that <see cref="OldLook.RevealKind"/> tells apart.</summary>
    const int Metal = 1, Glass = 2, Wood = 3;

    static readonly PropertyId DirId = "_Dir", WidthId = "_Width", PosId = "_Pos";

    /// <summary>Counts the restores of each thing: a later one takes the band over.</summary>
    readonly Dictionary<Node, int> restoreGen = [];
    readonly Stack<Material> sweepPool = [];

    /// <summary>The player has been told that all is fixed.</summary>
    public bool RebuildSwept { get; internal set; }

    static Shine() => App.Stopped += () => RestoreFx = true;

    public static bool RestoreFx { get; set; } = true;

    /// <summary>A band's road across a thing: positions are distances along <paramref name="Dir"/>.</summary>
    public readonly record struct Streak(Vector3 Dir, float Lo, float Hi, float Width, Bounds Box)
    {
        /// <summary>The band begins and ends just outside the thing.</summary>
        public float At(float k) => Lo - Width + (Hi - Lo + 2 * Width) * k;
    }

    public Streak? StreakOf(Node target) =>
        target.Exists() && WorldFx.BoundsOf(target) is var box && box.Size != Vector3.Zero ? Across([box], BandShare) : null;

    /// <summary>A shine over the part, or over its ghost while that is what shows where it belongs.</summary>
    public void Sweep(Part part)
    {
        var shown = !part.inDevice && level.Marks.Ghosts.ghosts.TryGetValue(part, out var ghost) && ghost.node.Active
            ? ghost.node : part.obj;
        SweepOver(shown, 0.75f, MostTwins);
    }

    public void SweepOver(Node target, float duration, int maxTwins)
    {
        if (StreakOf(target) is { } streak)
            _ = RunBand(streak, Large(target, streak, maxTwins), duration);
    }

    /// <summary>For a band that its owner moves: adds the second copies of the thing's meshes, on which it will be seen.</summary>
    public void Lay(Node target, in Streak streak, Material? band, List<Node> twins)
    {
        if (band != null)
            twins.AddRange(Large(target, streak, MostTwins).Select(shown => Twin(shown, TwinName, band)));
    }

    public Material? NewBand() => CleanToolArt.Instance?.sweep is { } shader ? level.Own(new Material(shader)) : null;

    public static void Aim(Material? band, in Streak streak)
    {
        band?.Set(DirId, streak.Dir);
        band?.Set(WidthId, streak.Width);
        Move(band, streak, 0);
    }

    public static void Move(Material? band, in Streak streak, float k) => band?.Set(PosId, streak.At(k));

    static List<MeshRenderer> Large(Node target, Streak streak, int most)
    {
        float least = MathF.Max(0.06f * streak.Box.Size.Length(), 0.0001f);
        var large = Drawn(target).Where(shown => shown.Mesh!.Bounds.Extents.Length() * shown.Node.WorldScale.X >= least);
        return [.. large.Take(most)];
    }

    /// <summary>The worn look gives way to the new one behind a band. <paramref name="done"/> is called once the band is across.</summary>
    public void Restore(Part? part, RestoreWhy why, bool sweep, bool fx, float dur, Action? done)
    {
        if (part == null || !RestoreFx || StreakOf(part.obj) is not { } streak)
        {
            done?.Invoke();
            return;
        }
        int kind = OldLook.RevealKind(part.obj);
        if (sweep)
            SweepOver(part.obj, dur, MostTwins);
        _ = Reveal(part.obj, streak, kind, dur, done);
        if (fx)
            Glint(part, level.Sight.ShownBox(part) ?? streak.Box, kind, why);
    }

    /// <summary>One band takes the age off all that is in the device, also where a part's own band is still on its way.</summary>
    public void RestoreAll(float dur)
    {
        if (!RestoreFx || StreakOf(level.device) is not { } streak)
            return;
        foreach (var part in level.parts.Where(part => part is { inDevice: true, obj.Alive: true }))
            _ = Reveal(part.obj, streak, OldLook.RevealKind(part.obj), dur, done: null, glowRise: 1.4f, fadeSeconds: 1.26f);
    }

    /// <summary>For developers: every part that is in the device is restored, one after another.</summary>
    public void PreviewRestore()
    {
        foreach (var (i, part) in level.parts.Where(part => part is { inDevice: true, screw: false, obj.Alive: true }).Index())
            tw.Wait(0.18f * i).Then(() => Restore(part, RestoreWhy.Repair, sweep: true, fx: true, 0.75f, null));
    }

    /// <summary>For developers: the whole device turns new, as at the end of a job.</summary>
    public void PreviewBrandNew()
    {
        SweepOver(level.device, 1, MostTwins);
        RestoreAll(1);
        tw.Wait(1).Then(level.Finale.BrandNew);
    }

    async TweenTask Reveal(
        Node thing, Streak streak, int kind, float seconds, Action? done, float glowRise = 1.6f, float fadeSeconds = 0.9f)
    {
        var materials = OldLook.PartMaterials(thing);
        int generation = restoreGen[thing] = restoreGen.GetValueOrDefault(thing) + 1;
        await tw.Run(seconds, k => Show(streak.At(k), Maths.Smooth(Maths.Clamp01(glowRise * k)), on: true), Ease.InOutCubic);
        done?.Invoke();
        if (!Owned())
            return;
        await tw.Run(fadeSeconds, k => Show(streak.Hi + 3 * streak.Width, 1 - k, on: true), Ease.InCubic);
        Show(0, 0, on: false);

        bool Owned() => thing.Alive && restoreGen[thing] == generation;

        void Show(float position, float glow, bool on)
        {
            if (Owned())
                OldLook.SetReveal(materials, streak.Dir, position, streak.Width, glow, kind, on);
        }
    }

    /// <summary>Sparkles, a glint and a chime, each as the part's material would have it.</summary>
    public void Glint(Part part, Bounds box, int kind, RestoreWhy why)
    {
        float size = Maths.Clamp(box.Extents.Length(), 0.1f * R, 0.9f * R);
        var (colour, pitch) = kind switch
        {
            Metal => (new Colour(0.95f, 0.97f, 1), 1.12f),
            Glass => (new Colour(0.85f, 0.97f, 1), 1.3f),
            Wood => (new Colour(1, 0.8f, 0.5f), 0.84f),
            _ => (MainColour(part.obj), 1),
        };
        if (why != RestoreWhy.Clean)
            WorldFx.Burst(box.Centre, 1.1f * size, Colour.Lerp(colour, new Colour(1, 0.96f, 0.86f), 0.5f), big: false);
        WorldFx.Sparkle(box.Centre, colour, Maths.Clamp(Maths.RoundEven(12 * size / R + 3), 3, 14), RESTORE_GLOW * size);

        if (kind is Metal or Glass)
            Stars(box.Centre + size * (0.25f * Eye.Right + 0.35f * Eye.Up - 0.3f * Eye.Forward), size);
        else if (kind == Wood)
            WorldFx.Halo(box.Centre, 1.6f * size, new Colour(1, 0.78f, 0.45f), 0.8f, 0.5f, 0.06f);
        else
            WorldFx.Halo(box.Centre, 1.3f * size, Colour.Lerp(colour, Colour.White, 0.35f), 0.55f, 0.45f, 0.06f);

        if (why is RestoreWhy.Clean or RestoreWhy.Install)
            GameAudio.Play("ding", why == RestoreWhy.Clean ? 1 : 0.62f, pitch * Chance.Between(0.97f, 1.03f));
        else if (why == RestoreWhy.Repair && !GameAudio.PlayedWithin("sparkle", 1))
            GameAudio.PlayCollection("sparkle", 1);
    }

    void Stars(Vector3 at, float size)
    {
        WorldFx.Halo(at, RESTORE_GLOW * size, Colour.White, 0.55f, 1, 0.02f, WorldFx.StarTex, rotation: Chance.Between(-0.3f, 0.3f));
        at -= size * (0.5f * Eye.Right + 0.4f * Eye.Up);
        WorldFx.Halo(at, 0.45f * size, Colour.White, 0.4f, 0.8f, 0.02f, WorldFx.StarTex, rotation: Chance.Between(-0.3f, 0.3f));
    }

    /// <summary>The colour of a thing's largest mesh, made brighter.</summary>
    public static Colour MainColour(Node thing)
    {
        var largest = thing.AllUnder<MeshRenderer>(inactiveToo: true).Where(shown => shown.Material?.Shader == DeviceLook.Shader)
            .MaxBy(shown => shown.Bounds.Size.LengthSquared());
        var (hue, saturation, value) = (largest?.Material!.GetColour(LookIds.BaseColor) ?? new Colour(1, 0.95f, 0.8f)).ToHsv();
        return Colour.FromHsv(hue, MathF.Min(1.15f * saturation, 1), MathF.Max(value, 0.75f));
    }

    /// <summary>Marks, once, the moment at which all is fixed and only the rebuilding is left.</summary>
    public void TickRebuildSweep()
    {
        if (RebuildSwept || !level.Rebuilding || !level.Order.tearDone || level.lost
            || !level.parts.Exists(static part => !part.screw && !part.inDevice))
            return;
        if (Dissolve.Runs)
        {
            // The last picture still says how the last part went, and two lines would lie over one another.
            hud.MoveOn();
            return;
        }
        RebuildSwept = true;
        level.Memory.NoteChange();
        // The part that is still to be painted keeps its worn coat until then.
        hud.Announce(level.Styling.PaintIsAsked
            ? Lang.T("Level.Tools/All_Fixed_Rebuild_Then_Paint", "✨ All fixed! Rebuild, then paint")
            : Lang.T("Level.Tools/All_Fixed_Now_Rebuild", "✨ All fixed! Now rebuild"), 3.6f);
        GameAudio.Play("sparkle", 1);
        // By then the part that was mended last lies on the mat.
        tw.Wait(0.45f).Then(RebuildSweep);
    }

    /// <summary>
    /// One band of light crosses the mat and the device, and each part greets it. What it has passed is as good as new, and nothing gets
    /// better by itself from then on.
    /// </summary>
    void RebuildSweep()
    {
        var shown = level.parts.FindAll(static part => part is { screw: false, obj.ActiveInScene: true });
        if (!level.alive || shown.Count == 0)
            return;
        Bounds[] boxes = [.. shown.Select(part => WorldFx.BoundsOf(part.obj))];
        var streak = Across(boxes, RebuildBandShare);
        foreach (var (part, box) in shown.Zip(boxes))
        {
            float share = Maths.InverseLerp(streak.At(0), streak.At(1), Vector3.Dot(box.Centre, streak.Dir));
            tw.Wait(Ease.InOutCubic(share) * RebuildSeconds * 0.9f).Then(() => Greet(part));
        }
        var lit = MakeNew(level.parts.FindAll(part => level.Marks.AgesNoMore(part) && DeviceLook.WearLeft(part.obj) > 0), streak);
        var largest = shown.SelectMany(part =>
            Drawn(part.obj).OrderByDescending(mesh => mesh.Mesh!.Bounds.Size.LengthSquared()).Take(MostRebuildTwins));
        _ = RunBand(streak, [.. largest.Where(mesh => mesh.Material is not { } material || !lit.Contains(material))], RebuildSeconds);
    }

    /// <returns>The materials that show the band of light by themselves.</returns>
    HashSet<Material> MakeNew(List<Part> aged, Streak streak)
    {
        // Behind the band all looks new already, so that the meshes can follow one by one, in frames of their own.
        const float AllInSeconds = 0.6f;
        if (!RestoreFx)
        {
            aged.ForEach(part => tw.Run(AllInSeconds, DeviceLook.WearFader(part.obj)));
            return [];
        }
        foreach (var (i, part) in aged.Index())
        {
            float later = AllInSeconds * i / aged.Count;
            _ = Reveal(part.obj, streak, OldLook.RevealKind(part.obj), RebuildSeconds,
                () => tw.Wait(later).Then(() => DeviceLook.SetWear(part.obj, 0)));
        }
        return [.. aged.SelectMany(static part => OldLook.PartMaterials(part.obj))];
    }

    void Greet(Part part)
    {
        if (!level.alive || !part.obj.Alive)
            return;
        // One pulse: with more, parts still flash when the light has long passed, and it is no longer one event.
        level.Cues.Flash(part, Cues.Gold, 0.6f, 1, 0.3f);
        var box = WorldFx.BoundsOf(part.obj);
        WorldFx.Sparkle(box.Centre + Vector3.Up * box.Extents.Y, Colour.Hex(0xfff1c8), 5, MathF.Max(box.Extents.X, box.Extents.Z) * 0.9f);
    }

    Streak Across(ReadOnlySpan<Bounds> boxes, float widthShare)
    {
        var way = (Eye.Right - 0.45f * Eye.Up).Normalised;
        var (lo, hi, all) = (float.MaxValue, float.MinValue, Bounds.Empty);
        foreach (var box in boxes)
        {
            var (middle, half) = (Vector3.Dot(box.Centre, way), Vector3.Dot(box.Extents, Vector3.Abs(way)));
            (lo, hi, all) = (MathF.Min(lo, middle - half), MathF.Max(hi, middle + half), all.With(box));
        }
        return new Streak(way, lo, hi, widthShare * (hi - lo), all);
    }

    /// <summary>A layer of dirt lies on the same mesh as its part, and would double the light.</summary>
    static IEnumerable<MeshRenderer> Drawn(Node thing) =>
        thing.AllUnder<MeshRenderer>().Where(shown =>
            shown is { Enabled: true, Mesh: not null } && !shown.Node.Name.StartsWith("sweep") && !shown.Node.Name.Contains("(dirt")
            && !Marks.IsMark(shown.Node));

    async TweenTask RunBand(Streak streak, List<MeshRenderer> meshes, float seconds)
    {
        if ((sweepPool.TryPop(out var spare) ? spare : NewBand()) is not { } band)
            return;
        Aim(band, streak);
        var twins = meshes.ConvertAll(shown => Twin(shown, TwinName, band));
        await tw.Run(seconds, k => Move(band, streak, k), Ease.InOutCubic);
        twins.ForEach(twin => twin.DestroyNow());
        sweepPool.Push(band);
    }

    /// <summary>The same mesh once more in the same place, all in one material and without shadows.</summary>
    public static Node Twin(MeshRenderer shown, string name, Material material)
    {
        var twin = new Node(name, shown.Node) { Layer = shown.Node.Layer };
        Material[] materials = [.. Enumerable.Repeat(material, Math.Max(1, shown.Mesh!.SubmeshCount))];
        twin.Add(new MeshRenderer(shown.Mesh, materials) { Shadows = ShadowCasting.Off, ReceivesShadows = false });
        return twin;
    }
}
