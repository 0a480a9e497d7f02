/*
 * Names the two cleaning tools, so callers can tell them apart.
 */
namespace Velmora.Bench;

public enum CleanTool { Brush, Sponge }
