namespace Velmora.Studio;

/// <summary>The road by which a device is built from its recipe's pieces. There are no kit pieces to build from yet.</summary>
public static class RecipeLoader
{
    /// <summary>Null sends the device down the model-file road.</summary>
    public static LoadedDevice? TryLoad(string key, Func<string, LoadedDevice?> loadBase, bool onlyChanged) => null;
}
