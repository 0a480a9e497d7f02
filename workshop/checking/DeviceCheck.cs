using Velmora;

namespace Workshop;

public static class DeviceCheck
{
    public static List<string> FaultsOf(string key) => DeviceLoader.Load(key) == null ? ["It does not load."] : [];
}
