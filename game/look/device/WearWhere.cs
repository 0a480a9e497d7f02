namespace Velmora.Look;

/// <summary>Where on a part its wear gathers; <see cref="Auto"/> leaves that to the kind. The shader knows these numbers.</summary>
public enum WearWhere { Auto, Edges, Top, Bottom, Screws, Inside, All }
