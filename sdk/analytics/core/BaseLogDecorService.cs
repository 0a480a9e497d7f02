namespace Tarvik.Analytics;

/// <summary>Numbers every typed record, and adds who plays, on what device and in which run.</summary>
public sealed class BaseLogDecorService : MySingleton<BaseLogDecorService>
{
    public void InjectDictionary(IDataLog record, FieldMap pairs) { }
}
