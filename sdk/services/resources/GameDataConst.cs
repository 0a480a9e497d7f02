namespace Tarvik.Services;

public static class GameDataConst
{
    /// <summary>A request from a resource id to its amount as an object.</summary>
    public const string EVENT_RESOURCE_GET = "tarvik.modules.core.gamedata.resource_get";

    /// <summary>An event with the tuple (resource id, amount, data, where, item id, detail).</summary>
    public const string EVENT_RESOURCE_ADD = "tarvik.modules.core.gamedata.resource_add";

    /// <inheritdoc cref="EVENT_RESOURCE_ADD"/>
    public const string EVENT_RESOURCE_REMOVE = "tarvik.modules.core.gamedata.resource_remove";

    /// <summary>A request for the player's level as an int.</summary>
    public const string EVENT_GET_LEVEL = "tarvik.modules.core.gamedata.get_level";
}

public static class GameDataRunner
{
    /// <summary>The start-up hook.</summary>
    public static void SceneLoad() => ResourceCollector.Instance.ListenEvents();
}
