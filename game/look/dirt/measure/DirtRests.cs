namespace Velmora.Look;

/// <summary>
/// Tells the smears that an eye would notice from mere specks. Smears are the player's to rub off, and a part without any is clean. Specks are
/// forgiven once little else is left: they count no longer, and fade by themselves. The last of a smear goes at once, but only where the tool has
/// just passed. Asking allocates nothing.
/// </summary>
sealed class DirtRests(Dirt dirt, DirtMeasures measures)
{
    /// <summary>A patch that covers less than a square of this side is a speck. Of the part's length: half a small finger tip.</summary>
    const float SpeckSide = 0.05f;

    /// <summary>Of what is left of a patch that is smaller than this, the tool takes all that it passes over.</summary>
    const float LastOfSmear = 0.16f;

    /// <summary>What lies so deep, as in the slots of a grille, makes no smear; see <see cref="DirtMeasures.sight"/>.</summary>
    const float Hidden = 0.25f, Open = 0.6f;

    /// <summary>With more than this left on the part, nothing is forgiven; and never more than that share in specks, which many would see.</summary>
    const float LittleLeft = 0.1f, MostInSpecks = 0.025f;

    /// <summary>With less than this left on the part, each pass takes so many times as much: the last of it is no hunt.</summary>
    const float Loose = 0.16f, Looser = 3;

    /// <summary>With less than this left, who rubs in vain needn't see to the rest.</summary>
    const float HardlyAny = 0.06f;

    /// <summary>With less than this left, no view would tell where it lies.</summary>
    const float Trifle = 0.002f;

    /// <summary>Dirt thinner than so many films joins no patches, and is forgiven where it lies alone.</summary>
    const float Thin = 1.5f;

    /// <summary>A film that was thinned glows as well, and is seen as if it were so many times as thick, up to a level.</summary>
    const float Seen = 3, PlainToSee = 110;

    /// <summary>Where more than this share of the first dirt lies, no tool has been, and nothing goes but for specks.</summary>
    const float Untouched = 0.85f;

    /// <summary>The share of a speck's size that such fresh dirt may have.</summary>
    const float Fresh = 0.4f;

    /// <summary>Of what is forgiven, the share that fades at a time.</summary>
    const float Fades = 0.6f;

    readonly float[] shown = new float[DirtMeasures.Count];
    readonly bool[] met = new bool[DirtMeasures.Count], smeared = new bool[DirtMeasures.Count], forgiven = new bool[DirtMeasures.Count];

    /// <summary>What lay there before anybody rubbed.</summary>
    float[]? atFirst;
    bool hasForgiven, wiped;

    /// <summary>Something is left that the player would notice, when last looked at.</summary>
    public bool HasSmears { get; private set; }

    /// <summary>So little is left that tools reach further down the walls.</summary>
    public bool HasLittle { get; private set; }

    /// <summary>How much more easily the dirt comes off than it did at first.</summary>
    public float Ease { get; private set; } = 1;

    public bool IsForgiven(int texel) => forgiven[texel];

    /// <summary>Before anything is rubbed off, be it by a job's memory.</summary>
    public void NoteFirst() => atFirst ??= [.. measures.Alpha()];

    /// <summary>Looks at what is left, and lets the specks fade a little. False when nothing faded.</summary>
    /// <param name="inVain">It has long taken nothing off: what hardly lies in reach may go.</param>
    public bool Look(bool inVain)
    {
        if (measures.Zones.PreparePatches() is not { } patches)
            return false;
        NoteFirst();
        float left = measures.Amount();
        (HasLittle, Ease) = (left <= LittleLeft, left <= Loose ? Looser : 1);
        HasSmears = left > 0 && (!HasLittle || !Forgive(patches, all: left <= (inVain ? HardlyAny : Trifle)));
        dirt.Reach.Passes.Forget();
        return (hasForgiven || wiped) && Fade();
    }

    /// <summary>Some of what is left is seen. All of it glows, whether or not it counts.</summary>
    /// <param name="sees">Whether enough shows, with what lies at this place of the part, whose face looks that way.</param>
    public bool AreSeen(Func<Vector3, Vector3, bool> sees)
    {
        if (measures.Zones.PreparePatches() is not { } patches)
            return false;
        float[] alpha = measures.Alpha();
        for (int texel = 0; texel < alpha.Length; texel++)
        {
            if (alpha[texel] > 0 && patches.LiesOnThePart(texel) && sees(patches.PlaceOf(texel), patches.NormalOf(texel)))
                return true;
        }
        return false;
    }

    /// <summary>False when something stays that isn't forgiven.</summary>
    bool Forgive(DirtPatches patches, bool all)
    {
        float[] alpha = measures.Alpha();
        float thin = Thin * 255 * dirt.Film, inSpecks = 0;
        float speck = 255 * measures.Zones.WeightOf(SpeckSide), last = 255 * measures.Zones.WeightOf(LastOfSmear);
        for (int texel = 0; texel < alpha.Length; texel++)
            shown[texel] = alpha[texel] > thin && patches.LiesOnThePart(texel) ? alpha[texel] : 0;
        Array.Clear(met);
        Array.Clear(smeared);
        bool hasSmears = false;
        for (int texel = 0; texel < alpha.Length; texel++)
        {
            if (met[texel] || shown[texel] <= 0)
                continue;
            var patch = patches.PatchFrom(texel, shown, met);
            float untouched = 0;
            foreach (int one in patch)
                untouched += shown[one] > Untouched * atFirst![one] ? Weight(one) : 0;
            if (Weight(patch) < last && untouched < speck)
                TakeUnderTool(patches, patch);
            if ((Weight(patch, asSeen: true) < speck && untouched < Fresh * speck) || all)
            {
                inSpecks += all ? 0 : Weight(patch);
                continue;
            }
            hasSmears = true;
            foreach (int one in patch)
                smeared[one] = shown[one] > 0;
        }
        if (measures.ShareOf(inSpecks) > MostInSpecks)
            return false;

        for (int texel = 0; texel < alpha.Length; texel++)
        {
            if (alpha[texel] > 0 && patches.LiesOnThePart(texel) && !IsBesideSmear(patches, texel))
                hasForgiven = forgiven[texel] = true;
        }
        measures.Forget();
        return !hasSmears;
    }

    float Weight(ReadOnlySpan<int> patch, bool asSeen = false)
    {
        float sum = 0;
        foreach (int texel in patch)
            sum += Weight(texel, asSeen);
        return sum;
    }

    float Weight(int texel, bool asSeen = false)
    {
        float level = asSeen ? MathF.Max(shown[texel], MathF.Min(Seen * shown[texel], PlainToSee)) : shown[texel];
        return measures.mask[texel] ? level * measures.W(texel) * Openness(texel) : 0;
    }

    float Openness(int texel) => measures.sight is { } sight ? Maths.InverseLerp(Hidden, Open, sight[texel]) : 1;

    /// <summary>Nobody should have to fuss over rims and corners: what the tool has passed over is off.</summary>
    void TakeUnderTool(DirtPatches patches, ReadOnlySpan<int> patch)
    {
        foreach (int texel in patch)
        {
            if (dirt.Reach.Passes.Cover(patches.PlaceOf(texel), patches.NormalOf(texel)) && dirt.Wiping.Thin(texel, 1))
                (shown[texel], wiped) = (0, true);
        }
    }

    /// <summary>A smear keeps the soft edge that the tool has left it.</summary>
    bool IsBesideSmear(DirtPatches patches, int texel)
    {
        foreach (int beside in patches.Beside(texel))
        {
            if (smeared[beside])
                return true;
        }
        return false;
    }

    bool Fade()
    {
        bool isChanged = wiped;
        wiped = false;
        for (int texel = 0; texel < forgiven.Length; texel++)
            isChanged |= forgiven[texel] && dirt.Wiping.Thin(texel, Fades);
        if (isChanged)
            dirt.AmountChanged();
        return isChanged;
    }
}
