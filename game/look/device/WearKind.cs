namespace Velmora.Look;

/// <summary>The shader knows these numbers.</summary>
public enum WearKind { None, Rust, Chipped, Faded, Yellowed, Scratched, Cracked, Burnt, Water, Verdigris, Grime, Dust }
