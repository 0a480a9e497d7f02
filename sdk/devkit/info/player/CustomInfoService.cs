namespace Tarvik.Devkit;

/// <summary>A module's own additions to the common user parameters.</summary>
public interface IZCustomInfoRepository : IMySingleton
{
    Dictionary<string, object?> GetInfo();
}

/// <summary>Adds its public fields to the common user parameters.</summary>
public abstract class ACustomInfoService : IZCustomInfoRepository
{
    public virtual Dictionary<string, object?> GetInfo() => ZKeyService.Encode(this);
}

/// <summary>The additions of all modules; of two with one key, the later wins.</summary>
public sealed class CustomInfoService(IZCustomInfoRepository[] repositories) : MySingleton<CustomInfoService>
{
    public Dictionary<string, object?> GetInfo()
    {
        var info = new Dictionary<string, object?>();
        foreach (var repository in repositories)
            info.AddAll(repository.GetInfo());
        return info;
    }
}
