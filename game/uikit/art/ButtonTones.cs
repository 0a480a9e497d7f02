namespace Velmora.UIKit;

/// <summary>The colours of one kind of thick button.</summary>
/// <param name="Shade">Of the copy of the word that lies under it.</param>
public sealed record ButtonTones(string Side, string Top, string Face, string Shade)
{
    /// <summary>Go on, buy.</summary>
    public static readonly ButtonTones Go = new("#3F7F22", "#86C957", "#67B23A", "#5F871C");

    /// <summary>Choose, use, watch; the chosen tab.</summary>
    public static readonly ButtonTones Choose = new("#235F96", "#6DB2E8", "#3E8FD0", "#2F6AA8");

    public static readonly ButtonTones Close = new("#9C3324", "#EE7B66", "#D9523F", "#9C3324");
    public static readonly ButtonTones TooDear = new("#7F8370", "#B6BBA4", "#A2A78F", "#6E785C");
}
