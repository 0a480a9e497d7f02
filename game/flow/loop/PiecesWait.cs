using System.Collections;
using System.Diagnostics;

namespace Velmora.Flow;

/// <summary>A device that is built from a recipe's mesh pieces starts once they are loaded. What can't be had is waited for once in a run.</summary>
public sealed class PiecesWait(GameFlow flow)
{
    public const int PiecesWaitMs = 20000;

    readonly HashSet<string> piecesTried = [];
    int piecesTok;

    /// <summary>A job was asked for and hasn't started yet.</summary>
    public bool Waiting { get; private set; }

    public Recipe? PiecesRecipe(int index, out string? key)
    {
        int count = GameFlow.JobCount;
        if (TestPack.Active)
            key = TestPack.Current.key;
        else
            key = index < count ? flow.game.KeyOf((index % count + count) % count) : null;
        return string.IsNullOrEmpty(key) ? null : RecipeStore.Find(key);
    }

    public void PreloadPieces(int index)
    {
        if (PiecesRecipe(index, out string? key) is { } recipe)
            _ = RecipeMeshes.Preload(recipe, key!);
    }

    /// <summary>True when the job has to wait: it is then started again when the wait is over, unless another was meanwhile.</summary>
    internal bool WaitPieces(int index)
    {
        piecesTok++;
        Waiting = false;
        if (PiecesRecipe(index, out string? key) is not { } recipe || piecesTried.Contains(key!))
            return false;
        if (RecipeMeshes.Missing(recipe).Count == 0 && !RecipeMeshes.OwnMissing(recipe))
            return false;
        if (Clock.FixedStep != null)
        {
            // Frames that follow at once leave a worker no time.
            RecipeMeshes.LoadAtOnce(recipe, key!);
            return false;
        }
        Waiting = true;
        flow.StartRoutine(Load(recipe, key!, index, piecesTok));
        return true;
    }

    IEnumerator Load(Recipe recipe, string key, int index, int tok)
    {
        var watch = Stopwatch.StartNew();
        var load = RecipeMeshes.Preload(recipe, key);
        do
            yield return null;
        while (!load.IsCompleted && watch.ElapsedMilliseconds < PiecesWaitMs);

        if (!load.IsCompleted)
            Log.Error($"[levels] {key}: mesh pieces not loaded after {PiecesWaitMs} ms: the level goes on without them");
        else if (load.Exception is { } fault)
            Log.Warn($"[levels] {key}: mesh pieces: {fault.GetBaseException().Message}");
        if (RecipeMeshes.Missing(recipe).Count > 0 || RecipeMeshes.OwnMissing(recipe))
            piecesTried.Add(key);
        string failed = load is { IsCompletedSuccessfully: true, Result: > 0 } ? $", {load.Result} not found" : "";
        Log.Info($"[levels] {key}: mesh pieces loaded before the level in {watch.ElapsedMilliseconds} ms{failed}");
        if (tok == piecesTok)
            flow.StartLevel(index);
    }
}
