namespace Engine;

// The numbers of these enums are those that materials hold in _SrcBlend, _DstBlend, _BlendOp, _Cull, _ZTest and _ColorMask.

public enum BlendFactor
{
    Zero = 0,
    One = 1,
    TargetColour = 2,
    SourceColour = 3,
    OneMinusTargetColour = 4,
    SourceAlpha = 5,
    OneMinusSourceColour = 6,
    TargetAlpha = 7,
    OneMinusTargetAlpha = 8,
    OneMinusSourceAlpha = 10,
}

public enum BlendOperation { Add, Subtract, ReverseSubtract, Min, Max }

public enum Cull { Off, Front, Back }

public enum Comparison { Never = 1, Less, Equal, LessOrEqual, Greater, NotEqual, GreaterOrEqual, Always }

[Flags]
public enum ColourMask { None = 0, Alpha = 1, Blue = 2, Green = 4, Red = 8, Rgb = 14, All = 15 }

public enum StencilChange { Keep, Replace, Increment, Decrement, Zero }

/// <summary>What the new colour and the one in the target are each multiplied by.</summary>
public readonly record struct Blend(BlendFactor Source, BlendFactor Target)
{
    public static Blend Opaque => new(BlendFactor.One, BlendFactor.Zero);
    public static Blend Alpha => new(BlendFactor.SourceAlpha, BlendFactor.OneMinusSourceAlpha);
    public static Blend Additive => new(BlendFactor.One, BlendFactor.One);
}

/// <summary>A pixel is drawn where "<paramref name="Reference"/> <paramref name="Test"/> the stored value" holds.</summary>
public readonly record struct Stencil(Comparison Test, int Reference, StencilChange Change = StencilChange.Keep);

/// <summary>The places on the ladder of queues; what is lower is drawn earlier.</summary>
public static class RenderQueue
{
    public const int Opaque = 2000, Cutout = 2450, LastOpaque = 2500, Transparent = 3000, Overlay = 4000;
}

/// <summary>The values that say how a draw meets its target. Every shader obeys them, unless one of its passes fixes them.</summary>
static class DrawState
{
    public static readonly PropertyId SourceBlend = "_SrcBlend", TargetBlend = "_DstBlend", BlendOperation = "_BlendOp";
    public static readonly PropertyId Cull = "_Cull", DepthTest = "_ZTest", DepthWrite = "_ZWrite", ColourMask = "_ColorMask";
    public static readonly PropertyId OffsetFactor = "_OffsetFactor", OffsetUnits = "_OffsetUnits";

    public static float Default(PropertyId id)
    {
        if (id == SourceBlend || id == DepthWrite)
            return 1;
        if (id == Cull)
            return (float)Engine.Cull.Back;
        if (id == DepthTest)
            return (float)Comparison.LessOrEqual;
        return id == ColourMask ? (float)Engine.ColourMask.All : 0;
    }
}
