namespace Velmora.Bench;

/// <summary>Take the part out, put it back, or work on it.</summary>
public enum HintKind { Out, In, Fix }
