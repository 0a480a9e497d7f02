using System.Collections.Concurrent;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

// The story of each level: from its recipe, or else from the shipped table.
public static partial class GameLevels
{
    static JArray? webStories;

    /// <summary>The job infos of all levels, in order.</summary>
    /// <param name="cached">Gives the info of an index when it is known already.</param>
    /// <param name="web">Told, for each level that had to be read, whether its story came from outside its recipe.</param>
    public static List<JobInfo> Jobs(Func<int, JobInfo?>? cached = null, bool[]? web = null)
    {
        var keys = Keys;
        JobInfo?[] known = [.. keys.Select((_, i) => cached?.Invoke(i))];
        var recipes = ParseRecipes(keys.Where((_, i) => known[i] == null).ToHashSet());

        var jobs = new List<JobInfo>();
        foreach ((int i, string key) in keys.Index())
        {
            var recipe = recipes.GetValueOrDefault(key);
            if (known[i] == null && i < web?.Length)
                web[i] = recipe?["story"] is not JObject;
            var info = known[i] ?? ReadJob(key, recipe);
            info.key = key;
            info.job = i + 1;
            info.afternoon = i % 2 == 1;
            info.day = JobInfo.DayOf(i);
            jobs.Add(info);
        }
        return jobs;
    }

    /// <summary>From the shipped table: the story of that key, or its base device's retold with the recipe's names.</summary>
    public static JObject? StoryFor(string? key, JObject? recipe)
    {
        if (TableStory(key) is { } own)
            return own;
        if (TableStory(BaseIn(recipe)) is not { } story)
            return null;
        story["key"] = key;
        string? en = (recipe!["name"] as JValue)?.Value as string;
        string? vi = (recipe["nameVi"] as JValue)?.Value as string;
        if (en != null || vi != null)
            story["device"] = new JObject { ["vi"] = vi ?? en, ["en"] = en ?? vi };
        return story;
    }

    internal static JObject? StoryOf(string? key, JObject? recipe) => recipe?["story"] as JObject ?? StoryFor(key, recipe);

    static ConcurrentDictionary<string, JObject> ParseRecipes(HashSet<string> keys)
    {
        var recipes = new ConcurrentDictionary<string, JObject>();
        Parallel.ForEach(keys, key =>
        {
            try
            {
                if (RecipeText(key, out _) is { } text)
                    recipes[key] = JObject.Parse(text);
            }
            catch (Exception fault)
            {
                Log.Warn($"[levels] {key}: {fault.Message}");
            }
        });
        return recipes;
    }

    static JobInfo ReadJob(string key, JObject? recipe)
    {
        JobInfo? info = null;
        try
        {
            info = StoryOf(key, recipe)?.ToObject<JobInfo>();
        }
        catch (Exception fault)
        {
            Log.Warn($"[levels] {key}'s story: {fault.Message}");
        }
        info ??= new JobInfo();
        info.UseDevice(BaseIn(recipe) ?? key);
        return info;
    }

    static JObject? TableStory(string? key)
    {
        webStories ??= ReadStoryTable();
        var story = webStories.OfType<JObject>().FirstOrDefault(story => story["key"] is JValue { Value: string its } && its == key);
        return (JObject?)story?.DeepClone();
    }

    static JArray ReadStoryTable()
    {
        try
        {
            return JObject.Parse(Resources.Text(JobInfo.StoryTable) ?? "{}")["jobs"] as JArray ?? [];
        }
        catch (Exception fault)
        {
            Log.Warn($"[levels] {JobInfo.StoryTable}.json: {fault.Message}");
            return [];
        }
    }
}
