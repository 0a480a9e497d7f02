namespace Velmora.Flow;

/// <summary>Tells the player, once in each job, that the disk takes nothing: a game that is closed now would forget.</summary>
public sealed class UnsavedNote(GameFlow flow)
{
    /// <summary>A disk that is only busy takes the next try.</summary>
    const float Patience = 6;

    const float Shown = 9;

    float behind;
    int toldAt = -1;

    public void Tick(float dt)
    {
        behind = Saving.Behind ? behind + dt : 0;
        if (behind < Patience || toldAt == flow.token || !flow.StepReady || flow.Cinematic || flow.OverlayOpen)
            return;
        toldAt = flow.token;
        flow.extras.Toast(Lang.T("Flow/Not_Saved", "Your progress can't be saved. Is the disk full or read-only?"), Shown);
    }
}
