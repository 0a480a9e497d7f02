namespace Velmora.Shop;

// The two ways to end a job early, which the player must confirm.
public sealed partial class JobSheet
{
    public Action? onRestart, onReturn;

    /// <summary>None while handing the job back isn't offered.</summary>
    public Func<(int penalty, int cash, bool allowed)?>? returnInfo;

    AskDialog? ask;

    public bool Asking => ask is { IsOpen: true };

    public void AskReturn()
    {
        if (returnInfo?.Invoke() is not (var penalty, var cash, allowed: true))
            return;
        if (cash < penalty)
        {
            Ask(Lang.T("Sheet/Not_Enough_Cash_To_Return", "Not enough cash to return it"),
                Lang.T("Sheet/Returning_The_Item_Costs_A", "Returning the item costs a fine, and the till is short."),
                Lang.T("Sheet/Needs_You_Have", "Needs ${[p0]} · you have ${[p1]}", penalty, cash),
                Lang.T("Sheet/Finish_This_Repair_Instead", "Finish this repair instead!"), null, null);
            return;
        }
        Ask(Lang.T("Sheet/Return_The_Item_To_The", "Return the item to the customer?"),
            Lang.T("Sheet/The_Device_Goes_Back_Unrepaired", "The device goes back unrepaired and the customer pays nothing."),
            penalty >= 1 ? Lang.T("Sheet/You_Will_Be_Fined", "You will be fined ${[p0]}", penalty) : null,
            Lang.T("Sheet/No_Photo", "It gets no photo in the album, so you can't repair it later."),
            Lang.T("Sheet/Return", "Return"), ReturnIfStillAllowed);
    }

    /// <param name="fine">What it costs, in red.</param>
    /// <param name="yes">What starts it anew; else the sheet's own way does.</param>
    public void AskRestart(string? fine, Action? yes = null) => Ask(
        Lang.T("Sheet/Restart_This_Level", "Restart this job?"),
        Lang.T("Sheet/All_Progress_Will_Be_Lost", "All progress will be lost. The device returns to its original state."),
        fine, null, Lang.T("Sheet/Restart", "Restart"), yes ?? (() => onRestart?.Invoke()));

    /// <summary>Without <paramref name="yesLabel"/> it has only "OK". While one question is open, another is dropped.</summary>
    public void Ask(string title, string bodyText, string? fine, string? note, string? yesLabel, Action? yes)
    {
        if (Asking)
            return;
        ask = new AskDialog(game.Node, title, bodyText, fine, note, yesLabel, () =>
        {
            SetOpen(false);
            yes?.Invoke();
        });
    }

    void ReturnIfStillAllowed()
    {
        if (returnInfo?.Invoke() is (var penalty, var cash, allowed: true) && cash >= penalty)
            onReturn?.Invoke();
    }
}
