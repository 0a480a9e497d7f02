namespace Velmora.MiniGames;

public enum LineCap { Butt, Round, Square }

public enum LineJoin { Miter, Round, Bevel }

public enum TextAlign { Left, Center, Right }

public enum TextBaseline { Alphabetic, Middle }

public enum FontFace { SysUI, Sans, Mono, Hand }

/// <summary>A font of the canvas. Weight as in CSS; size in stage units, enlarged for the Hand face unless Raw is set.</summary>
public readonly record struct FontSpec(FontFace Face, int Weight, float Size, bool Raw = false);
