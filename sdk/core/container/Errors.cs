namespace Tarvik.Core;

/// <summary>A service is missing or ambiguous, or services need each other in a circle.</summary>
public class SingletonException(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>A constructor parameter or an injected member can't be filled.</summary>
public class RequirementException(string message, Exception? cause = null) : Exception(message, cause);
