namespace Velmora.Shop;

/// <summary>
/// Makes a customer blink: every few seconds, by real time, the eyes' part of the picture is covered by the same with shut eyes. A worker
/// paints that when the pose is first used, long before its first blink.
/// </summary>
public sealed class Blink
{
    const float ShutFor = 0.125f, ShortestGaze = 3, LongestGaze = 5;

    /// <summary>Now and then the eyes open only so long before they shut once more.</summary>
    const float ShortGlance = 0.18f, GlanceChance = 0.2f;

    /// <summary>
    /// How much nearer to the viewer shut lids are. What moves has its light gathered anew (<see cref="Camera.ExposesLong"/>); on what only
    /// changes its look, the open eyes' rims would stay.
    /// </summary>
    const float Nearer = 0.01f;

    /// <summary>Its own, so that no other dice fall differently for a blink.</summary>
    readonly Random chance;

    readonly Cut cut;
    readonly Material material;
    readonly MeshRenderer lids;
    readonly Dictionary<string, (Mesh Quad, Task<Texture> Picture)> shutEyes = [];

    double nextAt;
    bool glanced;

    internal Blink(Cut cut)
    {
        (this.cut, material) = (cut, new Material(cut.m) { Queue = cut.m.Queue + 1, Colour = Colour.Clear });
        chance = new Random(cut.id.Sum(static letter => letter));
        lids = Counter.Flat("lids", cut.T, null, material);
    }

    public bool EyesShut { get; private set; }

    /// <summary>Has the eyes of a new pose painted shut, if they are open.</summary>
    public void Prepare(string pose, Func<Rect, Mesh> quadOf)
    {
        if (CastArt.EyesShut(cut.id, pose) is var (part, paint))
            shutEyes[pose] = (quadOf(part), Task.Run(paint));
    }

    /// <summary>The lids lie unseen where they will shut.</summary>
    public void LieOver(string pose) => lids.Mesh = shutEyes.GetValueOrDefault(pose).Quad;

    public void OpenEyes()
    {
        glanced = EyesShut && !glanced && chance.NextSingle() < GlanceChance;
        nextAt = Clock.UnscaledTime + (glanced ? ShortGlance : float.Lerp(ShortestGaze, LongestGaze, chance.NextSingle()));
        Show(false);
    }

    public void Tick()
    {
        if (Clock.UnscaledTime < nextAt)
            return;
        if (EyesShut)
            OpenEyes();
        else if (shutEyes.TryGetValue(cut.Pose ?? "", out var eyes))
            ShutEyes(eyes.Picture);
    }

    public void Kill()
    {
        Level.Kill(material);
        foreach (var (quad, picture) in shutEyes.Values)
        {
            Level.Kill(quad);
            if (picture.IsCompletedSuccessfully)
                Level.Kill(picture.Result);
        }
    }

    void ShutEyes(Task<Texture> picture)
    {
        // A stepped clock would race past the blink while the worker is busy.
        if (Clock.FixedStep != null)
            Task.WaitAny(picture);
        if (!picture.IsCompletedSuccessfully)
            return;
        material.Texture = picture.Result;
        Show(true);
        nextAt = Clock.UnscaledTime + ShutFor;
    }

    void Show(bool shut)
    {
        EyesShut = shut;
        material.Colour = cut.m.Colour.WithAlpha(shut ? cut.opacity : 0);
        lids.Node.LocalPosition = new Vector3(0, 0, shut ? Nearer : 0);
    }
}
