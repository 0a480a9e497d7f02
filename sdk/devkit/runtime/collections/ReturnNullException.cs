namespace Tarvik.Devkit;

/// <summary>Ends a computation of a concurrent map's <c>Compute</c> with an empty result. It never leaves that call.</summary>
public sealed class ReturnNullException : Exception;
