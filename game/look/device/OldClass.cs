namespace Velmora.Look;

/// <summary>What a surface is made of, as far as ageing goes. The shader knows these numbers.</summary>
public enum OldClass { None, PaintedMetal, Steel, Brass, LightPlastic, DarkPlastic, ColourPlastic, Rubber, Wood, Glass, Pcb, Fabric }
