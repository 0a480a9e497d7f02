namespace Velmora.Bench;

// While an overlay covers the bench, a still picture stands in and the camera rests.
public sealed partial class BenchGame
{
    const int StillOrder = -30000;

    /// <summary>Without a card, a picture grows finer over about so many frames, unless something behind the overlay goes on moving.</summary>
    const int FramesToGrow = 40;

    static bool stillStale;

    RenderTarget? stillRt;
    Picture? stillImg;
    double stillAt, stillSince, stillLiveUntil;
    int stillFrames;

    /// <summary>The graphics tier, the mips left out and the lamp's level when the picture was taken.</summary>
    (string? tier, int mips, int lamp) stillLook = (null, -1, -1);

    Camera? backdropCam;
    bool backdropLooked;

    public bool Frozen { get; private set; }

    /// <summary>Set it when the bench's look has changed; only a new picture clears it.</summary>
    public static bool StillStale
    {
        get => stillStale;
        set => stillStale |= value;
    }

    /// <summary>The picture is renewed a few times in its first second, and a little longer while parts still fly.</summary>
    public void Freeze(bool on)
    {
        if (!on)
        {
            Frozen = false;
            stillImg?.Node.Active = false;
            stillRt?.Destroy();
            stillRt = null;
            return;
        }

        double now = Clock.UnscaledTime;
        if (StillChanged() || !Frozen)
            (stillSince, stillLiveUntil, stillFrames) = (now, now + 1, 0);
        else if (now - stillSince < 3 && Level is { AnyBusy: true })
            stillLiveUntil = Math.Max(stillLiveUntil, now + 0.3);

        bool grows = cam is { ExposesLong: true, StandsStill: false } && stillFrames < FramesToGrow;
        if (grows || (now < stillLiveUntil && now - stillAt > 0.25) || (stillRt?.Width, stillRt?.Height) != StillSize)
            Snap();
        Frozen = true;
    }

    bool StillChanged()
    {
        var look = (Quality.Tier, Texture.SkippedMips, LookScene.Instance?.lampLevel ?? -1);
        bool changed = stillStale || look != stillLook;
        (stillLook, stillStale) = (look, false);
        return changed;
    }

    (int width, int height) StillSize => (Maths.RoundEven(World.screenRect.Width), Maths.RoundEven(World.screenRect.Height));

    void Snap()
    {
        var still = RenderTarget.Reuse(ref stillRt, StillSize.width, StillSize.height, TextureFormat.Srgb);
        still.Name = "Bench still";
        if (!App.Unseen)
            cam.GoOnIn(still);
        stillAt = Clock.UnscaledTime;
        stillFrames++;

        stillImg ??= UiKit.Fill(UiKit.NewRect("picture", new UiLayer("Bench still", StillOrder, Node).stage)).Node.Add<Picture>();
        stillImg.Texture = still;
        stillImg.Node.Active = true;
    }

    /// <summary>The page behind the bench is drawn only where the bench's own camera leaves some of the screen uncovered.</summary>
    void SyncBackdrop()
    {
        if (!backdropLooked)
            (backdropCam, backdropLooked) = (Scene.First<PageBackdrop>(inactiveToo: true)?.Node.Get<Camera>(), true);
        var view = cam.PixelRect.Grown(1);
        bool covers =
            cam is { Enabled: true, Target: null, Background.A: >= 1 } && view.Contains(Vector2.Zero) && view.Contains(Screen.Size);
        backdropCam?.Enabled = !covers;
    }
}
