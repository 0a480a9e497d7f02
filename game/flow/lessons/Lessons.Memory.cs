using Newtonsoft.Json.Linq;

namespace Velmora.Flow;

// What the job's memory holds of the lessons, so that a player who comes back isn't taught anew. All else they read from the job.
public sealed partial class Lessons
{
    JObject SaveTaught() => new()
    {
        ["flip"] = dbl.done,
        ["benchFlip"] = L.RepairBench.flipLessonDone,
        ["zoom"] = zoomTaught && !zoomOn,
        ["refits"] = rebuildSteps,
        ["next"] = rebuildPart?.Id,
    };

    void LoadTaught(JToken taught)
    {
        dbl.done = (bool?)taught["flip"] ?? false;
        L.RepairBench.flipLessonDone = (bool?)taught["benchFlip"] ?? false;
        // The device is turned for a part only once.
        (rebuildSteps, rebuildPart) = ((int?)taught["refits"] ?? 0, L.byId.GetValueOrDefault((string?)taught["next"] ?? ""));
        zoomTaught |= (bool?)taught["zoom"] ?? false;
        if (zoomTaught)
            L.View.LessonStartZoom(1);
    }
}
