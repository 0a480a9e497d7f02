namespace Velmora.MiniGames;

public enum LineCap { Butt, Round, Square }

public enum LineJoin { Miter, Round, Bevel }

public enum TextAlign { Left, Center, Right }

public enum TextBaseline { Alphabetic, Middle }

/// <summary>Hand is for titles and hints, SysUI for all other words, which are lettered by hand too; the others for signs and prints.</summary>
public enum FontFace { SysUI, Sans, Mono, Hand }

/// <summary>A font of the canvas. Weight as in CSS; size in stage units, enlarged for the Hand face unless Raw is set.</summary>
public readonly record struct FontSpec(FontFace Face, int Weight, float Size, bool Raw = false);
