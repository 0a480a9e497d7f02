namespace Workshop.Making;

/// <summary>Something that whoever runs the workshop has to mend; the message says what.</summary>
public sealed class WorkshopException(string message) : Exception(message);
