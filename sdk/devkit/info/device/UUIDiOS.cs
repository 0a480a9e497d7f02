namespace Tarvik.Devkit;

/// <summary>Marks a node for a phone's native id code to talk to. It has no behaviour of its own.</summary>
public sealed class UUIDiOS : Component;
