namespace Velmora.Bench;

/// <summary>A screen that the power has lit: the part and the index of its item in the device's list, and what shows its picture.</summary>
public sealed record LitScreen(string Part, int Item, Material Material, string Picture, MeshRenderer Renderer);
