/*
 * Selects the burst and sound in Shine.Glint.
 */
namespace Velmora.Bench;

/// <summary>
/// Clean skips the burst, Paint the sound.
/// </summary>
public enum RestoreWhy { Clean, Repair, Paint, Install }
