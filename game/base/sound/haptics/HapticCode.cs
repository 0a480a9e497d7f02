namespace Velmora.Base;

/// <summary>The feels, from none and the lightest touch to the celebration; E1 is a refusal.</summary>
public enum HapticCode { H0, H1, H2, H3, H4, H5, E1 = 7 }
