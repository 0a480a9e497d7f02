/*
 * Names the two tools, a brush and a sponge, for cleaning.
 */
namespace Velmora.UI;

public enum CleanTool { Brush, Sponge }
