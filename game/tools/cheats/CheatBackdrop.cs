namespace Velmora.Tools;

/// <summary>Tells the look whether the backdrop is one colour in this frame. The scene's picture always has the alpha for it.</summary>
static class CheatBackdrop
{
    static bool Wanted =>
        CheatView.Solid && CheatAccess.On && GameFlow.Instance is { Booted: true, Cinematic: false, counter.Playing: false };

    public static void Tick()
    {
        bool on = Wanted;
        (LookScene.Bare, LookPost.KeyOn) = (on, on);
        if (on)
            LookPost.KeyColor = CheatView.Colour;
    }
}
