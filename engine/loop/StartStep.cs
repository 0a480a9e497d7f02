namespace Engine;

/// <summary>One line of a program's ordered start-up list; the name is for the log.</summary>
public readonly record struct StartStep(string Name, Action Run);
