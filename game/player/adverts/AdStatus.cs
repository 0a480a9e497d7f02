namespace Velmora.Player;

/// <summary>Whether a placement may show an advert now.</summary>
public enum AdStatus { Available, Off, DayLimit, LevelLimit, NotYet }
