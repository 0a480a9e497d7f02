using Newtonsoft.Json.Linq;

namespace Workshop.Checking;

/// <summary>Whether a device has its level, with a story and ticket words in both languages.</summary>
static class StoryCheck
{
    const int MostTicketWords = 2;

    public static IEnumerable<string> Faults(Specimen device, Words? ticket)
    {
        // Read by number, not through the level list, which stops where an earlier level is still missing.
        string? recipe = LevelTxt.Decode(GameLevels.LocalText(device.Data.job), out var level);
        if (recipe == null || level?.key != device.Data.key)
            return [$"Level {device.Data.job} is not this device's, but {level?.key}'s."];
        var story = JObject.Parse(recipe)["story"]?.ToObject<JobInfo>() ?? new();
        return [.. Faults(story, ticket), .. ColourFaults(story, device.Data, device.Plan)];
    }

    /// <summary>Without the plan's colour, the game may ask for one of the player's own paints, whatever the customer has said.</summary>
    public static IEnumerable<string> ColourFaults(JobInfo story, DeviceData data, LevelPlan.Entry plan) =>
        from wish in story.asks ? data.game?.paint ?? [] : []
        where wish.color != plan.paintColor
        select $"The story asks for {wish.color} on {wish.part}, and the plan's `paintColor` is {plan.paintColor ?? "missing"}.";

    public static IEnumerable<string> Faults(JobInfo story, Words? ticket)
    {
        if (string.IsNullOrEmpty(story.who))
            yield return "The story has no customer.";
        if (story.open.Count == 0 || story.after.Count == 0)
            yield return "The customer must say something on coming and on collecting.";
        if (ticket?.en?.Split(' ').Length > MostTicketWords)
            yield return $"\"{ticket.en}\" is too long for the ticket: two words at most.";

        (string what, string? en, string? vi)[] texts =
        [
            ("The short name", ticket?.en, ticket?.vi),
            ("The customer's name", story.name?.en, story.name?.vi),
            ("The story's word for the device", story.device?.en, story.device?.vi),
            .. story.open.Concat(story.after).Select((line, i) => ($"Line {i + 1} of the story", line.en, line.vi)),
        ];
        foreach (string fault in texts.SelectMany(text => InBothLanguages(text.what, text.en, text.vi)))
            yield return fault;
    }

    public static IEnumerable<string> InBothLanguages(string what, string? en, string? vi)
    {
        if (string.IsNullOrWhiteSpace(en))
            yield return $"{what} is missing in English.";
        if (string.IsNullOrWhiteSpace(vi))
            yield return $"{what} is missing in Vietnamese.";
    }
}
